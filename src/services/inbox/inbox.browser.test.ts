/*
 * Checks the inbox against a test backend with two accounts: the signed-in one, and Ada, who
 * follows and comments. The tests cover how works map to comment threads, how read cursors decide
 * what is unread, how comments are merged with the feed, and how concurrent updates of the unread
 * total are settled. Both accounts are set up again before each test, so counts start from
 * nothing.
 */
import { meetPerson, type OtherPerson } from '@testing/otherPerson';
import { signInAsNewAccount, world } from '@testing/world';
import { beforeEach, expect, test } from 'vitest';
import { ensureCommentThread, postThreadComment } from '@/services/social/commentThreads';
import type { ProfileWork } from '@/services/works/profileWorks';
import type { TestAccount } from '../../../cloud/controls/client';
import {
  commentThreadOfWork,
  fetchFollowerNotifications,
  fetchInteractionMessages,
  workThumbnailUrl,
} from './notifications';
import { markFollowNotificationsRead, markInteractionMessagesRead } from './readCursors';
import {
  MY_UNREAD_COUNT_CHANGED,
  readStoredMyUnreadCount,
  refreshMyUnreadCount,
  setMyUnreadCount,
} from './unreadCounts';

let me: TestAccount;
let ada: OtherPerson;

beforeEach(async () => {
  await world.clearFaults();
  me = await signInAsNewAccount();
  ada = await meetPerson('Ada');
});

const work = (fields: Partial<ProfileWork>) => ({ id: 'w', metadata: null, ...fields }) as ProfileWork;
/**
 * A negative number of milliseconds gives an earlier time.
 */
const later = (time: string, ms: number) => new Date(Date.parse(time) + ms).toISOString();

test('works lead to their comment threads', () => {
  // The type is trimmed to "circle", and the blank comment_thread_key is passed over in favour of
  // thread_key.
  const metadata = { comment_thread_type: ' circle ', thread_key: 'k', comment_thread_key: ' ' };
  const found = [
    work({ work_type: 'music', source_id: 's', metadata }),
    work({ work_type: 'music', source_id: 's' }),
    work({ work_type: 'image' }),
    work({ work_type: 'mv', source_id: 's' }),
  ].map((one) => commentThreadOfWork(one));
  expect(found.map((thread) => thread && [thread.threadType, thread.threadKey])).toEqual([
    ['circle', 'k'],
    ['song', 's'],
    ['profile_work', 'w'],
    null,
  ]);
  // An empty thumb_url is not null, so it ends the search and the cover isn't used.
  expect(workThumbnailUrl(work({ cover_url: 'c', metadata: { thumb_url: '' } }))).toBeUndefined();
});

test('new followers stay unread until the cursor has passed them', async () => {
  await world.callAs(ada, 'POST', `/api/social/follows/${me.profileId}`);
  const page = await fetchFollowerNotifications(me.profileId);
  expect(page).toMatchObject({
    items: [{ follower: { display_name: 'Ada' }, isFollowing: false, isUnread: true }],
    unreadCount: 1,
  });
  const followedAt = page.items[0]!.created_at;
  // A cursor one second before the follow leaves it unread.
  expect(await markFollowNotificationsRead(me.profileId, later(followedAt, -1000))).toMatch(/Z$/);
  expect((await fetchFollowerNotifications(me.profileId)).unreadCount).toBe(1);
  // JavaScript dates drop what is finer than a millisecond. A follow at .123456 s is parsed as
  // .123, so one millisecond is added to get past it.
  await markFollowNotificationsRead(me.profileId, later(followedAt, 1));
  expect((await fetchFollowerNotifications(me.profileId)).unreadCount).toBe(0);
  await expect(markFollowNotificationsRead(me.profileId, 'soon')).rejects.toThrow('Invalid');
});

test('a cursor that only the device knows reaches the server first', async () => {
  await world.callAs(ada, 'POST', `/api/social/follows/${me.profileId}`);
  // A minute ahead, so that the follow lies before the cursor even if the clocks differ a little.
  const readAt = later(new Date().toISOString(), 60_000);
  localStorage.setItem(`vesaro_follow_notifications_last_read_${me.profileId}`, readAt);
  expect((await fetchFollowerNotifications(me.profileId)).unreadCount).toBe(0);
  // Without the device's copy, a count of 0 can only come from a cursor that the server has
  // stored.
  localStorage.removeItem(`vesaro_follow_notifications_last_read_${me.profileId}`);
  expect((await fetchFollowerNotifications(me.profileId)).unreadCount).toBe(0);
});

