import { createContext, type Dispatch, type RefObject, type SetStateAction, useContext } from 'react';
import type { ChatBubble, ChatHistoryEntry } from '@/services/insight/chatHistory';

export type { ChatBubble, ChatHistoryEntry } from '@/services/insight/chatHistory';

export interface ChatSessionState {
  /** The server's id of the running conversation; empty before its first answer. */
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
  /** The page's view: "preset", "chat" or "history". */
  guardianState: string;
  setGuardianState: Dispatch<SetStateAction<string>>;
  updateLastAiMessage(transform: (text: string) => string, isStreaming?: boolean, retryQuery?: string): void;
  /** Holds the abort controller of the running stream. */
  abortControllerRef: RefObject<AbortController | null>;
  abortStreaming(): void;
}

export const ChatSessionContext = createContext<ChatSessionState | undefined>(undefined);

/** The guardian chat's conversation, which outlives its page; nothing outside the provider. */
export const useChatSession = (): ChatSessionState | undefined => useContext(ChatSessionContext);
