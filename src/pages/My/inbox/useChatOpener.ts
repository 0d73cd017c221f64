import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { errorText } from '@/services/api/errorText';
import { returnToInboxAfterChat } from '@/services/inbox/chatBackTarget';
import { createDirectThread } from '@/services/social/directMessages';

export function useChatOpener() {
  const { t } = useTranslation('my');
  const navigate = useNavigate();
  const visit = useLatestOnly();
  const [pendingPersonId, setPendingPersonId] = useState<string | null>(null);

  function openChat(threadId: string): void {
    returnToInboxAfterChat();
    navigate(`/dm/${threadId}`);
  }

  /** Opens the chat with this person that `find` gives, unless the user has left meanwhile. */
  async function openFoundChat(personId: string, find: () => Promise<string | null>): Promise<void> {
    if (pendingPersonId) return;
    const isStillHere = visit.watch();
    setPendingPersonId(personId);
    try {
      const threadId = await find();
      if (threadId && isStillHere()) openChat(threadId);
    } catch (error) {
      window.alert(errorText(error, t('dm_failed')));
    }
    setPendingPersonId(null);
  }

  const startDirectChat = (personId: string) => openFoundChat(personId, () => createDirectThread(personId));

  return { openChat, openFoundChat, startDirectChat, pendingPersonId };
}
