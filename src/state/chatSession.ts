import { createContext, type Dispatch, type SetStateAction, useContext } from 'react';
import type { Conversation } from './conversation';

export type GuardianState = 'preset' | 'history' | 'chat';

export interface ChatSessionState extends Conversation {
  guardianState: GuardianState;
  setGuardianState: Dispatch<SetStateAction<GuardianState>>;
}

export const ChatSessionContext = createContext<ChatSessionState | undefined>(undefined);

/** The guardian chat's conversation, which outlives its page. Undefined outside the provider. */
export const useChatSession = (): ChatSessionState | undefined => useContext(ChatSessionContext);
