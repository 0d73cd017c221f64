/*
 * Checks when the poller calls its task, on a fake clock that begins at 0, so recorded starts read
 * as elapsed milliseconds. The tests start it through `poll`, then move the clock and dispatch
 * page events by hand.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { type PollOptions, type PollTask, startPoller } from './poller';
import { wait } from './timeLimit';

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function poll(task: PollTask, options: PollOptions) {
  const starts: number[] = [];
  const poller = startPoller((run) => {
    starts.push(Date.now());
    return task(run);
  }, options);
  onTestFinished(poller.stop);
  return { ...poller, starts };
}

test('the pause counts from the end of a run, and waking never overlaps one', async () => {
  const { starts, runIn } = poll(() => wait(300), { intervalMs: 100, firstDelayMs: 0, wakeOn: ['online'] });
  await vi.advanceTimersByTimeAsync(500);
  // The second run lasts from 400 to 700, so this event is dropped, not queued.
  window.dispatchEvent(new Event('online'));
  await vi.advanceTimersByTimeAsync(250);
  // At 750 the next run is due at 800, so this event starts it early. `runIn(10)` counts from that
  // run's end at 1050.
  window.dispatchEvent(new Event('online'));
  runIn(10);
  await vi.advanceTimersByTimeAsync(400);
  expect(starts).toEqual([0, 400, 750, 1060]);
});

test('polling continues after a failure; stopping aborts the run and removes all listeners and timers', async () => {
  const onError = vi.fn();
  const signals: AbortSignal[] = [];
  const failLater: PollTask = async ({ signal }) => {
    signals.push(signal);
    await wait(50);
    throw new Error('down');
  };
  const { starts, stop } = poll(failLater, { intervalMs: 100, wakeOn: ['online'], onError });
  await vi.advanceTimersByTimeAsync(260);
  // The second run, begun at 250, still rejects at 300, but errors after the abort aren't
  // reported.
  stop();
  await vi.advanceTimersByTimeAsync(1000);
  window.dispatchEvent(new Event('online'));
  expect(starts).toEqual([100, 250]);
  expect(signals[1]?.aborted).toBe(true);
  expect(onError).toHaveBeenCalledOnce();
});

test('a hidden page skips its runs and catches up when it is shown', async () => {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  const { starts } = poll(() => {}, { intervalMs: 100, visibleOnly: true, wakeOn: ['visible'] });
  await vi.advanceTimersByTimeAsync(250);
  hidden.mockReturnValue(false);
  document.dispatchEvent(new Event('visibilitychange'));
  // The turns at 100 and 200 passed without calling the task, so they left no start.
  expect(starts).toEqual([250]);
});
