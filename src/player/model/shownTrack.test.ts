/*
 * Checks how a loaded track and its queue entry merge into the shown song, and how counts are
 * shortened.
 */
import { expect, test } from 'vitest';
import { formatCompactCount, shownTrack } from './shownTrack';
import type { Track } from './track';

/**
 * The blank lyrics and empty moods count as missing, while false and a null thumbnail are known
 * values.
 */
const loaded: Track = {
  id: 'a',
  title: 'A',
  audioUrl: '',
  moods: [],
  grooves: [],
  lyrics: ' ',
  shareable: false,
  coverThumbnail: null,
};
const queued: Track = {
  ...loaded,
  moods: ['Calm'],
  lyrics: 'words',
  shareable: true,
  coverThumbnail: 't.webp',
};

test('the queue entry fills unknown fields, but not those known to be off or absent', () => {
  expect(shownTrack(loaded, queued)).toMatchObject({
    moods: ['Calm'],
    lyrics: 'words',
    shareable: false,
    coverThumbnail: null,
  });
});

test("another song's entry fills no fields, and shows only while nothing is loaded", () => {
  // `toBe` requires the very same object, not a merged copy.
  expect(shownTrack(loaded, { ...queued, id: 'b' })).toBe(loaded);
  expect(shownTrack(null, queued)).toBe(queued);
});

test('counts are cut, not rounded', () => {
  expect([-1, 999, 1000, 1999, 12_345].map(formatCompactCount)).toEqual(['0', '999', '1K', '1.9K', '12K']);
});