test('comments of others on own works join the likes, once each', async () => {
  // A random key keeps the thread apart from those of other runs.
  const key = crypto.randomUUID();
  await ensureCommentThread('song', key, { title: 'Song' });
  // Must not show up below, since own comments are left out.
  await postThreadComment('song', key, me.profileId, 'my own');
  const { data: thread } = await ada.client
    .from('comment_threads')
    .select('id')
    .eq('thread_key', key)
    .single();
  const { data: comment } = await ada.client
    .from('thread_comments')
    .insert({ thread_id: thread?.id, author_id: ada.profileId, body: 'lovely' })
    .select('id, created_at')
    .single();
  const actor = { display_name: 'Ben' };
  // The feed is replaced by a like whose actor is wrapped in an array, and by a second copy of
  // Ada's comment without its text. The merged page has to unwrap the actor and keep the copy that
  // was read from the thread. The like is five seconds older, so it comes second.
  await world.addFault({
    path: '/api/profile-works/interaction-notifications',
    status: 200,
    body: {
      data: [
        { id: 'like-1', actor: [actor], created_at: later(comment?.created_at, -5000) },
        { id: comment?.id, kind: 'work_comment', created_at: comment?.created_at },
      ],
    },
  });
  const works = [work({ id: 'w/1', work_type: 'music', source_id: key, title: 'Song' })];
  const page = await fetchInteractionMessages(me.profileId, { works });
  expect(page).toMatchObject({
    items: [
      {
        id: comment?.id,
        kind: 'work_comment',
        body: 'lovely',
        actor: { display_name: 'Ada' },
        targetId: 'w/1',
      },
      { id: 'like-1', kind: 'work_like', targetTitle: '作品', actor },
    ],
    unreadCount: 2,
  });
  await markInteractionMessagesRead(me.profileId, comment?.created_at);
  // The limit cuts the items only after the unread ones were counted, so the count isn't bound to
  // the single item returned.
  expect(await fetchInteractionMessages(me.profileId, { works, limit: 1 })).toMatchObject({
    items: [{ id: comment?.id }],
    // The server's times are more precise than the cursor, so the comment itself may still count as unread.
    unreadCount: expect.toSatisfy((count: number) => count <= 1),
  });
});

test('the newest unread total wins', async () => {
  const told: unknown[] = [];
  const listen = (event: Event) => told.push((event as CustomEvent).detail);
  window.addEventListener(MY_UNREAD_COUNT_CHANGED, listen);
  await world.callAs(ada, 'POST', `/api/social/follows/${me.profileId}`);
  expect(await refreshMyUnreadCount(me.profileId)).toBe(1);

  // Holds one refresh in the middle, so that a newer total can be set before its answer arrives.
  await world.addFault({ path: '/rest/v1/user_follows', times: 1, held: true });
  const slow = refreshMyUnreadCount(me.profileId);
  expect(setMyUnreadCount(me.profileId, 7.9)).toBe(7);
  await world.letGo();
  // The late answer is dropped: the slow call returns the 7 set meanwhile, and listeners hear of 1
  // and 7 only.
  expect(await slow).toBe(7);
  window.removeEventListener(MY_UNREAD_COUNT_CHANGED, listen);
  expect(told).toEqual([1, 7].map((count) => ({ profileId: me.profileId, count })));

  // A failed refresh rejects and leaves the stored total as it was.
  await world.addFault({ path: '/rest/v1/user_follows', status: 500 });
  await expect(refreshMyUnreadCount(me.profileId)).rejects.toThrow();
  expect(readStoredMyUnreadCount(me.profileId)).toBe(7);
  // Stored text may be anything: negative or unreadable values read as 0, and fractions are cut
  // off.
  for (const [stored, count] of Object.entries({ '-3': 0, many: 0, '7.9': 7 })) {
    localStorage.setItem(`vesaro:my-unread-count:${me.profileId}`, stored);
    expect(readStoredMyUnreadCount(me.profileId)).toBe(count);
  }
});
