import { type ReactNode, type SetStateAction, useMemo, useRef, useState } from 'react';
import {
  type ChatBubble,
  type ChatHistoryEntry,
  readChatHistories,
  saveChatHistories,
  withLastAiMessage,
} from '@/services/insight/chatHistory';
import { ChatSessionContext, type ChatSessionState } from '@/state/chatSession';

/** Holds the guardian chat above the routes, so that an answer keeps arriving while its page is left. */
export function ChatSessionProvider({ children }: { children: ReactNode }) {
  const [conversationId, setConversationId] = useState('');
  const [isLoading, setIsLoading] = useState(false);
  const [currentMessages, setCurrentMessages] = useState<ChatBubble[]>([]);
  const [guardianState, setGuardianState] = useState('preset');
  const abortControllerRef = useRef<AbortController | null>(null);
  const histories = useChatHistories();

  const actions = useMemo<Pick<ChatSessionState, 'updateLastAiMessage' | 'abortStreaming'>>(
    () => ({
      updateLastAiMessage(transform, isStreaming, retryQuery) {
        setCurrentMessages((bubbles) => withLastAiMessage(bubbles, transform, isStreaming, retryQuery));
      },
      abortStreaming() {
        abortControllerRef.current?.abort();
        abortControllerRef.current = null;
      },
    }),
    [],
  );

  const state = useMemo<ChatSessionState>(
    () => ({
      conversationId,
      setConversationId,
      isLoading,
      setIsLoading,
      currentMessages,
      setCurrentMessages,
      ...histories,
      guardianState,
      setGuardianState,
      abortControllerRef,
      ...actions,
    }),
    [conversationId, isLoading, currentMessages, histories, guardianState, actions],
  );
  return <ChatSessionContext value={state}>{children}</ChatSessionContext>;
}

function useChatHistories(): Pick<ChatSessionState, 'chatHistories' | 'setChatHistories' | 'saveHistory'> {
  const [chatHistories, showHistories] = useState(readChatHistories);
  // Saving follows right after adding, before the next render.
  const newest = useRef(chatHistories);
  const actions = useMemo(
    () => ({
      setChatHistories(change: SetStateAction<ChatHistoryEntry[]>) {
        newest.current = typeof change === 'function' ? change(newest.current) : change;
        showHistories(newest.current);
      },
      saveHistory() {
        saveChatHistories(newest.current);
      },
    }),
    [],
  );
  return useMemo(() => ({ chatHistories, ...actions }), [chatHistories, actions]);
}
