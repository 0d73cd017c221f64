import { expect, it } from 'vitest';
import { graphCurves, graphPoints } from './chainGraph';

const chain = (...completed: boolean[]) =>
  graphPoints(completed.map((done, index) => ({ key: `n${index}`, title: '', completed: done })));

it.each([
  [0, 50, 50],
  [3, 15, 85],
  [4, 12, 88],
  [5, 9, 91],
])('spreads %i nodes from %i to %i percent', (count, first, last) => {
  const points = chain(...Array(count).fill(false));
  expect([points[0]?.xPercent, points.at(-1)?.xPercent]).toEqual([first, last]);
});

it('lights the way up to the first open node', () => {
  const points = chain(true, false, false);
  expect(points.map(({ state }) => state)).toEqual(['start', 'done', 'current', 'ahead']);
  expect(graphCurves(points).map(({ state }) => state)).toEqual(['complete', 'active', undefined]);
});
