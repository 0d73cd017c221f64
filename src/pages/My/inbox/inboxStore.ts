import { createStore } from 'zustand';
import { readPromotedDirectChats } from '@/services/inbox/promotedChats';
import { setMyUnreadCount } from '@/services/inbox/unreadCounts';
import { type InboxData, interactionFeed } from './inboxLists';

export type ContactsView = 'mutual' | 'following' | 'followers';

/** The server's counts, which may be higher than the number of items in the lists. */
type UnreadCategories = Record<'interaction' | 'follow' | 'direct', number>;

export interface InboxState extends InboxData {
  unread: UnreadCategories;
  /**
   * Whether parts of the last load have failed. Earlier content stays then, but an empty list may not
   * really be empty.
   */
  haveContactsFailed: boolean;
  haveInteractionsFailed: boolean;
  hasAllFailed: boolean;
  hasFollowReadFailed: boolean;
  hasInteractionReadFailed: boolean;
  screen: 'contacts' | 'interactions' | null;
  contactsView: ContactsView;
}

export type InboxStore = ReturnType<typeof createInboxStore>;

export const areContactsMissing = (state: InboxState): boolean =>
  state.haveContactsFailed && state.contacts.length === 0;

export const areInteractionsMissing = (state: InboxState): boolean =>
  state.haveInteractionsFailed && interactionFeed(state).length === 0;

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
    haveContactsFailed: false,
    haveInteractionsFailed: false,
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
