/*
 * Checks how the songs of an unfinished run are picked out of the vault, and how the run shrinks
 * as they turn up. The shared run expects two songs under two request ids, and each item is dated
 * in seconds from its start.
 */
import { expect, test } from 'vitest';
import type { MusicVaultItem } from '@/services/vault/model/musicItem';
import { findRunSongs, type PendingMusicRun, withoutFound } from './pendingRun';

const SINCE = Date.UTC(2026, 0, 1);
const RUN: PendingMusicRun = { since: SINCE, knownIds: ['known'], count: 2, requestIds: ['r1', 'r2'] };

/**
 * The metadata of a case comes last, so it can override the audio or the request id.
 */
const item = (id: string, seconds: number, metadata: object = {}): MusicVaultItem => ({
  id,
  title: '',
  created_at: new Date(SINCE + seconds * 1000).toISOString(),
  metadata: { temp_url: '/tune.wav', client_request_id: 'r1', ...metadata },
});
const foundIds = (items: MusicVaultItem[], run = RUN) =>
  findRunSongs(items, run, SINCE + 60_000).map(({ id }) => id);

// A matching request id counts even for a song that was already known. The tolerated clock
// difference lies between 10 and 20 seconds.
test.each([
  ['within the clock’s slack', item('a', -10), true],
  ['from before the run', item('a', -20), false],
  ['known, but wanted', item('known', 5), true],
  ['of another request', item('a', 5, { client_request_id: 'other' }), false],
  ['of the cover tool', item('a', 5, { role_id: 'music_composer_cover' }), false],
  ['without audio', item('a', 5, { temp_url: '' }), false],
])('a song %s', (_name, song, isFound) => {
  expect(foundIds([song])).toEqual(isFound ? [song.id] : []);
});

test('a record without request ids takes the newest unknown songs, oldest first', () => {
  const items = [item('c', 3), item('known', 9), item('a', 1), item('b', 2)];
  // Of the unknown a, b and c, the two newest are taken, since the run expects two.
  expect(foundIds(items, { ...RUN, requestIds: [] })).toEqual(['b', 'c']);
});

test('a run is over when all its songs are found', () => {
  // The found song lowers the count from 2 to 1 and gives up its request id; finding the second
  // leaves nothing, hence null.
  const rest = withoutFound(RUN, [item('a', 1)])!;
  expect(rest).toMatchObject({ count: 1, requestIds: ['r2'], knownIds: ['known', 'a'] });
  expect(withoutFound(rest, [item('b', 2, { client_request_id: 'r2' })])).toBeNull();
});
