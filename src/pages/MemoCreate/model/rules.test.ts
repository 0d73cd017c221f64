/*
 * Checks the page's pure rules with fixed examples: tidying of text, slider steps, pixel styles,
 * the cover's square, the tour's layout and the lasso's width. The numbers are exact, so changing
 * a constant in these models can require new expectations here.
 */
import { expect, test } from 'vitest';
import { layOutTour } from '@/components/overlays/GuidedTour/tourLayout';
import { unionRect } from '@/lib/gestures/geometry';
import { MEMO_GUIDE_STEPS } from '../guide/steps';
import { PARAM_SLIDERS, pixelStyleParams } from './controls';
import { coverSquare } from './cover';
import { lassoWidth } from './lassoWidth';
import { snapToRange } from './sliderRange';
import { tidyDiaryText } from './tidyDiaryText';

// The cases also pin what has to stay: dots in numbers, versions and addresses, the colon in a
// time, and lines without Chinese characters.
test.each([
  [' 今天下雨.  很冷!! ', '今天下雨。 很冷！'],
  ['早上\n\n\n\n晚上', '早上。\n\n晚上。'],
  ['走了\u30003.5\t里\r\nok', '走了 3.5\t里。\r\nok'],
  ['好，，。㐀', '好，㐀'],
  ['10:30出发,v1.2见https://a.cn/b?c=1.', '10:30出发，v1.2见https://a.cn/b?c=1。'],
  ['1. 买菜,做饭\nSee you, Dr. Lin.\n2.休息\n3.', '1. 买菜，做饭。\nSee you, Dr. Lin.\n2.休息。\n3.'],
])('tidies %j', (text, tidied) => expect(tidyDiaryText(text)).toBe(tidied));

// The lowest density is 60 and not its minimum of 50, which is no multiple of the step of 20.
test.each([
  ['density', -5, 60],
  ['density', 5000, 1000],
  ['pointSize', 0.123, 0.12],
  ['pixelGap', 99, 0.45],
  ['cameraDistance', 23.34, 23.3],
] as const)('snaps %s from %d to %d', (field, raw, snapped) => {
  expect(snapToRange(raw, PARAM_SLIDERS[field])).toBe(snapped);
});

test.each([
  [5.2, 5, 1],
  [8, 7, 0],
  [-1, 0, 1],
])('pixel style %d becomes %d with glow %d', (value, pixelStyle, pixelGlow) => {
  expect(pixelStyleParams(value)).toEqual({ pixelStyle, pixelGlow });
});

// In the second case the overhang is 76 * 2 = 152, which leaves 400 - 152 = 248 visible. The side
// is 65% of that, 161. Centring would put the top at 120, inside the hidden part, so it is moved
// to 152.
test.each([
  [{ width: 2160, height: 3840 }, 1080, 2, { x: 378, y: 1218, side: 1404, output: 1280 }],
  [{ width: 780, height: 400 }, 390, 2, { x: 310, y: 152, side: 161, output: 248 }],
])('cuts the cover of a %o stage from its visible part', (stage, viewportWidth, ratio, square) => {
  expect(coverSquare(stage, viewportWidth, ratio)).toEqual(square);
});

test('the guide spans all shown targets and keeps its card on the screen', () => {
  const screen = { width: 360, height: 800 };
  const [upload, params, capture] = MEMO_GUIDE_STEPS;
  // The empty rectangle must not count, or the union would begin at 0. The other two span 80 to
  // 280 across and 700 to 770 down, and the margin of 18 on each side gives the expected
  // spotlight.
  const buttons = unionRect([
    { left: 80, top: 720, width: 40, height: 40 },
    { left: 0, top: 0, width: 0, height: 0 },
    { left: 240, top: 700, width: 40, height: 70 },
  ]);
  expect(layOutTour(capture, buttons, screen)).toEqual({
    spotlight: { left: 62, top: 682, width: 236, height: 106 },
    card: { left: 27, top: 396, width: 306 },
  });
  expect(layOutTour(params, { left: 0, top: 0, width: 20, height: 20 }, screen)).toEqual({
    spotlight: { left: 12, top: 12, width: 92, height: 92 },
    card: { left: 16, top: 160, width: 324 },
  });
  // No rectangles means no target: the card is centred across and starts at half of the height.
  expect(layOutTour(upload, unionRect([]), screen)).toEqual({
    spotlight: null,
    card: { left: 27, top: 400, width: 306 },
  });
});

// The square has an area of 100 and a longer side of 10. The stroke encloses nothing, and the tap
// has no length to divide by.
test.each([
  ['a square', [0, 0, 10, 0, 10, 10, 0, 10], 10],
  ['a straight stroke', [0, 0, 100, 50, 200, 100], 0],
  ['a tap', [5, 5, 5, 5, 5, 5], 0],
])('the width of %s', (_, flat, width) => {
  // Even positions hold x and the next one y, so odd positions add no point.
  const points = flat.flatMap((x, at) => (at % 2 === 0 ? { x, y: flat[at + 1]! } : []));
  expect(lassoWidth(points)).toBe(width);
});
