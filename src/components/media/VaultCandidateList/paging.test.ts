/*
 * Checks that paging keeps its place when a list grows, and that cards are spread evenly by their
 * estimated heights. The change cases compare identities only, so `items` can build fresh objects
 * for the old and the new list.
 */
import { expect, test } from 'vitest';
import type { VaultCandidate } from './candidate';
import { identityOf, shownAfterChange, shownItems, twoColumns } from './paging';

const items = (count: number, change: Partial<VaultCandidate> = {}): VaultCandidate[] =>
  Array.from({ length: count }, (_, i) => ({ id: String(i), type: 'mv', title: `MV ${i}`, ...change }));

test.each([
  ['a list that grows at its end keeps its place', 48, items(60), items(84), 48],
  ['another order starts afresh', 48, items(60), items(60).reverse(), 24],
  ['a first short page grows to a whole one', 10, items(10), items(40), 24],
  ['a shorter list starts afresh', 48, items(60), items(12), 12],
])('%s', (_name, shown, before, now, expected) => {
  expect(shownAfterChange(shown, identityOf(before), identityOf(now))).toBe(expected);
});

test('a chosen item is never hidden by the paging', () => {
  const list = items(60);
  list[40]!.selected = true;
  expect(shownItems(list, 24).map(({ id }) => id)).toEqual([...Array(24).keys(), 40].map(String));
});

// The estimates are about 100, 222, 144 and 177. Item 2 joins the left column at 100 and brings it
// to 244, so item 3 goes right, at 222. A width of 0 can't be divided by, so "0:9" counts as 133 +
// 44.
test('each card goes to the shorter column', () => {
  const list = ['16:9', '9:16', '1:1', '0:9'].map((aspectRatio, i) => ({
    ...items(1)[0]!,
    id: `${i}`,
    aspectRatio,
  }));
  expect(twoColumns(list).map((column) => column.map(({ id }) => id))).toEqual([
    ['0', '2'],
    ['1', '3'],
  ]);
});
