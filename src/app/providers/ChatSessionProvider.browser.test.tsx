/*
 * Runs the chat provider in a real browser and checks what it saves to localStorage and how it
 * changes a streamed answer. A reader component copies the context into a variable on each render,
 * and the tests act through that copy. State changes arrive with a later render, so they are
 * polled, while saved data is read at once.
 */
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { ChatHistoryEntry } from '@/services/insight/chatHistory';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { type ChatSessionState, useChatSession } from '@/state/chatSession';
import { ChatSessionProvider } from './ChatSessionProvider';

let root: Root;
let userId: string;
const historyKey = () => `vesaro_history_${userId}`;
let chat: ChatSessionState | undefined;

function Reader() {
  chat = useChatSession();
  return null;
}

/**
 * Returns a getter, because a render replaces the session object and a kept one would show old
 * state.
 */
async function show(): Promise<() => ChatSessionState> {
  chat = undefined;
  root = createRoot(document.createElement('div'));
  root.render(
    <AuthContext value={{ user: { id: userId } } as AuthContextValue}>
      <ChatSessionProvider>
        <Reader />
      </ChatSessionProvider>
    </AuthContext>,
  );
  await expect.poll(() => chat?.guardianState).toBe('preset');
  return () => chat!;
}

const entry = (title: string): ChatHistoryEntry => ({
  title,
  createdAt: '2026-08-01T00:00:00Z',
  msgCount: 1,
  convId: '',
  messages: [{ text: title, type: 'user' }],
});
const savedTitles = () =>
  JSON.parse(localStorage.getItem(historyKey())!).map(({ title }: ChatHistoryEntry) => title);

beforeEach(() => {
  // Storage isn't cleared between the tests; a new user id gives each its own history key.
  userId = crypto.randomUUID();
});
afterEach(() => root.unmount());

test('a conversation is saved as soon as it ends, and the newest twenty are kept', async () => {
  const titles = Array.from({ length: 25 }, (_, index) => `chat ${index}`);
  localStorage.setItem(historyKey(), JSON.stringify(titles.map(entry)));
  const now = await show();
  expect(now().chatHistories).toHaveLength(25);
  now().setChatHistories((saved) => [...saved, entry('newest')]);
  // Called before the new state is rendered, so the save has to see the entry that was added one
  // line earlier.
  now().saveHistory();
  // Of 26 entries the last 20 stay: chats 6 to 24, which are 19, and the newest. The state still
  // holds 26.
  expect(savedTitles()).toEqual([...titles.slice(6), 'newest']);
  await expect.poll(() => now().chatHistories).toHaveLength(26);
});

test('streamed text is appended to the last answer, and can be stopped', async () => {
  // Unreadable JSON counts as an empty history.
  localStorage.setItem(historyKey(), '{broken');
  const now = await show();
  expect(now().chatHistories).toEqual([]);
  now().updateLastAiMessage(() => 'lost');
  now().setCurrentMessages([
    { text: 'hi', type: 'user' },
    { text: 'Hel', type: 'ai', isStreaming: true },
    { text: 'more', type: 'user' },
  ]);
  // The answer is found by its type, as a user message follows it: "Hel" becomes "Hello",
  // streaming ends and the retry query is set.
  now().updateLastAiMessage((text) => `${text}lo`, false, 'hi');
  await expect
    .poll(() => now().currentMessages)
    .toEqual([
      { text: 'hi', type: 'user' },
      { text: 'Hello', type: 'ai', isStreaming: false, retryQuery: 'hi' },
      { text: 'more', type: 'user' },
    ]);

  // Without a controller, stopping has nothing to do and must not throw.
  now().abortStreaming();
  const controller = new AbortController();
  now().abortControllerRef.current = controller;
  now().abortStreaming();
  expect([controller.signal.aborted, now().abortControllerRef.current]).toEqual([true, null]);
});
