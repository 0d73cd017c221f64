import { createStore } from 'zustand';
import { readPromotedDirectChats } from '@/services/inbox/promotedChats';
import { setMyUnreadCount } from '@/services/inbox/unreadCounts';
import { type InboxData, interactionFeed } from './inboxLists';

export type ContactsView = 'mutual' | 'following' | 'followers';

/** The server's counts, which may be higher than the number of items in the lists. */
type UnreadCategories = Record<'interaction' | 'follow' | 'direct', number>;

type LoadState = 'loading' | 'failed' | 'loaded';

export interface InboxState extends InboxData {
  unread: UnreadCategories;
  /** Earlier content stays after a failure, but an empty list may not really be empty. */
  contactsLoad: LoadState;
  interactionsLoad: LoadState;
  hasAllFailed: boolean;
  hasFollowReadFailed: boolean;
  hasInteractionReadFailed: boolean;
  screen: 'contacts' | 'interactions' | null;
  contactsView: ContactsView;
}

export type InboxStore = ReturnType<typeof createInboxStore>;

/** What an empty list of contacts means. */
export const contactsState = (state: InboxState): LoadState =>
  state.contacts.length > 0 ? 'loaded' : state.contactsLoad;

/** What an empty list of interactions means. */
export const interactionsState = (state: InboxState): LoadState =>
  interactionFeed(state).length > 0 ? 'loaded' : state.interactionsLoad;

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
    contactsLoad: 'loading',
    interactionsLoad: 'loading',
    hasAllFailed: false,
    hasFollowReadFailed: false,
    hasInteractionReadFailed: false,
    screen: null,
    contactsView: 'mutual',
  }));

  /** Also updates the total in the bottom navigation. */
  function setUnreadCategories(counts: Partial<UnreadCategories>): void {
    store.setState(({ unread }) => ({ unread: { ...unread, ...counts } }));
    setMyUnreadCount(profileId, unreadTotal(store.getState()));
  }

  function lowerUnread(category: keyof UnreadCategories, by: number): void {
    if (by > 0) setUnreadCategories({ [category]: Math.max(0, store.getState().unread[category] - by) });
  }

  return { ...store, profileId, setUnreadCategories, lowerUnread };
}
