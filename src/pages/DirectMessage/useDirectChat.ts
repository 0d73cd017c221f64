import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { latestTime } from '@/features/chat/messages';
import { useChatThread } from '@/features/chat/useChatThread';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { within } from '@/lib/async/timeLimit';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { useOnWake } from '@/lib/react/useOnWake';
import { asRecord } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import { isRefusal } from '@/services/api/failures';
import { refreshMyUnreadCount } from '@/services/inbox/unreadCounts';
import {
  type DirectMessageSendState,
  fetchDirectMessageSendState,
  fetchThreadMembers,
  fetchThreadMessages,
  markThreadRead,
} from '@/services/social/directMessages';

/** The longest wait for the read marker on leaving. */
const LEAVE_AFTER_MS = 1000;
const LIMIT_MARKERS = /DIRECT_MESSAGE_LIMIT_REACHED|first message|waiting/i;

const log = (label: string) => (error: unknown) => console.error(`[DM] ${label}:`, error);

/** A one-to-one thread with its read cursor and the server's first-message rule. */
export function useDirectChat(threadId: string, profileId: string) {
  const { t } = useTranslation('social');
  const [sendState, setSendState] = useState<DirectMessageSendState>('open');
  const stateReads = useLatestOnly();

  async function markRead(readAt: string | undefined): Promise<void> {
    // What arrives in the background stays unread, on all devices, until the user returns.
    if (document.hidden) return;
    await markThreadRead(threadId, profileId, readAt);
    refreshMyUnreadCount(profileId).catch(log('Failed to refresh unread count'));
  }

  async function readSendState(): Promise<DirectMessageSendState> {
    const isCurrent = stateReads.begin();
    const state = await fetchDirectMessageSendState(threadId);
    if (isCurrent()) setSendState(state);
    return state;
  }

  const thread = useChatThread({
    threadId,
    profileId,
    draftKey: threadId,
    onArrival(message) {
      readSendState().catch((error) => {
        log('Failed to refresh send permission')(error);
        // The other person has answered, so the user may write again.
        if (message.sender_id !== profileId) setSendState('open');
      });
      markRead(message.created_at).catch(log('Failed to mark realtime message as read'));
    },
    onSent(message) {
      markRead(message.created_at).catch(log('Message sent but read state update failed'));
      readSendState().catch(log('Failed to refresh send permission after sending'));
    },
    async onSendFailure(error) {
      log('Failed to send')(error);
      if (LIMIT_MARKERS.test(String(asRecord(error).message ?? error))) {
        setSendState('waiting');
        window.alert(t('dm_waiting_for_reply'));
        return;
      }
      const stateRead = readSendState().catch(log('Failed to refresh send permission after a failure'));
      const isPartnerGone = isRefusal(error) && (await stateRead) === 'deleted';
      window.alert(isPartnerGone ? t('dm_partner_deleted') : errorText(error, t('dm_send_failed')));
    },
  });

  const history = useLatestLoad(threadId, async (signal) => {
    const [messages, members] = await Promise.all([
      fetchThreadMessages(threadId),
      fetchThreadMembers(threadId),
      readSendState().catch(log('Failed to load send permission')),
    ]).catch(logAndRethrow('[DM] Failed to load:'));
    // Messages that arrive after the user has left stay unread.
    if (signal.aborted) return undefined;
    thread.showHistory(messages);
    markRead(latestTime(messages)).catch(log('Failed to load'));
    return {
      other: members.find((member) => member.user_id !== profileId)?.user,
      exists: members.length + messages.length > 0,
    };
  });

  const other = history.data?.other;
  async function markShownRead(occasion: string): Promise<void> {
    if (!other) return;
    await markRead(latestTime(thread.messages)).catch(
      log(`Failed to mark visible messages as read ${occasion}`),
    );
  }
  useOnWake(['visible'], () => markShownRead('on return'));

  return {
    ...thread,
    other,
    exists: history.data?.exists ?? true,
    history: { loading: history.loading, hasFailed: Boolean(history.error), reload: history.reload },
    sendState,
    /** Resolves when the messages are marked as read, so that the inbox counts them correctly. */
    prepareLeaving: () => within(LEAVE_AFTER_MS, markShownRead('before leaving'), () => {}),
  };
}
