/*
 * Exercises `debouncedSave` on a fake clock, with real window events for going online and leaving
 * the page. `setup` builds a saver with a delay of 100 ms around a save that records each value
 * and its start time. The tests then schedule, flush or cancel values, move the clock and compare
 * what was sent and when.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { debouncedSave, type SaveOptions } from './debouncedSave';
import { afterSaves } from './recordSaves';
import { wait } from './timeLimit';

// Starting at 0 makes each recorded time the number of milliseconds since the test began.
beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

/** Each save takes 500 ms; `failing` texts fail until they are removed. */
function setup(options: SaveOptions<string> = {}, failing = new Set<string>()) {
  const sent: [string, number][] = [];
  // `failing` is read when the save ends, so a text removed in the meantime succeeds.
  async function save(value: string) {
    sent.push([value, Date.now()]);
    await wait(500);
    if (failing.has(value)) throw new Error(value);
  }
  // The empty `onError` keeps expected failures out of the console; a test's own options override
  // it.
  const saver = debouncedSave(save, 100, { onError: () => {}, ...options });
  return { saver, sent, failing };
}

test('the last value of a burst is saved, after the save before it, even a failed one', async () => {
  const onError = vi.fn();
  const { saver, sent } = setup({ onError }, new Set('b'));
  saver.schedule('a');
  await vi.advanceTimersByTimeAsync(50);
  saver.schedule('b');
  await vi.advanceTimersByTimeAsync(200);
  saver.schedule('c');
  // b runs from 150 to 650, so this flush at 250 must wait for it before c can start. c ends at
  // 1150.
  const flushedAt = saver.flush().then(() => Date.now());
  await vi.runAllTimersAsync();
  expect(sent).toEqual([
    ['b', 150],
    ['c', 650],
  ]);
  expect(await flushedAt).toBe(1150);
  expect(onError).toHaveBeenCalledOnce();
});

test('a flush saves at once, and a cancelled value is never saved, even if its save fails just then', async () => {
  const { saver, sent } = setup({}, new Set('a'));
  saver.schedule('a');
  void saver.flush();
  saver.schedule('b');
  // This also forgets the value being sent, so when a fails at 500 nothing is left to repeat.
  saver.cancel();
  await vi.runAllTimersAsync();
  expect(sent.map(([value]) => value)).toEqual(['a']);
});

test('a failed save is repeated after growing pauses, when online again and when the app is left', async () => {
  const { saver, sent, failing } = setup({}, new Set('a'));
  saver.schedule('a');
  await vi.advanceTimersByTimeAsync(10_000);
  // Each attempt fails after 500 ms, and the pauses are 2000 and 4000 ms: 100 + 500 + 2000 = 2600,
  // then 2600 + 500 + 4000 = 7100. The next would come at 15600.
  expect(sent.map(([, at]) => at)).toEqual([100, 2600, 7100]);
  expect(saver.state()).toMatchObject({ status: 'waiting', error: { message: 'a' } });
  window.dispatchEvent(new Event('online'));
  await vi.advanceTimersByTimeAsync(500);
  failing.clear();
  window.dispatchEvent(new Event('pagehide'));
  await vi.advanceTimersByTimeAsync(500);
  expect(sent.slice(3).map(([, at]) => at)).toEqual([10_000, 10_500]);
  expect(saver.state()).toEqual({ status: 'saved', error: undefined });
  // With nothing left to save the saver no longer listens to the page, so this event sends
  // nothing.
  window.dispatchEvent(new Event('online'));
  expect(vi.getTimerCount()).toBe(0);
  expect(sent).toHaveLength(5);
});

test("a change is merged with the failed one by the caller's function", async () => {
  const { saver, sent } = setup({ merge: (waiting, newer) => waiting + newer }, new Set('a'));
  saver.schedule('a');
  await vi.advanceTimersByTimeAsync(300);
  // a is still running, so b waits. When a fails at 600 the two are merged, before the queued
  // flush sends "ab".
  saver.schedule('b');
  await vi.advanceTimersByTimeAsync(1000);
  expect(sent.map(([value]) => value)).toEqual(['a', 'ab']);
});

test('a refused save is reported and not repeated; the next change is sent alone', async () => {
  const { saver, sent } = setup({ isFinal: () => true, merge: (a, b) => a + b }, new Set('a'));
  saver.schedule('a');
  // Long enough for several retries, had the error not been final.
  await vi.advanceTimersByTimeAsync(100_000);
  expect([sent.length, saver.state().status]).toEqual([1, 'refused']);
  saver.schedule('b');
  await vi.runAllTimersAsync();
  expect([sent.at(-1)?.[0], saver.state().status]).toEqual(['b', 'saved']);
});

test('reads wait for the saves of their record, up to a time limit', async () => {
  const { saver, sent } = setup({ record: 'song' });
  const readAt = (record: string) => afterSaves(record, 300).then(() => Date.now());
  saver.schedule('a');
  const reads = [readAt('song'), readAt('other')];
  await vi.advanceTimersByTimeAsync(600);
  reads.push(readAt('song'));
  await vi.runAllTimersAsync();
  // The first read gives up at its limit of 300, as the save ends at 500. The other record has no
  // saves, and by 600 nothing is left to wait for.
  expect(await Promise.all(reads)).toEqual([300, 0, 600]);
  // Sent at 0 and not at 100, because the read flushes the waiting value.
  expect(sent).toEqual([['a', 0]]);
});

test('nothing is sent after a sign-out', async () => {
  const user = new AbortController();
  const { saver, sent } = setup({ signal: user.signal }, new Set('a'));
  saver.schedule('a');
  await vi.advanceTimersByTimeAsync(700);
  // Drops the retry that was due at 2600. The b that follows is ignored, since the signal is
  // already aborted.
  user.abort();
  saver.schedule('b');
  await vi.runAllTimersAsync();
  expect(sent).toHaveLength(1);
});
