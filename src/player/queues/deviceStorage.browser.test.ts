/*
 * Exercises the player's device storage against a real browser's localStorage and IndexedDB, and
 * the conversions between playlists, stored queues and player queues. Storage keys contain the
 * account's id, so signing in as a new account before each test keeps earlier records out of
 * sight. Some tests write raw JSON under such a key to imitate broken or older data.
 */
import { signInAsNewAccount, signOutOfPage } from '@testing/world';
import { beforeEach, expect, test } from 'vitest';
import { getAuthUid } from '@/platform/storedSession';
import { normalizeTrack } from '@/services/music/tracks/normalizeTrack';
import {
  isSyncablePersonalQueue,
  queueFromServerQueue,
  queueShellFromPlaylist,
  queueShellFromServerSummary,
} from '@/services/music/tracks/queueRecords';
import {
  deleteMusicCacheDatabases,
  readPlayerState,
  readQueuesCache,
  readTrialList,
  savePlayerState,
  saveQueuesCache,
  saveTrialList,
} from './deviceStorage';

const song = (id: string) => normalizeTrack({ id, title: id, audioUrl: 'https://a/1.mp3' });

beforeEach(async () => {
  await signInAsNewAccount();
});

// Of s0 to s59 the last 50 remain, so the list read back starts at s10 and ends at s59.
test('the last songs tried are kept for the account alone', async () => {
  saveTrialList(Array.from({ length: 60 }, (_, index) => song(`s${index}`)));
  expect(readTrialList().map(({ id }) => id)).toEqual(
    Array.from({ length: 50 }, (_, index) => `s${index + 10}`),
  );
  await signOutOfPage();
  saveTrialList([song('x')]);
  expect(readTrialList()).toEqual([]);
});

test('an invalid stored player state is ignored', async () => {
  savePlayerState({ activeQueueId: 'q', queueIndex: 3 });
  expect(readPlayerState()).toEqual({ activeQueueId: 'q', queueIndex: 3 });
  const key = `vesaro_player_state_${getAuthUid()}`;
  // The first text isn't JSON at all; the second parses, but its queueIndex is a text, which the
  // reader rejects.
  for (const broken of ['{', '{"activeQueueId":"q","queueIndex":"3"}']) {
    localStorage.setItem(key, broken);
    expect(readPlayerState()).toBeNull();
  }
  // Unusable parts are dropped one by one: the number 4 isn't a record, and the null track
  // disappears while its queue stays. The trial queue isn't in the stored text; ordering the
  // queues adds it.
  localStorage.setItem(`vesaro_queues_cache_v2_${getAuthUid()}`, '[{"id":"q","tracks":[null]}, 4]');
  expect(await readQueuesCache('q')).toMatchObject([{ id: '__trial__' }, { id: 'q', tracks: [] }]);
});

const liked = { id: 'l', name: '喜欢', kind: 'liked' as const, tracks: [] };

test('only the queues that show at once after a restart are stored', async () => {
  const trial = { id: '__trial__', name: '试听', kind: 'trial' as const, tracks: [] };
  const own = { id: 'own', name: 'own', tracks: [] };
  const storedIds = async (activeId: string | null) => (await readQueuesCache(activeId)).map(({ id }) => id);
  // Neither own queue is stored: 'own' is active but has no songs, 'other' has a song but isn't
  // active. The trial queue comes back first although it was passed in after the liked one.
  await saveQueuesCache([own, liked, trial, { ...own, id: 'other', tracks: [song('a')] }], 'own');
  expect(await storedIds('own')).toEqual(['__trial__', 'l']);
  await saveQueuesCache([trial, liked, { ...own, tracks: [song('a')] }], 'own');
  expect(await storedIds('own')).toEqual(['__trial__', 'l', 'own']);
  // The record of 'own' still exists, but reading leaves it out as long as it isn't the active
  // queue.
  expect(await storedIds(null)).toEqual(['__trial__', 'l']);
});

