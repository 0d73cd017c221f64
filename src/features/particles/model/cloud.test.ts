/*
 * Checks with small grids of text how sampled images become points, and how a crop box is widened.
 * The helpers turn the rows into a `SampledImage`, so positions and edge values can be worked out
 * by hand.
 */
import { expect, test } from 'vitest';
import { cloudFromSamples, gridFor, type SampledImage } from './cloud';
import { widenedCropBox } from './crop';

/** Pixels from rows of text: "#" is white, "." is black. */
const rgba = (rows: string[]) =>
  Uint8ClampedArray.from([...rows.join('')].flatMap((cell) => Array(4).fill(cell === '#' ? 255 : 0)));

const sampled = (rows: string[], mask?: string[]): SampledImage => ({
  columns: rows[0]!.length,
  rows: rows.length,
  aspect: rows[0]!.length / rows.length,
  pixels: rgba(rows),
  isCropped: Boolean(mask),
  maskPixels: mask && rgba(mask),
});

/**
 * The attributes alternate between luminance and edge value, so the odd indices are the edge
 * values.
 */
const edgeValues = (image: SampledImage) =>
  [...cloudFromSamples(image, 5, true).dataAttrs].filter((_, index) => index % 2 === 1);

const FULL = Array<string>(5).fill('#####');
/**
 * 10 of the 25 cells are dark. That is 40%, above the 20% from which they count as background.
 */
const CUT = Array<string>(5).fill('..###');

// The last case would round to 1 × 0 cells. At least two are needed per axis, because positions
// are divided by the count minus one.
test.each([
  [1600 / 900, 400, { columns: 400, rows: 225 }],
  [900 / 1600, 400, { columns: 225, rows: 400 }],
  [3, 1, { columns: 2, rows: 2 }],
])('aspect %f at density %i gives the grid %o', (aspect, density, grid) => {
  expect(gridFor(aspect, density)).toEqual(grid);
});

test('aligned points span seven units on the long side, with the top row up', () => {
  const { positions } = cloudFromSamples(sampled(['#..#', '#..#']), 4, true);
  expect([...positions]).toEqual([-3.5, 1.75, 0, 3.5, 1.75, 0, -3.5, -1.75, 0, 3.5, -1.75, 0]);
});

test('the edge value falls from the border to the deepest cell', () => {
  // Points 10 to 14 are the middle row. Their distances 0, 1, 2, 1, 0 are divided by the deepest,
  // 2, and subtracted from 1.
  expect(edgeValues(sampled(FULL)).slice(10, 15)).toEqual([1, 0.5, 0, 0.5, 1]);
});

test.each([
  ['a dark background moves the edge', sampled(CUT), [0, 0, 1]],
  ['so does a mask', sampled(FULL, CUT), [0, 0, 1]],
  ['dark cells inside a mask do not', sampled(CUT, FULL), [0, 0.5, 1]],
])('%s', (_, image, middleRow) => {
  expect(edgeValues(image)).toHaveLength(15);
  expect(edgeValues(image).slice(6, 9)).toEqual(middleRow);
});

test('a fifth of dark cells disappear, but are no background yet', () => {
  // 5 of 25 cells are exactly the limit, which must be exceeded. The distances therefore ignore
  // the gap.
  expect(edgeValues(sampled(Array(5).fill('#.###'))).slice(8, 12)).toEqual([1, 0, 0.5, 1]);
});

test.each([
  [599, 0.5],
  [600, 0],
])('at density %i odd rows are staggered by %f cells', (density, cells) => {
  // Averaging this many columns nearly cancels the jitter, which leaves the stagger of -0.25 and
  // +0.25 cells.
  const columns = 2000;
  const { positions } = cloudFromSamples(sampled(Array(2).fill('#'.repeat(columns))), density, false);
  const meanX = (row: number) =>
    positions
      .subarray(row * columns * 3, (row + 1) * columns * 3)
      .reduce((sum, x, i) => (i % 3 ? sum : sum + x), 0) / columns;
  expect((meanX(1) - meanX(0)) / (7 / (columns - 1))).toBeCloseTo(cells, 1);
});

// The points span 100 to 300 and 100 to 200, and the box adds 10 on each side. In the smaller
// image it ends at 250 and 205.
test.each([
  [1000, 800, { x: 90, y: 90, w: 220, h: 120 }],
  [250, 205, { x: 90, y: 90, w: 160, h: 115 }],
])('a crop box is widened, but stays inside %i × %i', (width, height, box) => {
  const points = [
    { x: 100, y: 100 },
    { x: 300, y: 150 },
    { x: 200, y: 200 },
  ];
  expect(widenedCropBox(width, height, points)).toEqual(box);
});
