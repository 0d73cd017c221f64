import { type ReactNode, useMemo, useState } from 'react';
import { useAuth } from '@/state/auth';
import { ChatSessionContext, type GuardianState } from '@/state/chatSession';
import { useConversation } from '@/state/conversation';

/** Holds the guardian chat above the routes, so that an answer keeps arriving after its page was left. */
export function ChatSessionProvider({ children }: { children: ReactNode }) {
  const conversation = useConversation('vesaro_history');
  const [guardianState, setGuardianState] = useState<GuardianState>('preset');
  const userId = useAuth().user?.id;
  const [viewer, setViewer] = useState(userId);
  if (viewer !== userId) {
    setViewer(userId);
    setGuardianState('preset');
  }
  const state = useMemo(
    () => ({ ...conversation, guardianState, setGuardianState }),
    [conversation, guardianState],
  );
  return <ChatSessionContext value={state}>{children}</ChatSessionContext>;
}
