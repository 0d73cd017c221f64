/*
 * Covers the order of queues, the merging of a catalogue into loaded queues, the merging of
 * duplicate songs, shuffling and the ids that count as playlists. Songs are built with
 * normalizeTrack, so they have the shape that the queue functions expect.
 */
import { expect, it } from 'vitest';
import { normalizeTrack } from './normalizeTrack';
import { dedupeTracks, isPlaylistQueueId, mergeQueueLists, orderQueues, shuffleTracks } from './queue';

const song = (id: string, more: object = {}) => normalizeTrack({ id, title: id, audioUrl: 'x', ...more });
const trial = { id: '__trial__', name: '试听', kind: 'trial' };

// Queues without a usable string id are dropped, which is why the one with id 7 is missing from
// the result. The hot queue gets its kind from its id alone, and a queue without a kind goes last.
// The two final rows show that the copy with tracks wins whichever comes first.
it.each([
  ['nothing', [], [{ ...trial, tracks: [] }]],
  ['an audition queue under another id', [{ id: 'old', kind: 'trial' }], [trial]],
  [
    'each kind in its group',
    [
      { id: 'own' },
      { id: 'f', kind: 'favorite' },
      { id: '__hot_30__' },
      { id: 'l', kind: 'liked' },
      { id: 7 },
    ],
    [trial, { id: 'l' }, { id: '__hot_30__', kind: 'hot' }, { id: 'f' }, { id: 'own', name: '歌单' }],
  ],
  [
    'tracks, then none',
    [{ id: 'a', tracks: [song('s')] }, { id: 'a' }],
    [trial, { id: 'a', tracks: [{ id: 's' }] }],
  ],
  [
    'none, then tracks',
    [{ id: 'a' }, { id: 'a', tracks: [song('s')] }],
    [trial, { id: 'a', tracks: [{ id: 's' }] }],
  ],
])('orders %s', (_, queues, expected) => {
  expect(orderQueues(queues)).toMatchObject(expected);
  expect(orderQueues(queues)).toHaveLength(expected.length);
});

it('lets a catalogue rename a queue, but never remove its tracks', () => {
  const held = orderQueues([{ id: 'a', name: 'old', kind: 'favorite', tracks: [song('s')] }]);
  // The catalogue's 'a' has neither kind nor tracks, so both are taken from the held queue.
  expect(mergeQueueLists(held, [{ id: 'a', name: 'new' }, { id: 'b' }])).toMatchObject([
    trial,
    { id: 'a', name: 'new', kind: 'favorite', tracks: [{ id: 's' }] },
    { id: 'b' },
  ]);
});

it('merges duplicates of a song into the first one', () => {
  const tracks = dedupeTracks([
    song('v', { vaultItemId: 'v', coverThumbnail: null }),
    song('b'),
    song('l', { libraryId: 'l', vaultItemId: 'v' }),
  ]);
  // The third song shares the vault id 'v' with the first, so it is merged into place 0 and adds
  // its libraryId there.
  expect(tracks).toMatchObject([{ id: 'v', libraryId: 'l', coverThumbnail: null }, { id: 'b' }]);
});

it('shuffles a copy', () => {
  const tracks = ['a', 'b', 'c', 'd', 'e'].map((id) => song(id));
  const order = tracks.map(({ id }) => id);
  const shuffled = shuffleTracks(tracks).map(({ id }) => id);
  // The ids start in alphabetical order, so sorting restores them whatever the random order was.
  expect(shuffled.toSorted()).toEqual(order);
  expect(tracks.map(({ id }) => id)).toEqual(order);
});

it('tells playlists from the fixed queues', () => {
  expect(['', '__trial__', '__single__', '__hot_30__', 'p'].map(isPlaylistQueueId)).toEqual([
    false,
    false,
    false,
    false,
    true,
  ]);
});
