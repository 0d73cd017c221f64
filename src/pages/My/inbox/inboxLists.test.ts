/*
 * Checks how chats, notifications and contacts are sorted into cards, feed and follower list. All
 * tests read one shared data set, in which each chat is named after the case it stands for. The
 * days are chosen so that the expected order differs from the order of the input.
 */
import { expect, it } from 'vitest';
import type { FollowerNotification } from '@/services/inbox/notifications';
import type { SocialContact } from '@/services/social/contacts';
import type { DirectMessageSummary } from '@/services/social/directMessageSummaries';
import type { InteractionNotification } from '@/services/works/workInteractions';
import { contactLists, type InboxData, inboxCards, interactionFeed, interactionUnread } from './inboxLists';

/**
 * Takes a single digit only, since the zero before it is fixed.
 */
const onDay = (day: number) => `2026-03-0${day}T00:00:00Z`;

/**
 * The id serves as both thread and person, so promotedIds can name a chat by the same word. By
 * default it is a stranger's chat with 2 unread messages.
 */
const chat = (id: string, day: number, fields: Partial<DirectMessageSummary> = {}) =>
  ({
    thread_id: id,
    other_user: { id },
    last_message_at: onDay(day),
    unread_count: 2,
    has_incoming: true,
    has_outgoing: false,
    is_mutual: false,
    ...fields,
  }) as DirectMessageSummary;

/**
 * The "empty" chat has messages in neither direction and is the newest of all, so it would show at
 * the top if it were wrongly given a card.
 */
const data: InboxData = {
  directSummaries: [
    chat('friend', 2, { is_mutual: true }),
    chat('accepted', 6),
    chat('stranger', 3),
    chat('unanswered', 5, { has_incoming: false, has_outgoing: true }),
    chat('unfollowed', 1, { has_outgoing: true }),
    chat('empty', 9, { has_incoming: false }),
  ],
  promotedIds: new Set(['accepted']),
  interactions: [{ id: 'like', createdAt: onDay(4), isUnread: true } as InteractionNotification],
  followNotifications: [
    { follower_id: 'new', created_at: onDay(7), isUnread: true },
    { follower_id: 'old', created_at: onDay(1) },
  ] as FollowerNotification[],
  contacts: ['unlisted', 'old', 'new'].map((id) => ({ id, they_follow: true }) as SocialContact),
};

// The interaction card takes day 7 from the newest follower, later than the like on day 4.
// Contacts and "friend" share day 2, and the contacts come first because the sort keeps the input
// order.
it('orders the cards by time, and dates the contacts by mutual chats alone', () => {
  expect(inboxCards(data).map(({ id, time }) => [id, time])).toEqual([
    ['interaction', onDay(7)],
    ['direct:accepted', onDay(6)],
    ['direct:unanswered', onDay(5)],
    ['contacts', onDay(2)],
    ['direct:friend', onDay(2)],
    ['direct:unfollowed', onDay(1)],
  ]);
});

it('lists and counts only strangers who have written among the interactions', () => {
  expect(interactionFeed(data)).toMatchObject([
    { message: { id: 'like' } },
    { thread: { thread_id: 'stranger' } },
  ]);
  // The stranger's 2 unread messages plus the 1 unread like; the accepted chat's messages are not
  // included.
  expect(interactionUnread(data)).toBe(3);
});

it('puts the newest follower first, and one without a notification last', () => {
  expect(contactLists(data).followers.map(({ id }) => id)).toEqual(['new', 'old', 'unlisted']);
});
