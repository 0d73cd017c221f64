import { renderHook } from '@testing/renderHook';
import { act, createElement, type ReactNode } from 'react';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { backendClient } from '@/platform/backendClient';
import { clearStoredSession, writeStoredSession } from '@/platform/storedSession';
import { readChatHistories } from '@/services/insight/chatHistory';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { useConversation } from '@/state/conversation';
import { closeConversation, sendRoleChatMessage } from './turn';
import { useRoleChat } from './useRoleChat';

const HISTORY_KEY = 'test_chat_history';
const texts = { noLogin: 'no login', nothingCame: 'nothing', failure: 'failure' };
const piece = (answer: string) => ({ event: 'message', answer });
const END = { event: 'message_end', conversation_id: 'c1' };
const ERROR = { event: 'error', message: 'secret' };

let userId: string;
const signedIn = (content: ReactNode) =>
  createElement(AuthContext, { value: { user: { id: userId } } as AuthContextValue }, content);

/** The simulated streams ignore the abort signal, like chunks that were already received. */
let requests: {
  body: unknown;
  signal: AbortSignal;
  send(...events: object[]): void;
  answer(...events: object[]): void;
}[];

const setSession = (session: object | null) =>
  vi.spyOn(backendClient.auth, 'getSession').mockResolvedValue({ data: { session } } as never);

beforeEach(() => {
  requests = [];
  userId = crypto.randomUUID();
  setSession({ access_token: 'token' });
  vi.spyOn(window, 'fetch').mockImplementation(async (_, init) => {
    const start = (server: ReadableStreamDefaultController) => {
      const send = (...events: object[]) =>
        server.enqueue(
          new TextEncoder().encode(events.map((event) => `data: ${JSON.stringify(event)}\n\n`).join('')),
        );
      requests.push({
        body: JSON.parse(init!.body as string),
        signal: init!.signal!,
        send,
        answer(...events) {
          send(...events);
          server.close();
        },
      });
    };
    return new Response(new ReadableStream({ start }));
  });
  return () => vi.restoreAllMocks();
});

function openChat() {
  const { result, rerender, unmount } = renderHook(
    (roleId) => {
      const chat = useConversation(HISTORY_KEY);
      const role = { roleId, texts };
      return { chat, role, ...useRoleChat(chat, role) };
    },
    'mbti',
    signedIn,
  );
  let turn: Promise<void>;
  const ask = (query: string) =>
    act(async () => {
      turn = sendRoleChatMessage(result.current.chat, result.current.role, query);
    });
  return {
    ask,
    changeRole: rerender,
    leave: unmount,
    chat: () => result.current.chat,
    retry: (index: number) =>
      act(async () => result.current.retry(result.current.chat.currentMessages[index]!)),
    shown: () => result.current.chat.currentMessages.map(({ text }) => text),
    /** Asks a question, and returns a function with which the server answers it. */
    async begin(query: string) {
      await ask(query);
      const [request, ended] = [requests.at(-1)!, turn];
      return (...events: object[]) =>
        act(async () => {
          request.answer(...events);
          await ended;
        });
    },
  };
}

test.each([
  ['text', [piece('a'), piece('b'), END], 'ab', undefined],
  ['reasoning only', [piece('<think>x</think>'), END], '…', undefined],
  ['nothing', [], 'nothing', undefined],
  ['an error', [ERROR], 'failure', 'q'],
  ['an error in a bold text', [piece('a **b'), ERROR], 'a b', 'q'],
])('a turn that receives %s ends and closes its request', async (_, events, text, retryQuery) => {
  const { begin, chat } = openChat();
  await (await begin('q'))(...events);
  expect(chat().currentMessages[1]).toEqual({
    type: 'ai',
    roleId: 'mbti',
    text,
    isStreaming: false,
    retryQuery,
  });
  expect([chat().isLoading, requests[0]!.signal.aborted]).toEqual([false, true]);
});

test('without a session nothing is sent', async () => {
  setSession(null);
  const { ask, shown } = openChat();
  await ask('q');
  expect([shown(), requests]).toEqual([['q', 'no login'], []]);
});

test("a lost token renewal doesn't ask a signed-in user to sign in again", async () => {
  setSession(null);
  const session = { access_token: 'old', refresh_token: 'r', user: { id: userId } };
  await writeStoredSession(JSON.stringify(session));
  onTestFinished(clearStoredSession);
  vi.mocked(fetch).mockRejectedValue(new TypeError('Failed to fetch'));
  const { ask, chat } = openChat();
  await ask('q');
  await vi.waitFor(() =>
    expect(chat().currentMessages[1]).toMatchObject({ text: 'failure', retryQuery: 'q' }),
  );
});

test('a retry removes the failed bubble, but not during a turn, and continues the conversation', async () => {
  const { begin, retry, shown } = openChat();
  await (await begin('first'))(ERROR);
  const answerSecond = await begin('second');
  await retry(1);
  await answerSecond(piece('a'), END);
  await retry(1);
  expect(shown()).toEqual(['first', 'second', 'a', 'first', '']);
  expect(requests.map(({ body }) => body)).toEqual([
    { role_id: 'mbti', query: 'first' },
    { role_id: 'mbti', query: 'second' },
    { role_id: 'mbti', query: 'first', conversation_id: 'c1' },
  ]);
});

