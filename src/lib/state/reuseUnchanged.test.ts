import { expect, test } from 'vitest';
import { reuseUnchanged } from './reuseUnchanged';

const [a, b] = [
  { id: 'a', tags: ['x'] },
  { id: 'b', tags: ['y'] },
];

test.each([
  { name: 'a list with another item', previous: [a, b], next: [a, { id: 'c', tags: ['y'] }] },
  { name: 'a longer list', previous: [a], next: [a, b] },
  { name: 'a shorter list', previous: [a, b], next: [a] },
  { name: 'a record with another field', previous: { a, n: 1 }, next: { a, n: 2 } },
  { name: 'a record without a field', previous: { a, b }, next: { a } },
  { name: 'an empty field in place of a missing one', previous: { a }, next: { a, b: undefined } },
  {
    name: 'a missing field in place of an empty one',
    previous: { a, b: undefined },
    next: { a, c: undefined },
  },
])('$name is new, and shares the rest', ({ previous, next }) => {
  const copy = structuredClone(next);
  const shared = reuseUnchanged(previous, copy);
  expect(shared).toStrictEqual(next);
  expect(shared).not.toBe(previous);
  expect(Object.values(shared)[0]).toBe(a);
  // What shares all that it can keeps its identity, too.
  expect(reuseUnchanged(previous, shared)).toBe(shared);
  expect(reuseUnchanged(shared, structuredClone(next))).toBe(shared);
});
