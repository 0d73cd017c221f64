import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { usePoller } from '@/lib/react/usePoller';
import type { MyTab } from '../tabs';
import { createInbox } from './createInbox';
import { unreadTotal } from './inboxStore';

const REFRESH_INTERVAL_MS = 45_000;

/** The inbox of the profile that the caller was mounted with. It is refreshed on every tab, for its badge. */
export function useInbox(profileId: string, tab: MyTab) {
  const [inbox] = useState(() => createInbox(profileId));
  useEffect(() => inbox.cancelLoads, [inbox]);

  usePoller(profileId && tab, inbox.loadInbox, {
    intervalMs: REFRESH_INTERVAL_MS,
    // The messages tab makes the first load itself.
    firstDelayMs: tab === 'messages' ? REFRESH_INTERVAL_MS : 0,
    visibleOnly: true,
    wakeOn: ['focus', 'online'],
  });

  return { inbox, unreadTotal: useStore(inbox.store, unreadTotal) };
}
