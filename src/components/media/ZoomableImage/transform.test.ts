/*
 * Checks the zoom's arithmetic without a DOM: the limits of a transform, and the fixed point of a
 * zoom. The image is as wide as the viewport but lower, so the two axes reach different limits.
 */
import { expect, test } from 'vitest';
import { IDENTITY, withinReach, zoomAbout } from './transform';

const viewport = { width: 400, height: 800 };
const image = { width: 400, height: 300 };

// At 2× the image is 800 × 600. Its width exceeds the viewport by 400, which gives 200 + 18 = 218
// on each side; its height still fits, which leaves the 18 alone.
test.each([
  ['below 1× everything ends at the identity', { scale: 0.6, x: 30, y: 30 }, IDENTITY],
  [
    'an image larger than the viewport: 18 px beyond its edge',
    { scale: 2, x: 900, y: -900 },
    { scale: 2, x: 218, y: -18 },
  ],
  ['beyond the largest scale', { scale: 9, x: 0, y: 0 }, { scale: 4, x: 0, y: 0 }],
])('%s', (_, wanted, expected) => {
  expect(withinReach(wanted, image, viewport, 4)).toEqual(expected);
});

test('the point under the fingers stays under them', () => {
  const centre = { x: 200, y: 400 };
  const before = { scale: 1.5, x: 20, y: -10 };
  const from = { x: 120, y: 330 };
  const to = { x: 150, y: 300 };
  const after = zoomAbout(before, centre, 3, from, to);
  // Undoes a transform, giving the image's own point that lies under a point of the screen.
  const underneath = (point: typeof from, { scale, x, y }: typeof before) => [
    (point.x - centre.x - x) / scale,
    (point.y - centre.y - y) / scale,
  ];
  const [x, y] = underneath(from, before);
  expect(underneath(to, after)).toEqual([expect.closeTo(x!, 9), expect.closeTo(y!, 9)]);
});
