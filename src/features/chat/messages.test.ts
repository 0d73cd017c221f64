/*
 * Checks the pure functions that merge echoes, stored messages and history into one list. The
 * helpers build messages with times in milliseconds, and most expectations compare ids, where the
 * prefix `optimistic-` marks an echo.
 */
import { expect, it } from 'vitest';
import { HOUR_MS, latestTime, needsTimeDivider, pendingMessage, withHistory, withStored } from './messages';

const echo = (body: string, atMs = 0, id = body) => pendingMessage(id, 'thread', 'me', body, new Date(atMs));
const stored = (id: string, sender_id: string, body: string, atMs = 0) => ({
  ...echo(body, atMs),
  id,
  sender_id,
});
const ids = (messages: { id: string }[]) => messages.map(({ id }) => id);

// Each case gives the arriving message, the ids after it, and the ids once the stored copy of
// `mine` has come as well. In the last case the equal text doesn't matter: echoes are matched by
// id, so `mine` stays.
it.each([
  ['the live copy of an echo', stored('mine', 'me', 'hi', 20), ['a', 'mine', 'b'], ['a', 'mine', 'b']],
  [
    'a message that is listed',
    stored('a', 'you', 'hello', 10),
    ['a', 'b', 'optimistic-mine'],
    ['a', 'mine', 'b'],
  ],
  [
    'the same word from another device',
    stored('c', 'me', 'hi', 40),
    ['a', 'b', 'c', 'optimistic-mine'],
    ['a', 'mine', 'b', 'c'],
  ],
])("an arrival: %s, in the order of the server's times", (_, arrived, shown, answered) => {
  const before = [stored('a', 'you', 'hello', 10), stored('b', 'you', '?', 30), echo('hi', 0, 'mine')];
  const list = withStored(before, arrived);
  expect(ids(list)).toEqual(shown);
  // The answer may arrive before the live copy, after it, or never.
  expect(ids(withStored(list, stored('mine', 'me', 'hi', 20)))).toEqual(answered);
});

it('keeps what arrived or was sent while the history loaded', () => {
  const history = [stored('a', 'you', '1', 10), stored('b', 'you', '2', 20)];
  // `b` isn't later than the history's end at 20 and its echo has a stored copy, so both go. The
  // other echo stays despite its time of 5.
  const meanwhile = [history[1]!, echo('2', 5, 'b'), stored('c', 'you', '3', 30), echo('4', 5)];
  expect(ids(withHistory(meanwhile, history))).toEqual(['a', 'b', 'c', 'optimistic-4']);
});

it("takes the read cursor only from the server's times", () => {
  const newest = stored('a', 'you', '1', 20);
  // The newest stored message is first in the list, and the echo at 99 would win if it counted.
  expect(latestTime([newest, stored('b', 'you', '2', 10), echo('3', 99)])).toBe(newest.created_at);
  expect(latestTime([])).toBeUndefined();
});

it.each([
  [HOUR_MS, true],
  [HOUR_MS + 1, false],
])('divides messages exactly an hour apart at a pause of %i ms: %s', (minPauseMs, isDivided) => {
  // The pause is exactly 3,600,000 ms, which reaches the first limit and misses the second by one.
  const list = [echo('1'), echo('2', HOUR_MS)];
  expect(needsTimeDivider(list, 0, minPauseMs)).toBe(true);
  expect(needsTimeDivider(list, 1, minPauseMs)).toBe(isDivided);
});
