/*
 * Derives what the inbox shows from its raw lists, without keeping state of its own. One rule,
 * whether a chat has a card, splits the direct chats: those with a card go to the card list, and
 * the others join the interactions if a message has come in. Counts, feed and cards all build on
 * that split, so a chat isn't shown in both places. A change to the rule therefore moves chats and
 * their unread counts together.
 */
import { timestampMs } from '@/lib/values';
import type { FollowerNotification } from '@/services/inbox/notifications';
import type { SocialContact } from '@/services/social/contacts';
import type { DirectMessageSummary } from '@/services/social/directMessageSummaries';
import type { InteractionNotification } from '@/services/works/workInteractions';

export interface InboxData {
  followNotifications: FollowerNotification[];
  interactions: InteractionNotification[];
  directSummaries: DirectMessageSummary[];
  contacts: SocialContact[];
  /** Strangers whose chats the user has accepted. */
  promotedIds: ReadonlySet<string>;
}

type Time = string | null | undefined;

/**
 * The id identifies the row in the list; the two fixed cards use their kind, and chats get a
 * prefix that keeps them apart from those.
 */
export type InboxCard = { id: string; time: Time } & (
  | { kind: 'contacts' | 'interaction' }
  | { kind: 'direct'; thread: DirectMessageSummary }
);

type FeedEntry = { time: Time } & (
  | { source: 'direct'; thread: DirectMessageSummary }
  | { source: 'profile'; message: InteractionNotification }
);

/**
 * An empty list gives null. The comparison is strict, so of equal times the first one stays.
 */
export const newestTimestamp = (times: readonly Time[]): Time =>
  times.reduce((newest, time) => (timestampMs(time) > timestampMs(newest) ? time : newest), null);

/** Stable: entries of the same time keep their order. */
const newestFirst = <Entry extends { time: Time }>(entries: Entry[]): Entry[] =>
  entries.sort((a, b) => timestampMs(b.time) - timestampMs(a.time));

/**
 * Counts items, whereas sumUnreadMessages adds up the messages within each chat.
 */
export const countUnread = (items: readonly { isUnread: boolean }[]): number =>
  items.filter(({ isUnread }) => isUnread).length;

export const sumUnreadMessages = (chats: readonly DirectMessageSummary[]): number =>
  chats.reduce((sum, chat) => sum + chat.unread_count, 0);

/** Chats with a card of their own: with friends, and all in which the user has written or wants to. */
const hasCard = (chat: DirectMessageSummary, { promotedIds }: InboxData) =>
  chat.is_mutual || chat.has_outgoing || promotedIds.has(chat.other_user.id);

/** Chats that a stranger has opened: they wait among the interactions until the user continues them. */
export const strangerChats = (data: InboxData): DirectMessageSummary[] =>
  data.directSummaries.filter((chat) => chat.has_incoming && !hasCard(chat, data));

/**
 * Adds messages to notifications: one stranger's chat with 4 unread messages and 2 unread
 * notifications give 6.
 */
export const interactionUnread = (data: InboxData): number =>
  sumUnreadMessages(strangerChats(data)) + countUnread(data.interactions);

/**
 * The entries go into a new array, so sorting in place leaves the lists in the store untouched.
 */
export const interactionFeed = (data: InboxData): FeedEntry[] =>
  newestFirst<FeedEntry>([
    ...strangerChats(data).map((thread) => ({
      source: 'direct' as const,
      time: thread.last_message_at,
      thread,
    })),
    ...data.interactions.map((message) => ({ source: 'profile' as const, time: message.createdAt, message })),
  ]);

export function inboxCards(data: InboxData): InboxCard[] {
  const chats = data.directSummaries.filter((chat) => hasCard(chat, data));
  // Only mutual chats date the contacts card, so a promoted chat or one the user began doesn't
  // move it up.
  const mutualChatTimes = chats.filter((chat) => chat.is_mutual).map((chat) => chat.last_message_at);
  const followTimes = data.followNotifications.map((follow) => follow.created_at);
  // The contacts and interaction cards are included even when there is nothing in them. The feed
  // is already sorted, so its first entry is the newest, and its time may be missing if the feed
  // is empty. On equal times the order written here decides.
  return newestFirst<InboxCard>([
    { kind: 'contacts', id: 'contacts', time: newestTimestamp(mutualChatTimes) },
    {
      kind: 'interaction',
      id: 'interaction',
      time: newestTimestamp([interactionFeed(data)[0]?.time, ...followTimes]),
    },
    ...chats.map((thread) => ({
      kind: 'direct' as const,
      id: `direct:${thread.thread_id}`,
      time: thread.last_message_at,
      thread,
    })),
  ]);
}

/**
 * Undefined for a follower without a notification among those loaded.
 */
export const followOf = (data: InboxData, contact: SocialContact): FollowerNotification | undefined =>
  data.followNotifications.find((follow) => follow.follower_id === contact.id);

/**
 * The lists overlap: a contact who is mutual and followed appears in both. Followers are sorted by
 * the time of their follow notification, newest first, and the filter before it makes a copy, so
 * the contacts in the store keep their order.
 */
export function contactLists(data: InboxData) {
  const followedAt = (contact: SocialContact) => timestampMs(followOf(data, contact)?.created_at);
  return {
    mutual: data.contacts.filter((contact) => contact.is_mutual),
    following: data.contacts.filter((contact) => contact.i_follow),
    followers: data.contacts
      .filter((contact) => contact.they_follow)
      .sort((a, b) => followedAt(b) - followedAt(a)),
  };
}
