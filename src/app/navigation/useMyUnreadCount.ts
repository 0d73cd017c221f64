import { useEffect, useState } from 'react';
import { startPoll } from '@/lib/async/poll';
import {
  MY_UNREAD_COUNT_CHANGED,
  type MyUnreadCountChange,
  readStoredMyUnreadCount,
  refreshMyUnreadCount,
} from '@/services/inbox/unreadCounts';
import { subscribeIncomingDirectMessages } from '@/services/social/directMessages';

const REFRESH_EVERY_MS = 45_000;

/** What waits for the profile in its messages and notifications, kept up to date. */
export function useMyUnreadCount(profileId: string | undefined): number {
  const [count, setCount] = useState(() => (profileId ? readStoredMyUnreadCount(profileId) : 0));

  useEffect(() => {
    if (!profileId) {
      setCount(0);
      return;
    }
    let isCurrent = true;
    const refresh = async () => {
      if (document.hidden) return;
      try {
        const total = await refreshMyUnreadCount(profileId);
        if (isCurrent) setCount(total);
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
    void refresh();
    const stopPoll = startPoll(refresh, { everyMs: REFRESH_EVERY_MS, onReturn: true });
    const unsubscribe = subscribeIncomingDirectMessages(profileId, refresh);
    window.addEventListener(MY_UNREAD_COUNT_CHANGED, onChange);
    return () => {
      isCurrent = false;
      stopPoll();
      unsubscribe();
      window.removeEventListener(MY_UNREAD_COUNT_CHANGED, onChange);
    };
  }, [profileId]);

  return count;
}
