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

const echo = (body: string, atMs = 0) => pendingMessage('thread', 'me', body, new Date(atMs));
const stored = (id: string, sender_id: string, body: string, atMs = 0) => ({
  ...echo(body, atMs),
  id,
  sender_id,
});
const ids = (messages: { id: string }[]) => messages.map(({ id }) => id);

it.each([
  ['the live copy of an echo, stored without its blanks', stored('b', 'me', 'hi'), false],
  ['a message that is listed', stored('a', 'you', 'hello'), false],
  ['the same word from somebody else', stored('b', 'you', 'hi'), true],
  ['an own message from another device', stored('b', 'me', 'other'), true],
])('an arrival: %s', (_, arrived, isAppended) => {
  const list = [stored('a', 'you', 'hello'), echo('  hi')];
  expect(withArrived(list, arrived)).toEqual(isAppended ? [...list, arrived] : list);
});

it("puts a send's answer in its echo's place, once", () => {
  const pending = echo('hi');
  const answer = stored('mine', 'me', 'hi');
  expect(ids(withStored([pending, stored('a', 'you', 'yo'), answer], pending.id, answer))).toEqual([
    'mine',
    'a',
  ]);
});

it('keeps what arrived or was sent while the history loaded', () => {
  const history = [stored('a', 'you', '1', 10), stored('b', 'you', '2', 20)];
  const meanwhile = [history[1]!, stored('c', 'you', '3', 30), echo('4', 5)];
  expect(ids(withHistory(meanwhile, history))).toEqual(['a', 'b', 'c', 'optimistic-5']);
});

it("takes the read cursor from the server's times alone", () => {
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
