import { expect, it } from 'vitest';
import {
  HOUR_MS,
  latestTime,
  needsTimeDivider,
  pendingMessage,
  withArrived,
  withHistory,
  withStored,
} from './messages';

const echo = (body: string, atMs = 0, id = body) => pendingMessage(id, 'thread', 'me', body, new Date(atMs));
const stored = (id: string, sender_id: string, body: string, atMs = 0) => ({
  ...echo(body, atMs),
  id,
  sender_id,
});
const ids = (messages: { id: string }[]) => messages.map(({ id }) => id);

it.each([
  ['the live copy of an echo', stored('mine', 'me', 'hi'), ['a', 'mine']],
  ['a message that is listed', stored('a', 'you', 'hello'), ['a', 'optimistic-mine']],
  ['the same word from another device', stored('b', 'me', 'hi'), ['a', 'optimistic-mine', 'b']],
])('an arrival: %s', (_, arrived, shown) => {
  const list = withArrived([stored('a', 'you', 'hello'), echo('hi', 0, 'mine')], arrived);
  expect(ids(list)).toEqual(shown);
  // The answer may arrive before the live copy, after it, or never.
  expect(ids(withStored(list, stored('mine', 'me', 'hi')))).toEqual(
    shown.map((id) => id.replace('optimistic-', '')),
  );
});

it('keeps what arrived or was sent while the history loaded', () => {
  const history = [stored('a', 'you', '1', 10), stored('b', 'you', '2', 20)];
  const meanwhile = [history[1]!, echo('2', 5, 'b'), stored('c', 'you', '3', 30), echo('4', 5)];
  expect(ids(withHistory(meanwhile, history))).toEqual(['a', 'b', 'c', 'optimistic-4']);
});

it("takes the read cursor only from the server's times", () => {
  const newest = stored('a', 'you', '1', 20);
  expect(latestTime([newest, stored('b', 'you', '2', 10), echo('3', 99)])).toBe(newest.created_at);
  expect(latestTime([])).toBeUndefined();
});

it.each([
  [HOUR_MS, true],
  [HOUR_MS + 1, false],
])('divides messages exactly an hour apart at a pause of %i ms: %s', (minPauseMs, isDivided) => {
  const list = [echo('1'), echo('2', HOUR_MS)];
  expect(needsTimeDivider(list, 0, minPauseMs)).toBe(true);
  expect(needsTimeDivider(list, 1, minPauseMs)).toBe(isDivided);
});
