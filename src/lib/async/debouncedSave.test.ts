/*
 * Follows two savers on a fake clock: one whose saves take 500 ms, and one whose save returns no
 * promise.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { debouncedSave } from './debouncedSave';
import { wait } from './timeLimit';

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

test('the last value of a burst is saved, after the save before it, even a failed one', async () => {
  const started: [string, number][] = [];
  const onError = vi.fn();
  const save = async (value: string) => {
    started.push([value, Date.now()]);
    await wait(500);
    if (value === 'b') throw new Error('refused');
  };
  const saver = debouncedSave(save, 100, onError);
  saver.schedule('a');
  await vi.advanceTimersByTimeAsync(50);
  // Replaces a and restarts the delay, so the save starts at 50 + 100 = 150 and a is never sent.
  saver.schedule('b');
  await vi.advanceTimersByTimeAsync(200);
  saver.schedule('c');
  const flushedAt = saver.flush().then(() => Date.now());
  await vi.runAllTimersAsync();
  expect(started).toEqual([
    ['b', 150],
    ['c', 650],
  ]);
  expect(await flushedAt).toBe(1150);
  expect(onError).toHaveBeenCalledOnce();
});

test('a flush saves at once, and a cancelled value never', () => {
  const saved: string[] = [];
  // `push` returns a number, so the save is over before `flush` returns.
  const saver = debouncedSave((value: string) => saved.push(value), 100);
  saver.schedule('a');
  void saver.flush();
  saver.schedule('b');
  saver.cancel();
  // Would fire the timer of b if `cancel` had left it running.
  vi.runAllTimers();
  expect(saved).toEqual(['a']);
});
