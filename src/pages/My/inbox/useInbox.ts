import { useEffect } from 'react';
import { useStore } from 'zustand';
import { usePoller } from '@/lib/react/usePoller';
import { useVisitState } from '@/state/visitState';
import type { MyTab } from '../tabs';
import { createInbox } from './createInbox';
import { inboxCards } from './inboxLists';
import { unreadTotal } from './inboxStore';

const REFRESH_INTERVAL_MS = 45_000;

/** The inbox of the profile that the caller was mounted with. It is refreshed on every tab, for its badge. */
export function useInbox(profileId: string, tab: MyTab) {
  const [inbox] = useVisitState(`inbox:${profileId}`, () => createInbox(profileId));
  useEffect(() => inbox.leave, [inbox]);

  usePoller(profileId && tab, inbox.loadInbox, {
    intervalMs: REFRESH_INTERVAL_MS,
    // The messages tab makes the first load itself.
    firstDelayMs: tab === 'messages' ? REFRESH_INTERVAL_MS : 0,
    visibleOnly: true,
    wakeOn: ['focus', 'online'],
  });

  const shown = useStore(inbox.store, (state) => (tab === 'messages' ? state : null));
  return {
    inbox,
    cards: shown ? inboxCards(shown) : [],
    unreadTotal: useStore(inbox.store, unreadTotal),
  };
}
