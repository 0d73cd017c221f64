import { useEffect, useState } from 'react';
import { type PollTask, startPoller } from '@/lib/async/poller';
import { PAGE_RETURN } from '@/lib/dom/wakeEvents';
import {
  MY_UNREAD_COUNT_CHANGED,
  type MyUnreadCountChange,
  readStoredMyUnreadCount,
  refreshMyUnreadCount,
} from '@/services/inbox/unreadCounts';
import { subscribeIncomingDirectMessages } from '@/services/social/directMessages';

const REFRESH_EVERY_MS = 45_000;

/** The number of unread messages and notifications, kept up to date. */
export function useMyUnreadCount(profileId: string | undefined): number {
  const [count, setCount] = useState(() => (profileId ? readStoredMyUnreadCount(profileId) : 0));

  useEffect(() => {
    if (!profileId) {
      setCount(0);
      return;
    }
    const refresh: PollTask = async ({ signal }) => {
      try {
        const total = await refreshMyUnreadCount(profileId);
        if (!signal.aborted) setCount(total);
      } catch (error) {
        console.error('[BottomNav] Failed to refresh My unread count:', error);
      }
    };
    const onChange = (event: Event) => {
      const change = (event as CustomEvent<Partial<MyUnreadCountChange> | null>).detail;
      if (change?.profileId !== profileId || typeof change.count !== 'number') return;
      setCount(Math.max(0, Math.floor(change.count)));
    };

    setCount(readStoredMyUnreadCount(profileId));
    const poller = startPoller(refresh, {
      intervalMs: REFRESH_EVERY_MS,
      firstDelayMs: 0,
      visibleOnly: true,
      wakeOn: PAGE_RETURN,
    });
    const unsubscribe = subscribeIncomingDirectMessages(profileId, () => poller.runIn(0));
    window.addEventListener(MY_UNREAD_COUNT_CHANGED, onChange);
    return () => {
      poller.stop();
      unsubscribe();
      window.removeEventListener(MY_UNREAD_COUNT_CHANGED, onChange);
    };
  }, [profileId]);

  return count;
}
