import { type Dispatch, type RefObject, type SetStateAction, useMemo, useRef, useState } from 'react';
import {
  type ChatBubble,
  type ChatHistoryEntry,
  readChatHistories,
  saveChatHistories,
  settleBubbles,
  withLastAiMessage,
} from '@/services/insight/chatHistory';

/** The open conversation with an AI role, and the saved ones. Its functions keep their identity. */
export interface Conversation {
  /** The server's id; empty before the first answer. */
  conversationId: string;
  setConversationId: Dispatch<SetStateAction<string>>;
  isLoading: boolean;
  setIsLoading: Dispatch<SetStateAction<boolean>>;
  currentMessages: ChatBubble[];
  setCurrentMessages: Dispatch<SetStateAction<ChatBubble[]>>;
  chatHistories: ChatHistoryEntry[];
  setChatHistories: Dispatch<SetStateAction<ChatHistoryEntry[]>>;
  /** Writes the newest saved conversations to the device, with entries added just before the call. */
  saveHistory(): void;
  updateLastAiMessage(transform: (text: string) => string, isStreaming?: boolean, retryQuery?: string): void;
  /** Holds the abort controller of the running turn. */
  abortControllerRef: RefObject<AbortController | null>;
  /** Ends the running turn; its answer stays as far as it came. */
  abortStreaming(): void;
}

/** Without a `historyKey` nothing is stored. */
export function useConversation(historyKey?: string): Conversation {
  const [conversationId, setConversationId] = useState('');
  const [isLoading, setIsLoading] = useState(false);
  const [currentMessages, setCurrentMessages] = useState<ChatBubble[]>([]);
  const [chatHistories, showHistories] = useState(() => (historyKey ? readChatHistories(historyKey) : []));
  // Saving follows right after adding, before the next render.
  const newestHistories = useRef(chatHistories);
  const abortControllerRef = useRef<AbortController | null>(null);

  const actions = useMemo(
    () => ({
      setConversationId,
      setIsLoading,
      setCurrentMessages,
      abortControllerRef,
      setChatHistories(change: SetStateAction<ChatHistoryEntry[]>) {
        newestHistories.current = typeof change === 'function' ? change(newestHistories.current) : change;
        showHistories(newestHistories.current);
      },
      saveHistory() {
        if (historyKey) saveChatHistories(historyKey, newestHistories.current);
      },
      updateLastAiMessage(transform: (text: string) => string, isStreaming?: boolean, retryQuery?: string) {
        setCurrentMessages((bubbles) => withLastAiMessage(bubbles, transform, isStreaming, retryQuery));
      },
      abortStreaming() {
        if (!abortControllerRef.current) return;
        abortControllerRef.current.abort();
        abortControllerRef.current = null;
        setCurrentMessages(settleBubbles);
        setIsLoading(false);
      },
    }),
    [historyKey],
  );

  return useMemo(
    () => ({ conversationId, isLoading, currentMessages, chatHistories, ...actions }),
    [conversationId, isLoading, currentMessages, chatHistories, actions],
  );
}
