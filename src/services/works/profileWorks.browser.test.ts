/*
 * Tests lists of works, likes, changes and notifications through the real service functions
 * against the test world. Each test starts with a new account and an empty log of calls, and
 * several check that log as well as the results.
 */
import { publishNewSong } from '@testing/publishedSong';
import { signInAsNewAccount, world } from '@testing/world';
import { beforeEach, expect, test } from 'vitest';
import type { TestAccount } from '../../../cloud/controls/client';
import {
  listInteractionWorks,
  listPublicProfileWorks,
  manageProfileWork,
  peekInteractionWorks,
} from './profileWorks';
import {
  getWorkInteractionStatus,
  listInteractionNotifications,
  setWorkInteraction,
} from './workInteractions';

let me: TestAccount;
// The log is emptied last, so that the requests of signing in don't show up in it.
beforeEach(async () => {
  await world.clearFaults();
  me = await signInAsNewAccount();
  await world.forgetCalls();
});
const paths = async () => (await world.calls()).map((call) => call.path);

test('a like counts once, and the lists ask the server again', async () => {
  const libraryId = await publishNewSong(me);
  const song = (await listPublicProfileWorks('music', 20)).find((work) => work.source_id === libraryId);
  // Also puts the empty list into the cache, which gives the check with `peekInteractionWorks`
  // below something to lose.
  expect(await listInteractionWorks('like')).toEqual([]);
  const like = { interactionType: 'like', targetType: 'profile_work', targetId: song!.id } as const;
  const { interactionCount } = await getWorkInteractionStatus(like);
  // The second pass repeats the same like and must still find the first count plus one, not plus
  // two.
  for (let time = 0; time < 2; time++) {
    expect(await setWorkInteraction({ ...like, enabled: true })).toMatchObject({
      active: true,
      interactionCount: interactionCount + 1,
    });
  }
  // Peeking never asks the server, so undefined proves that the like has dropped the cached list.
  expect(peekInteractionWorks('like')).toBeUndefined();
  expect((await listInteractionWorks('like')).map((work) => work.id)).toEqual([song!.id]);
  // Liking a published song also likes its entry in the music library.
  const entry = { ...like, targetType: 'music_library', targetId: song!.source_id! } as const;
  // The like was set on the profile work and is removed through the library entry; the list must
  // be empty afterwards.
  expect(await setWorkInteraction({ ...entry, enabled: false })).toMatchObject({ active: false });
  expect(await listInteractionWorks('like')).toEqual([]);
  expect(await paths()).toContain('/api/profile-works/public?limit=20&offset=0&work_type=music');
});

test('a change sends only what is given, and a stranger is refused', async () => {
  const [work] = await listPublicProfileWorks();
  await expect(manageProfileWork(work!.id, { visibility: 'private' })).rejects.toThrow('只能管理自己的作品');
  // The fields that weren't given must be absent from the body of the last request, which is the
  // refused one.
  expect((await world.calls()).at(-1)?.json).toEqual({ visibility: 'private' });
});

test('notifications are unread after the last reading', async () => {
  const created_at = '2026-05-01T10:00:00.000Z';
  const data = [{ created_at }, { created_at: '2026-05-01T10:00:01Z', action_path: 5 }];
  await world.addFault({ path: '/api/profile-works/interaction-notifications', status: 200, body: { data } });
  const unread = async (limit: number, lastRead?: string) =>
    (await listInteractionNotifications(limit, lastRead)).items.map((item) => item.isUnread);
  // A notification from the very moment of the last reading is read; one a second later is unread.
  expect(await unread(500, created_at)).toEqual([false, true]);
  // "once" is no date, so everything counts as unread.
  expect(await unread(0, 'once')).toEqual([true, true]);
  // The limits 500 and 0 must have been sent as 100 and 1.
  expect(await paths()).toEqual(
    [100, 1].map((n) => `/api/profile-works/interaction-notifications?limit=${n}`),
  );
});
