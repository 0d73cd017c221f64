import { type Dispatch, type RefObject, type SetStateAction, useMemo } from 'react';
import { createStore, useStore } from 'zustand';
import { userStore } from '@/lib/state/userStore';
import {
  type ChatBubble,
  type ChatHistoryEntry,
  readChatHistories,
  saveChatHistories,
  settleBubbles,
  toHistoryEntry,
  withLastAiMessage,
} from '@/services/insight/chatHistory';
import { useAuth } from './auth';

interface OpenConversation {
  /** The server's id; empty before the first answer. */
  conversationId: string;
  isLoading: boolean;
  currentMessages: ChatBubble[];
}

/**
 * The open conversation with an AI role, and the saved ones. Its functions always act on this conversation, even if
 * another one has been opened since.
 */
export interface Conversation extends OpenConversation {
  setConversationId: Dispatch<SetStateAction<string>>;
  setIsLoading: Dispatch<SetStateAction<boolean>>;
  setCurrentMessages: Dispatch<SetStateAction<ChatBubble[]>>;
  chatHistories: ChatHistoryEntry[];
  setChatHistories: Dispatch<SetStateAction<ChatHistoryEntry[]>>;
  /** Writes the newest saved conversations to the device, also those that were added just before the call. */
  saveHistory(): void;
  /** Saves the open conversation in its current state, replacing its earlier copy. */
  keepConversation(): void;
  updateLastAiMessage(transform: (text: string) => string, isStreaming?: boolean, retryQuery?: string): void;
  /** Holds the abort controller of the running turn. */
  abortControllerRef: RefObject<AbortController | null>;
  /** Ends the running turn; the part of the answer that has arrived stays. */
  abortStreaming(): void;
  /** Opens a saved conversation, or an empty one. An answer that is still arriving continues in the one before. */
  openConversation(entry?: ChatHistoryEntry): void;
}

const changed = <Value>(change: SetStateAction<Value>, value: Value): Value =>
  typeof change === 'function' ? (change as (value: Value) => Value)(value) : change;

const newSavedList = (historyKey: string) =>
  userStore<{ entries: ChatHistoryEntry[] }>(({ userId }) => ({
    entries: readChatHistories(historyKey, userId),
  }));
const savedLists = new Map<string, ReturnType<typeof newSavedList>>();

/** One for all visits of a page: the answer of an earlier one may still be arriving. */
function savedListOf(historyKey: string, userId: string) {
  const storeOf = savedLists.get(historyKey) ?? newSavedList(historyKey);
  savedLists.set(historyKey, storeOf);
  return storeOf(userId);
}

/** The conversations whose answers are still arriving, by their saved copies. */
const running = new WeakMap<ChatHistoryEntry, ReturnType<typeof createConversation>>();

function createConversation(historyKey: string, userId: string, reopened?: ChatHistoryEntry) {
  const saved = savedListOf(historyKey, userId);
  const open = createStore<OpenConversation>(() => ({
    conversationId: reopened?.convId ?? '',
    isLoading: false,
    currentMessages: reopened?.messages ?? [],
  }));
  const abortControllerRef: Conversation['abortControllerRef'] = { current: null };
  let keptAs = reopened;

  const actions = {
    abortControllerRef,
    setConversationId: (change: SetStateAction<string>) =>
      open.setState(({ conversationId }) => ({ conversationId: changed(change, conversationId) })),
    setIsLoading: (change: SetStateAction<boolean>) =>
      open.setState(({ isLoading }) => ({ isLoading: changed(change, isLoading) })),
    setCurrentMessages: (change: SetStateAction<ChatBubble[]>) =>
      open.setState(({ currentMessages }) => ({ currentMessages: changed(change, currentMessages) })),
    setChatHistories: (change: SetStateAction<ChatHistoryEntry[]>) =>
      saved.setState(({ entries }) => ({ entries: changed(change, entries) })),
    saveHistory(): void {
      if (historyKey) saveChatHistories(historyKey, userId, saved.getState().entries);
    },
    keepConversation(): void {
      const { currentMessages, conversationId } = open.getState();
      const entry = toHistoryEntry(currentMessages, conversationId);
      // A conversation that is only read again keeps its place and time.
      if (!entry || currentMessages === reopened?.messages) return;
      const earlier = keptAs;
      keptAs = entry;
      if (abortControllerRef.current) running.set(entry, conversation);
      actions.setChatHistories((entries) => [...entries.filter((other) => other !== earlier), entry]);
      actions.saveHistory();
    },
    updateLastAiMessage(
      transform: (text: string) => string,
      isStreaming?: boolean,
      retryQuery?: string,
    ): void {
      actions.setCurrentMessages((bubbles) => withLastAiMessage(bubbles, transform, isStreaming, retryQuery));
    },
    abortStreaming(): void {
      if (!abortControllerRef.current) return;
      abortControllerRef.current.abort();
      abortControllerRef.current = null;
      actions.setCurrentMessages(settleBubbles);
      actions.setIsLoading(false);
      actions.keepConversation();
    },
  };
  const conversation = { open, saved, actions };
  return conversation;
}

/** Each user starts with an empty conversation and their own saved ones. Without a `historyKey` nothing is stored. */
export function useConversation(historyKey = ''): Conversation {
  const userId = useAuth().user?.id ?? '';
  const shown = useMemo(
    () => createStore(() => createConversation(historyKey, userId)),
    [historyKey, userId],
  );
  const { open, saved, actions } = useStore(shown);
  const conversation = useStore(open);
  const { entries: chatHistories } = useStore(saved);
  return useMemo(
    () => ({
      ...conversation,
      chatHistories,
      ...actions,
      openConversation(entry?: ChatHistoryEntry): void {
        const runningOne = entry && running.get(entry);
        shown.setState(runningOne ?? createConversation(historyKey, userId, entry));
      },
    }),
    [conversation, chatHistories, actions, shown, historyKey, userId],
  );
}