test('thousands of liked songs are stored without what can be read again, and leave the web storage to others', async () => {
  const oldKey = `vesaro_queues_cache_v2_${getAuthUid()}`;
  // With no record in IndexedDB yet, reading falls back to this older key. The liked queue is at
  // index 1 because the trial queue comes first.
  localStorage.setItem(oldKey, JSON.stringify([{ ...liked, tracks: [song('old')] }]));
  expect((await readQueuesCache(null))[1]?.tracks).toMatchObject([{ id: 'old' }]);

  // Without a libraryId the lyrics can't be read again, so this song must keep them, unlike the
  // published ones below.
  const own = { ...song('own'), lyrics: '海' };
  // 4000 songs with 2000 characters of lyrics each make 8 million characters, more than
  // localStorage usually holds.
  const published = Array.from({ length: 4000 }, (_, index) => ({
    ...song(`s${index}`),
    libraryId: `l${index}`,
    lyrics: '海'.repeat(2000),
  }));
  await saveQueuesCache([{ ...liked, tracks: [own, ...published] }], null);
  expect(localStorage.getItem(oldKey)).toBeNull();
  const stored = published.map((track) => ({ ...track, lyrics: '' }));
  expect((await readQueuesCache(null))[1]?.tracks).toEqual([own, ...stored]);

  // Saving the active queue alone must leave the liked record untouched: 0 trial songs, 1 + 4000
  // liked ones and 1 active one.
  await saveQueuesCache([{ ...liked, id: 'own', kind: undefined, tracks: [own] }], 'own');
  expect((await readQueuesCache('own')).map(({ tracks }) => tracks.length)).toEqual([0, 4001, 1]);
});

// A summary with no songs and a stored queue without tracks both give undefined, so no empty queue
// gets listed. The stored kind 'hot' isn't taken over.
test('playlists and stored queues are converted to queues', () => {
  expect([
    queueShellFromPlaylist({ id: 'a', kind: 'liked' }),
    queueShellFromPlaylist({ id: 'a' }),
    queueShellFromServerSummary({ id: 'a', song_count: 2 }),
    queueShellFromServerSummary({ id: 'a', song_count: 0, tracks: [] }),
    queueFromServerQueue({ id: 'a', kind: 'hot', tracks: [song('s')] }),
    queueFromServerQueue({ id: 'a', tracks: [] }),
  ]).toMatchObject([
    { name: '喜欢', kind: 'liked' },
    { name: '未命名歌单', kind: undefined },
    { name: '歌单', tracks: [] },
    undefined,
    { kind: undefined, tracks: [{ id: 's' }] },
    undefined,
  ] as object[]);
  const queue = { id: 'a', name: 'a', tracks: [song('s')] };
  expect(
    [queue, { ...queue, kind: 'liked' as const }, { ...queue, tracks: [] }].map(isSyncablePersonalQueue),
  ).toEqual([true, false, false]);
});

test('old audio caches are removed, the covers stay', async () => {
  const open = (name: string) =>
    new Promise<void>((done) => {
      // Opening a missing database creates it. The connection is closed at once, since an open one
      // would block the deletion.
      const request = indexedDB.open(name);
      request.onsuccess = () => {
        request.result.close();
        done();
      };
    });
  // This name starts with 'vesaro-music-cover-', so the prefix 'vesaro-music-cache-' doesn't match
  // it. The database of 'somebody' belongs to another account and is found only by listing the
  // names.
  const kept = 'vesaro-music-cover-cache-x';
  for (const name of ['vesaro-music-cache-_anon', 'vesaro-music-cache-somebody', kept]) await open(name);
  expect(await deleteMusicCacheDatabases()).toBe(true);
  const names = (await indexedDB.databases()).map(({ name }) => name);
  expect(names).toContain(kept);
  expect(names.filter((name) => name?.startsWith('vesaro-music-cache-'))).toEqual([]);
});
