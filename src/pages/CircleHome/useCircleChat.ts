/*
 * Connects a circle to its chat thread. load gets the thread's id, then its history, and hands the
 * messages to useChatThread, whose state is passed on to the caller together with the state of the
 * load. A failed load sets a flag, which lets useRetryOnWake run load again while the chat is
 * shown. The first load is left to the caller, through history.reload.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useChatThread } from '@/features/chat/useChatThread';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { errorText } from '@/services/api/errorText';
import { isRefusal } from '@/services/api/failures';
import { ensureCircleChatThread, fetchCircle, fetchCircleMembership } from '@/services/social/circles';
import { fetchThreadMessages } from '@/services/social/directMessages';

/** The circle's chat room. It belongs to the page, so that a draft survives a change of tabs. */
export function useCircleChat(circleId: string, profileId: string | undefined, isShown: boolean) {
  const { t } = useTranslation('circles');
  const [threadId, setThreadId] = useState<string>();
  const [loading, setLoading] = useState(false);
  const [hasLoadFailed, setLoadFailed] = useState(false);
  const loads = useLatestOnly();
  const thread = useChatThread({
    threadId,
    profileId,
    draftKey: `circle:${circleId}`,
    isLive: isShown,
    async onSendFailure(error) {
      console.error('发送消息失败:', error);
      // Only a refusal leads to the extra lookups. If these fail too, or find that the user is
      // still a member, the alert falls back to the general error text.
      const lost = isRefusal(error) && (await readLostAccess().catch(() => null));
      window.alert(lost ? t(lost) : errorText(error, t('home_chat_send_failed')));
    },
  });

  /** The server refuses a former member in technical words. */
  async function readLostAccess() {
    // The circle is looked up first, so that a dissolved one is told apart from a removed member.
    const circle = await fetchCircle(circleId);
    if (!circle) return 'home_chat_dissolved';
    return (await fetchCircleMembership(circleId, profileId!)).isMember ? null : 'home_chat_removed';
  }

  async function load(): Promise<void> {
    if (!profileId) return;
    // Once a newer load has begun, this one may no longer show its messages or change the flags.
    const isCurrent = loads.begin();
    setLoading(true);
    setLoadFailed(false);
    try {
      const id = await ensureCircleChatThread(circleId);
      setThreadId(id);
      const history = await fetchThreadMessages(id);
      if (isCurrent()) thread.showHistory(history);
    } catch (error) {
      console.error('加载聊天消息失败:', error);
      if (isCurrent()) setLoadFailed(true);
    }
    if (isCurrent()) setLoading(false);
  }

  useRetryOnWake(hasLoadFailed && isShown, load);

  return {
    ...thread,
    hasThread: threadId !== undefined,
    history: { loading, hasFailed: hasLoadFailed, reload: load },
  };
}

export type CircleChatState = ReturnType<typeof useCircleChat>;