test('an answer arrives in its conversation when that was closed meanwhile', async () => {
  const { begin, chat, shown } = openChat();
  const answerOld = await begin('x'.repeat(31));
  act(() => closeConversation(chat()));
  await begin('new');
  await answerOld(piece('late'), END);

  expect(shown()).toEqual(['new', '']);
  expect(chat()).toMatchObject({ isLoading: true, conversationId: '' });
  expect(readChatHistories(HISTORY_KEY, userId)).toMatchObject([
    { title: 'new' },
    {
      title: 'x'.repeat(30),
      convId: 'c1',
      messages: [{ type: 'user' }, { text: 'late', isStreaming: false }],
    },
  ]);
});

test('a conversation continues when its page is left, and can be reopened meanwhile', async () => {
  const { begin, leave } = openChat();
  await (await begin('first'))(piece('a'), END);
  const answer = await begin('second');
  leave();
  const next = openChat();
  const [saved] = next.chat().chatHistories;
  act(() => next.chat().openConversation(saved));
  expect([next.shown(), next.chat().isLoading]).toEqual([['first', 'a', 'second', ''], true]);

  await answer(piece('b'), ERROR);
  expect(next.chat().currentMessages[3]).toMatchObject({ text: 'b', retryQuery: 'second' });
  await next.retry(3);
  expect(requests[2]!.body).toMatchObject({ query: 'second', conversation_id: 'c1' });
  next.leave();
  const { chat } = openChat();
  expect(chat().chatHistories.map(({ messages }) => messages.map(({ text }) => text))).toEqual([
    ['first', 'a', 'second', 'second', ''],
  ]);
  expect(readChatHistories(HISTORY_KEY, userId)).toMatchObject([{ msgCount: 5 }]);
});

test('closing the app during an answer keeps what has arrived, and its question can be asked again', async () => {
  const { begin, shown } = openChat();
  const answer = await begin('first');
  const savedAnswers = () => readChatHistories(HISTORY_KEY, userId).map(({ messages }) => messages[1]);
  const interrupted = { type: 'ai', roleId: 'mbti', isStreaming: false, retryQuery: 'first' };
  expect(savedAnswers()).toEqual([{ ...interrupted, text: '' }]);
  requests[0]!.send(piece('half'));
  await vi.waitFor(() => expect(shown()[1]).toBe('half'));
  window.dispatchEvent(new Event('pagehide'));
  expect(savedAnswers()).toEqual([{ ...interrupted, text: 'half' }]);

  await answer(piece(' and half'), END);
  expect(savedAnswers()).toEqual([{ type: 'ai', roleId: 'mbti', text: 'half and half', isStreaming: false }]);
});

test('a saved conversation stays one entry, which changes only when it is continued', async () => {
  const { begin, chat } = openChat();
  for (const question of ['first', 'other']) {
    await (await begin(question))(piece('a'), END);
    act(() => closeConversation(chat()));
  }
  const [saved, other] = chat().chatHistories;
  act(() => chat().openConversation(saved));
  act(() => closeConversation(chat()));
  expect(chat().chatHistories).toEqual([saved, other]);

  act(() => chat().openConversation(saved));
  await (await begin('again'))(piece('b'), END);
  act(() => closeConversation(chat()));
  expect(chat().chatHistories).toMatchObject([other, { title: 'first', msgCount: 4 }]);
});

test('the next user to sign in sees neither the open conversation nor the saved ones', async () => {
  const { begin, changeRole, chat, shown } = openChat();
  await (await begin('private'))(piece('a'), END);
  userId = crypto.randomUUID();
  changeRole('mbti');
  expect([shown(), chat().conversationId, chat().chatHistories]).toEqual([[], '', []]);
});

test('changing the role keeps the bubbles, but starts a new conversation', async () => {
  const { begin, changeRole, chat, shown } = openChat();
  await (await begin('first'))(piece('a'), END);
  const answerSecond = await begin('second');
  changeRole('ziwei');
  expect(chat().currentMessages[3]).toMatchObject({ isStreaming: false, retryQuery: 'second' });
  await begin('third');
  await answerSecond(piece('late'), END);
  expect(shown()).toEqual(['first', 'a', 'second', '', 'third', '']);
  expect(requests[2]!.body).toEqual({ role_id: 'ziwei', query: 'third' });
});

test('a question is repeated by the role that was asked, also in a reopened conversation', async () => {
  const { begin, changeRole, chat, retry } = openChat();
  await (await begin('first'))(piece('a'), END);
  await (await begin('second'))(ERROR);
  act(() => closeConversation(chat()));
  changeRole('ziwei');
  act(() => chat().openConversation(chat().chatHistories[0]));
  await retry(3);
  expect(requests[2]!.body).toEqual({ role_id: 'mbti', query: 'second', conversation_id: 'c1' });
  act(() => chat().abortStreaming());
  await begin('third');
  expect(requests[3]!.body).toEqual({ role_id: 'ziwei', query: 'third' });
  expect(chat().currentMessages.flatMap(({ roleId = [] }) => roleId)).toEqual(['mbti', 'mbti', 'ziwei']);
});

test('a turn fails if no response headers arrive', async () => {
  vi.mocked(fetch).mockReturnValue(new Promise(() => {}));
  const { chat } = openChat();
  const protocol = { hidesReasoning: false, offersRetry: false, headerLimitMs: 1 };
  await act(() => sendRoleChatMessage(chat(), { roleId: 'ziwei', texts, protocol }, 'q'));
  expect(chat().currentMessages[1]).toEqual({
    type: 'ai',
    roleId: 'ziwei',
    text: 'failure',
    isStreaming: false,
  });
});
