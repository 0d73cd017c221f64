import { createStore } from 'zustand';
import { readPromotedDirectChats } from '@/services/inbox/promotedChats';
import { setMyUnreadCount } from '@/services/inbox/unreadCounts';
import type { InboxData } from './inboxLists';

export type ContactsView = 'mutual' | 'following' | 'followers';

/** As the server counts them, which may be more than the lists hold. */
type UnreadCategories = Record<'interaction' | 'follow' | 'direct', number>;

export interface InboxState extends InboxData {
  unread: UnreadCategories;
  hasLoadFailed: boolean;
  hasFollowReadFailed: boolean;
  hasInteractionReadFailed: boolean;
  screen: 'contacts' | 'interactions' | null;
  contactsView: ContactsView;
}

export type InboxStore = ReturnType<typeof createInboxStore>;

export const unreadTotal = ({ unread }: InboxState): number =>
  unread.interaction + unread.follow + unread.direct;

export function createInboxStore(profileId: string) {
  const store = createStore<InboxState>(() => ({
    followNotifications: [],
    interactions: [],
    directSummaries: [],
    contacts: [],
    promotedIds: readPromotedDirectChats(profileId),
    unread: { interaction: 0, follow: 0, direct: 0 },
    hasLoadFailed: false,
    hasFollowReadFailed: false,
    hasInteractionReadFailed: false,
    screen: null,
    contactsView: 'mutual',
  }));

  /** Also tells the total to the bottom navigation. */
  function setUnreadCategories(counts: Partial<UnreadCategories>): void {
    store.setState(({ unread }) => ({ unread: { ...unread, ...counts } }));
    setMyUnreadCount(profileId, unreadTotal(store.getState()));
  }

  function lowerUnread(category: keyof UnreadCategories, by: number): void {
    if (by > 0) setUnreadCategories({ [category]: Math.max(0, store.getState().unread[category] - by) });
  }

  return { ...store, profileId, setUnreadCategories, lowerUnread };
}
