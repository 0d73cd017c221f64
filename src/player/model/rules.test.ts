/*
 * Checks the player's pure rules with small literal cases: the queue index after a change, the
 * resume target, steps, play counts, slider values and lyric tags. Queue cases write a track list
 * as a string, one letter per track. Shuffle is random, so its cases collect many draws in a set
 * and compare the whole set.
 */
import { expect, test } from 'vitest';
import { formatSliderValue, intensityToSlider, sliderToIntensity } from './audioEffects';
import { stripLyricTags } from './lyrics';
import { playCountThresholdMs } from './playbackRules';
import { indexAfterReplacement, pickResumeTarget, stepIndex } from './queueRules';
import type { PlayerQueue, Track } from './track';

/**
 * These tracks have nothing but an id, and the cast hides that. A rule that reads more, such as
 * `playableQueue` with its `audioUrl.trim()`, would throw on them.
 */
const tracks = (ids: string) => [...ids].map((id) => ({ id }) as Track);

test.each([
  ['follows the playing song', 'abc', 'cxb', 1, 'b', 2],
  ['stays when the playing song is removed', 'abc', 'ac', 1, 'b', 1],
  ['wraps when the last song is removed', 'abc', 'ab', 2, 'c', 0],
  ['follows the selected entry while nothing plays', 'abc', 'bc', 2, '', 1],
  ['is -1 in an emptied queue', 'a', '', 0, 'a', -1],
])('after a replacement the index %s', (_, before, after, index, playing, expected) => {
  // An empty `playing` gives null, so the lookup falls back to the entry selected before: "c" is
  // at 1 in "bc".
  expect(indexAfterReplacement(tracks(before), tracks(after), index, tracks(playing)[0] ?? null)).toBe(
    expected,
  );
});

test('steps wrap at both ends, and shuffle never repeats the current song unless it is alone', () => {
  // A single track skips the shuffle branch: (0 + 1 + 1) % 1 is 0.
  expect([stepIndex(2, 3, 1, 'all'), stepIndex(0, 3, -1, 'one'), stepIndex(0, 1, 1, 'shuffle')]).toEqual([
    0, 2, 0,
  ]);
  const drawn = new Set(Array.from({ length: 200 }, () => stepIndex(1, 3, 1, 'shuffle')));
  expect(drawn).toEqual(new Set([0, 2]));
});

test('after the playing song was removed, next is the one that followed it', () => {
  // Index 1 already belongs to the follower, so only the backward step moves.
  expect([stepIndex(1, 3, 1, 'all', true), stepIndex(1, 3, -1, 'all', true)]).toEqual([1, 0]);
  const drawn = new Set(Array.from({ length: 200 }, () => stepIndex(1, 3, 1, 'shuffle', true)));
  expect(drawn).toEqual(new Set([0, 1, 2]));
});

test.each([
  ['own', 'liked', 1, 'own', 1],
  [null, 'own', 9, 'own', 1],
  [null, 'empty', -1, 'liked', 0],
])(
  'with %s active and %s viewed at %i, play starts %s at %i',
  (activeQueueId, viewQueueId, queueIndex, id, index) => {
    // The trial queue comes first here, so the last row passes only if the order of kinds decides,
    // not that of the queues.
    const queues: PlayerQueue[] = [
      { id: 'trial', name: '', kind: 'trial', tracks: tracks('a') },
      { id: 'liked', name: '', kind: 'liked', tracks: tracks('b') },
      { id: 'own', name: '', tracks: tracks('cd') },
      { id: 'empty', name: '', tracks: [] },
    ];
    expect(pickResumeTarget({ queues, activeQueueId, viewQueueId, queueIndex })).toMatchObject({
      queue: { id },
      index,
    });
  },
);

test('a short song counts as played after five seconds', () => {
  // 30% of 10 seconds is 3000 ms, which the minimum raises to 5000.
  expect([10_000, 100_000].map(playCountThresholdMs)).toEqual([5000, 30_000]);
});

test('the intensity slider is steeper below its middle than above', () => {
  // Five steps down take 0.5 from the middle value 1, but five steps up add only 0.4.
  expect([-99, -5, Number.NaN, 5, 10].map(sliderToIntensity)).toEqual([0, 0.5, 1, 1.4, 1.8]);
  const shown = [1.4, 0.33, 0.25, 0.99].map((intensity) => formatSliderValue(intensityToSlider(intensity)));
  expect(shown).toEqual(['+5', '-7', '-7', '0']);
});

test('lyrics lose their time and section tags', () => {
  expect(stripLyricTags('[Verse]\n[00:01.00] 夜色\n[00:05][00:09]海风\n[Outro]')).toBe('夜色\n海风');
});
