/*
 * Checks the draw of the queue for three rules: playable songs without duplicates, new songs
 * first, and an order that differs from the current one. Ids are positions in the chart, so charts
 * of different lengths share their first ids.
 */
import { expect, test } from 'vitest';
import { buildHot30Queue } from './hot30';

const chart = (length: number) =>
  Array.from({ length }, (_, index) => ({ id: `${index}`, audio_url: '/a.wav' }));
const idsOf = (songs: { id: string }[]) => songs.map(({ id }) => id);
const keepOrder = () => 1;

test('draws each playable song of the first hundred at most once', () => {
  // 2 + 1 + 97 songs fill the first hundred, so ids 2 to 8 of the last chart lie beyond it.
  const silent = chart(97).map((song) => ({ ...song, audio_url: ' ' }));
  expect(idsOf(buildHot30Queue([...chart(2), ...chart(1), ...silent, ...chart(9)], [], keepOrder))).toEqual([
    '0',
    '1',
  ]);
});

test('takes all new songs before any of the current queue', () => {
  const songs = chart(50);
  const queue = idsOf(buildHot30Queue(songs, idsOf(songs.slice(0, 30))));
  expect(new Set(queue).size).toBe(30);
  expect(queue).toEqual(expect.arrayContaining(idsOf(songs.slice(30))));
});

test('never repeats the current order', () => {
  expect(idsOf(buildHot30Queue(chart(3), ['0', '1', '2'], keepOrder))).toEqual(['1', '2', '0']);
});
