/*
 * Tests the chart modules together: reading and writing numbers, curves and their scales, repair
 * of stored records, views, and the store's edits. Charts are built as raw records and mostly pass
 * through `normalizeChartColors`, which fills in what the helpers leave out, such as range and
 * colour.
 */
import { expect, it } from 'vitest';
import { getChartRange, normalizeChartColors } from './chart';
import { createChartStore } from './chartStore';
import { fmtX, parseDecimal, parseXInput } from './notation';
import { pointTextsAt, ticksBetween } from './plot';
import { scaleView, zoomView } from './view';
import { computeYRange, waveOf } from './wave';

const read = (...records: unknown[]) => normalizeChartColors(records).charts;
const plain = (id: string, ...points: [number, number][]) => ({
  id,
  name: id,
  points: points.map(([x, y]) => ({ x, y })),
});
const merged = (id: string, ...sourceIds: string[]) => ({ id, type: 'merged', sourceIds });

// Months count forward from the year, also below zero: "-3.5" is -3 + 5/12, which `fmtX` floors
// back to -3. Month 12 completes the year, and 0 and 60 are clamped to 1 and 12.
it.each([
  ['8.5', '8.5'],
  ['15.12', '16'],
  ['25.0', '25.1'],
  ['25.10', '25.10'],
  ['25.60', '26'],
  [' 25. ', '25'],
  ['25abc', '25'],
  ['-3.5', '-3.5'],
  ['-0.6', '0.6'],
  ['３０。６', '30.6'],
  ['−８．１０', '-8.10'],
  ['30,6', '30.6'],
  ['30，6', '30.6'],
])('reads the time %j as %s', (text, written) => expect(fmtX(parseXInput(text)!)).toBe(written));

// The 400 nines overflow to Infinity, which isn't accepted as a time.
it.each(['', '.5', '25.x', 'abc', '9'.repeat(400)])('refuses the time %#', (text) =>
  expect(parseXInput(text)).toBeNull(),
);

it.each([
  ['－１２。5', -12.5],
  ['1,000', null],
  ['1，5', null],
])('reads the value %j as %s', (text, value) => expect(parseDecimal(text)).toBe(value));

// At 10 the first of the two points counts, giving 4. Just after it the curve starts from 8, so it
// is back at 4 halfway to 20.
it('eases between points, is flat beyond them and steps where two share a time', () => {
  const charts = read(plain('a', [20, 0], [0, 0], [10, 4], [10, 8]));
  const values = [-5, 2.5, 5, 10, 15, 99].map(waveOf(charts[0]!, charts));
  expect(values.map((value) => value.toFixed(2))).toEqual(['0.00', '0.59', '2.00', '4.00', '4.00', '0.00']);
});

it('sums sources, leaving out missing ones and circles', () => {
  const charts = read(
    merged('m', 'a', 'gone', 'n'),
    merged('n', 'm', 'b'),
    plain('a', [0, 1]),
    plain('b', [0, 2]),
  );
  expect(waveOf(charts[0]!, charts)(5)).toBe(3);

  // Thirty charts that all refer to each other, with no plain one among them: the search must give
  // up, and the empty sum of 0 is padded by 1 each way.
  const ids = Array.from({ length: 30 }, (_, index) => `m${index}`);
  const tangle = read(...ids.map((id) => merged(id, ...ids)));
  expect(computeYRange(tangle[0]!, tangle)).toEqual({ min: -1, max: 1 });
});

it('repairs stored records', () => {
  const broken = {
    id: 'a',
    points: [{ x: 1, y: null }, 7, { x: 1, y: 2 }],
    rangeStart: 5,
    rangeEnd: 5,
    colorIdx: -10.5,
  };
  // `null` is dropped, the empty range from 5 gets 80 years, and the second "a" needs a new id.
  const charts = read(null, broken, { id: 'a' });
  expect(charts).toMatchObject([
    { points: [{ x: 1, y: 2 }], rangeEnd: 85, colorIdx: 2 },
    { points: [], type: 'normal', rangeStart: 0, rangeEnd: 100, colorIdx: 3 },
  ]);
  expect(charts[1]!.id).not.toBe('a');
});

it('ends its ticks for any range', () => {
  expect(ticksBetween(-1, 1, 4)).toEqual([-1, -0.5, 0, 0.5, 1]);
  expect(ticksBetween(1e300, 1e300, 4)).toEqual([]);
  expect(ticksBetween(-Infinity, Infinity, 4)).toEqual([]);
});

it('keeps views within the range and above half a year', () => {
  const chart = read(plain('a'))[0]!;
  // The span grows from 10 to 18. Centred on 95 it would end at 104, so it is moved back to end at
  // 100.
  expect(zoomView(chart, { start: 90, end: 100 }, -1)).toEqual({ start: 82, end: 100 });
  expect(scaleView(chart, { start: 40, end: 60 }, 1000)).toEqual({ start: 49.75, end: 50.25 });
  expect(scaleView(chart, { start: 40, end: 60 }, 0.01)).toEqual({ start: 0, end: 100 });
});

it('maps a position in the plot to a point, and none in the margin', () => {
  const charts = read(plain('a', [0, 0], [10, 100]));
  const subject = { chart: charts[0]!, charts, view: getChartRange(charts[0]) };
  // A canvas of 342 px has a plot 300 px wide that starts at 24, so 174 is its middle. Its top
  // edge is the highest value, 100 plus 15% padding.
  expect(pointTextsAt(subject, 342, 174, 4)).toEqual({ x: '50', y: '115' });
  expect(pointTextsAt(subject, 342, 20, 50)).toBeNull();
});

it('reorders, merges in the order picked, and undoes the last ten edits', () => {
  const store = createChartStore();
  const names = () => store.getState().charts.map(({ name }) => name);
  store.load(['A', 'B', 'C', 'D'].map((id) => plain(id)));
  store.reorder('A', 'C');
  store.reorder('D', 'C');
  store.merge(['C', 'A']);
  expect(names()).toEqual(['B', 'D', 'C', 'A', 'C + A']);
  for (let count = 0; count < 8; count++) store.create({ name: ' ', start: '90,0', end: '' }, (n) => `#${n}`);
  expect(store.getState().charts[5]).toMatchObject({
    name: '#6',
    rangeStart: 90,
    rangeEnd: 170,
    colorIdx: 5,
  });
  // There were eleven edits, but only ten can be undone, so the first reordering stays.
  for (let count = 0; count < 11; count++) store.undo();
  expect(names()).toEqual(['B', 'C', 'A', 'D']);
});
