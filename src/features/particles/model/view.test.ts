/*
 * Checks the carousel, camera and gesture calculations with plain numbers, so no renderer or
 * pointer events are involved. Most cases come as tables whose rows sit on either side of a
 * threshold. Changing a constant in those models can therefore require new expected values here.
 */
import { expect, test } from 'vitest';
import { liftAbovePanel } from './camera';
import { CENTER, carouselSlot, thinnedDensity, wrappedOffset } from './carousel';
import { classifyDrag, swipeDirection } from './gestureRules';

// With an even count, the opposite image is equally far both ways and keeps the sign of index
// minus current: 2 - 0 gives 2, but 1 - 3 gives -2.
test.each([
  [4, 0, [0, 1, 2, -1]],
  [5, 0, [0, 1, 2, -2, -1]],
  [4, 3, [1, -2, -1, 0]],
])('%i images around index %i stand at %j', (count, current, offsets) => {
  expect(offsets.map((_, index) => wrappedOffset(index, current, count))).toEqual(offsets);
});

test.each([
  { offset: 1, radius: 14, degrees: 77.1, elevation: 0 },
  { offset: 10, radius: 21, degrees: 77.1, elevation: 0 },
  { offset: -4, radius: 14, degrees: -88.5, elevation: 0.55 },
  { offset: 9, radius: 14, degrees: 168.3, elevation: -0.55 },
])('the slot of offset $offset', ({ offset, radius, degrees, elevation }) => {
  const { x, y, z } = carouselSlot(offset);
  expect(Math.hypot(x, y, z - CENTER.z)).toBeCloseTo(radius);
  expect((Math.atan2(x, CENTER.z - z) * 180) / Math.PI).toBeCloseTo(degrees, 1);
  expect(Math.abs(Math.asin(y / radius) - elevation)).toBeLessThan(0.075);
});

test('the density of other images decreases with the falloff, down to 15 %', () => {
  const densities = [0, 20, 60].map((falloff) => thinnedDensity(400, { x: 15, y: 0, z: 5 }, 25, falloff));
  expect(densities).toEqual([400, 200, 60]);
});

test.each([
  [400, 94],
  [600, -6],
  [800, 94],
  [undefined, 94],
])('a panel at %s px lifts the view by %i px', (panelTop, pixels) => {
  const unitsPerPx = (2 * 25 * Math.tan(Math.PI / 8)) / 800;
  expect(liftAbovePanel({ width: 1280, height: 800 }, panelTop, 25)).toBeCloseTo(pixels * unitsPerPx);
});

// A move of exactly 5 px is still undecided. (20, 13) turns because 13 * 1.6 = 20.8 exceeds 20.
test.each([
  [5, 5, true, null],
  [10, 2, true, 'turn'],
  [20, 13, true, 'turn'],
  [-20, 2, true, 'swipe'],
  [-20, 2, false, 'turn'],
])('a first move of (%i, %i), swipes allowed: %s, is %s', (dx, dy, canSwipe, kind) => {
  expect(classifyDrag({ dx, dy }, canSwipe)).toBe(kind);
});

// 60 px in 100 ms is 0.6 px/ms, a flick; in 200 ms it is 0.3, too slow.
test.each([
  [60, 100, 'left'],
  [60, 200, null],
  [39, 1, null],
  [-85, 5000, 'right'],
])('a swipe of %i px in %i ms reports %s', (dx, elapsedMs, direction) => {
  expect(swipeDirection(dx, elapsedMs)).toBe(direction);
});
