/*
 * Exercises how paid requests keep or change their id across lost answers, refusals, account
 * changes, withdrawals and a sleeping device. A scripted `send` stands in for the service, and the
 * ids it receives show whether a repeat would count as the same order. Each test signs in a new
 * account, because open ids are stored per account and would otherwise carry over.
 */
import { signInAsNewAccount } from '@testing/world';
import { beforeEach, expect, test, vi } from 'vitest';
import { NotSentError } from '@/services/api/failures';
import { lineWaits } from '@/services/api/lineWaits';
import { ApiError } from '@/services/api/replies';
import { openRequestId, paidRequest } from './paidRequest';

const lost = () => Promise.reject(new TypeError('Failed to fetch'));
const refused = () => Promise.reject(new ApiError('no', 402, { detail: 'no' }));

/** Simulates a press of the button. Returns the ids that have reached the service. */
async function press(content: unknown, ...answers: (() => Promise<string>)[]): Promise<string[]> {
  // Answers are used up in order; once they run out, every further attempt succeeds.
  const send = vi.fn<(id: string) => Promise<string>>(() => (answers.shift() ?? (async () => 'done'))());
  const cancel = new AbortController();
  // Read before anything is sent, while the list is still whole. A script that ends in a lost
  // answer means the user gives up there.
  const isGivenUp = answers.at(-1) === lost;
  const outcome = paidRequest({
    content,
    signal: cancel.signal,
    send(id) {
      // Aborting just before the last attempt still lets it go out, so its id is recorded, but
      // prevents another repeat.
      if (isGivenUp && answers.length === 1) cancel.abort();
      return send(id);
    },
  });
  // Failures are expected here; only the ids matter.
  await outcome.catch(() => {});
  return send.mock.calls.map(([id]) => id);
}

beforeEach(() => signInAsNewAccount());

test('a request keeps its id until it is answered', async () => {
  const [first, again] = await press({ song: 'a' }, lost);
  expect(again).toBeUndefined();
  // The next press, whose first answer is lost.
  expect(await press({ song: 'a' }, lost, async () => 'done')).toEqual([first, first]);
  expect(await press({ song: 'a' })).not.toContain(first);
});

// Four distinct ids result: `a` lost, `b` refused, `b` again after the refusal dropped its id, and
// `a` under the new account, which can't see the first one's open requests.
test('a changed request, one after a refusal and one of another account get new ids', async () => {
  const ids = [
    ...(await press({ song: 'a' }, lost)),
    ...(await press({ song: 'b' }, refused)),
    ...(await press({ song: 'b' }, lost)),
  ];
  await signInAsNewAccount();
  ids.push(...(await press({ song: 'a' })));
  expect(new Set(ids).size).toBe(4);
});

test('a run that is stored with its id is the same one until it is answered', async () => {
  const content = { song: 'a' };
  const requestId = await openRequestId(content);
  expect(await openRequestId(content)).toBe(requestId);
  // The id is passed in, so no lookup takes place; the answer then removes the stored entry that
  // carries it.
  await paidRequest({ content, requestId, send: async () => 'done' });
  expect(await openRequestId(content)).not.toBe(requestId);
});

test('while a request waits for the connection, the app knows whether it may have arrived', async () => {
  const waits = () => [...lineWaits.getState().values()];
  // The third failure was itself never sent, but the second attempt may have arrived, so the state
  // must stay `unanswered`.
  const failures = [new NotSentError(), new TypeError('Failed to fetch'), new NotSentError()];
  const outcome = paidRequest({
    content: { song: 'a' },
    async send() {
      const failure = failures.shift();
      if (failure) throw failure;
      return 'done';
    },
  });
  for (const wait of ['notSent', 'unanswered', 'unanswered']) {
    await expect.poll(waits).toEqual([wait]);
    // Coming online ends the pause between attempts early, which spares the test the growing
    // waits.
    window.dispatchEvent(new Event('online'));
  }
  expect(await outcome).toBe('done');
  expect(waits()).toEqual([]);
});

// Before anything may have arrived, withdrawal ends the wait with its own reason. After a lost
// answer the request is repeated until its outcome is known.
test.each([
  { failure: new NotSentError(), ending: 'withdrawn' },
  { failure: new TypeError('Failed to fetch'), ending: 'done' },
])('a withdrawn request ends as $ending after $failure', async ({ failure, ending }) => {
  const withdrawal = new AbortController();
  const send = vi.fn<() => Promise<string>>().mockRejectedValueOnce(failure).mockResolvedValue('done');
  const outcome = paidRequest({ content: { song: 'a' }, withdrawal: withdrawal.signal, send }).catch(String);
  await expect.poll(() => lineWaits.getState().size).toBe(1);
  withdrawal.abort('withdrawn');
  // The notice goes in the abort listener itself, so it can be checked without waiting.
  expect(lineWaits.getState().size).toBe(0);
  expect(await outcome).toBe(ending);
});

test('a phone that sleeps through the time limit asks again, unless the service has forgotten the request', async () => {
  vi.useFakeTimers();
  try {
    for (const [hoursAsleep, ending] of [
      [1, 'done'],
      [25, 'TimeoutError'],
    ] as const) {
      // The first call never settles, like a connection that froze during sleep, so only the time
      // limit can end it.
      const send = vi
        .fn<(id: string) => Promise<string>>()
        .mockReturnValueOnce(new Promise(() => {}))
        .mockResolvedValue('done');
      const outcome = paidRequest({ content: { hoursAsleep }, send }).catch((error) => error.name);
      await vi.waitFor(() => expect(send).toHaveBeenCalled());
      // Moves the clock without firing timers, as sleep does. The default limit of 240,000 ms then
      // runs out: after 1 hour the id is still known and is sent again, but 25 hours exceed its
      // 24-hour lifetime and the timeout is passed on.
      vi.setSystemTime(Date.now() + hoursAsleep * 3_600_000);
      await vi.advanceTimersByTimeAsync(240_000);
      expect(await outcome).toBe(ending);
      expect(new Set(send.mock.calls.map(([id]) => id)).size).toBe(1);
    }
  } finally {
    vi.useRealTimers();
  }
});
