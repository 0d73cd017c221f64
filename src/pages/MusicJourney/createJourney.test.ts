/*
 * Runs the journey on fake timers with a stage that finishes each segment at once and notes its
 * index. Time therefore passes only in the journey's own pauses, which makes the moments chosen
 * below exact.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createJourneyStore, startJourney } from './createJourney';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function open(cachedTarget: number) {
  const store = createJourneyStore();
  const walked: number[] = [];
  const stage = {
    playJourneyIntro: () => () => {},
    animateSegment: async (index: number) => void walked.push(index),
    celebrateArrival() {},
    restAt() {},
    rewind() {},
  };
  return { store, walked, journey: startJourney(store, stage, cachedTarget) };
}

// The intro ends at 2150 ms and the first segment starts at 2230, so 1000 falls into the intro and
// 2300 into the walk. An answer during the walk doesn't extend it, and one behind the current node
// is ignored.
it.each([
  ['during the intro', 1000, 4, 4],
  ['during the walk', 2300, 4, 2],
  ['at rest', 9000, 4, 4],
  ['at rest, but behind', 9000, 1, 2],
])('takes an answer that comes %s', async (_, afterMs, answer, restsAt) => {
  const { store, journey } = open(2);
  await vi.advanceTimersByTimeAsync(afterMs);
  journey.setTarget(answer);
  await vi.runAllTimersAsync();
  expect(store.getState()).toMatchObject({ current: restsAt, walking: false });
});

it('plays a replay only once for repeated requests, and claims the reward at its end', async () => {
  const { store, walked, journey } = open(8);
  await vi.runAllTimersAsync();
  // Emptied in place, because the stage pushes to this same array.
  walked.length = 0;
  void journey.replayJourney();
  void journey.replayJourney();
  await vi.runAllTimersAsync();
  expect(walked).toEqual([0, 1, 2, 3, 4, 5, 6, 7]);
  expect(store.getState()).toEqual({ current: 8, walking: false, ready: true, claimed: true });
});

it('leaves no timer behind', async () => {
  const { walked, journey } = open(8);
  // At 2300 ms segment 0 is done and the pause after it still runs until 2380, so there is a timer
  // to clear.
  await vi.advanceTimersByTimeAsync(2300);
  journey.stop();
  expect([vi.getTimerCount(), walked]).toEqual([0, [0]]);
});
