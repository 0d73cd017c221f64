/*
 * Checks the model's functions at chosen times and screen sizes: the letter's cycle, the strength
 * that a hold gives and the spread of the codes.
 */
import { expect, test } from 'vitest';
import { letterAt } from './letterCycle';
import { scatterTargets, shatterStrength } from './scatter';

test('the letter is drawn by 2.49 s, stays until 4.63 s and vanishes from its start', () => {
  expect(letterAt(2450).end).toBeLessThan(1);
  for (const ms of [2520, 4600, 6500 + 2520]) expect(letterAt(ms)).toEqual({ start: 0, end: 1, opacity: 1 });
  expect(letterAt(4660).start).toBeGreaterThan(0);
  expect(letterAt(6499).opacity).toBeCloseTo(0);
});

test('a hold shatters from 280 ms on, and fully from 980 ms', () => {
  expect([279, 280, 630, 980, 5000].map(shatterStrength)).toEqual([null, 0, 0.5, 1, 1]);
});

// On a 464 px side the margins leave 400 px, so a cell is 100 px wide. Sorting the cell numbers
// undoes the shuffle, and a cell hit twice would leave a gap.
test('the codes land one in each cell, clear of the screen edges', () => {
  const cellOf = (position: number) => Math.floor((position - 32) / 100);
  const cells = scatterTargets(464, 464).map(({ x, y }) => 4 * cellOf(y) + cellOf(x));
  expect(cells.sort((a, b) => a - b)).toEqual([...Array(16).keys()]);
});
