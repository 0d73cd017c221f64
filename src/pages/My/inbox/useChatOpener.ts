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

  async function startDirectChat(personId: string): Promise<void> {
    if (pendingPersonId) return;
    const isStillHere = visit.watch();
    setPendingPersonId(personId);
    try {
      const threadId = await createDirectThread(personId);
      if (isStillHere()) openChat(threadId);
    } catch (error) {
      window.alert(errorText(error, t('dm_failed')));
    }
    setPendingPersonId(null);
  }

  return { openChat, startDirectChat, pendingPersonId };
}
