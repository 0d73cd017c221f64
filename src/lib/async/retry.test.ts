/*
 * Runs `retry` on a fake clock with an attempt that always fails, once until the delays are used
 * up and once until a cancellation.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { retry } from './retry';

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

function retryInVain() {
  const attemptedAt: number[] = [];
  const cancellation = new AbortController();
  const onFirstFailure = vi.fn();
  const attempt = async () => {
    // `push` returns the new length, so the message carries the attempt's number.
    throw new Error(`failure ${attemptedAt.push(Date.now())}`);
  };
  const options = { delaysMs: [600, 1500], signal: cancellation.signal, onFirstFailure };
  // Catching here at once keeps the rejection handled while the clock is moved.
  return { attemptedAt, cancellation, onFirstFailure, outcome: retry(attempt, options).catch(String) };
}

test('waits each delay in turn, then gives up with the last error', async () => {
  const { attemptedAt, onFirstFailure, outcome } = retryInVain();
  await vi.runAllTimersAsync();
  // The third failure, at 600 + 1500, finds no delay left and is final.
  expect(attemptedAt).toEqual([0, 600, 2100]);
  expect(onFirstFailure).toHaveBeenCalledOnce();
  expect(await outcome).toBe('Error: failure 3');
});

test('a cancellation ends the wait and leaves no timer', async () => {
  const { cancellation, outcome } = retryInVain();
  await vi.advanceTimersByTimeAsync(100);
  cancellation.abort();
  expect(await outcome).toBe('Error: failure 1');
  expect(vi.getTimerCount()).toBe(0);
});
