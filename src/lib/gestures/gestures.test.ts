/*
 * Checks the decisions and the arithmetic behind gestures with plain numbers, without a page: when
 * a slider's drag starts, which way a swipe steps, and how a pinch is measured.
 */
import { expect, test } from 'vitest';
import { horizontal } from './dragIntent';
import { createPinchTracker } from './pinch';
import { swipeStep } from './useSwipe';

test.each([
  ['mouse', 0, 0, 'start'],
  ['touch', 8, 0, 'wait'],
  ['touch', -9, 7, 'start'],
  ['touch', 9, 8, 'wait'],
  ['touch', 3, -7, 'abort'],
])('a %s that has moved %d, %d on a slider: %s', (pointerType, dx, dy, decision) => {
  // 9 across beats 7 down, as 7 × 1.2 = 8.4, but not 8 down, which needs more than 9.6.
  const intent = horizontal({ startPx: 9, abortPx: 7, dominance: 1.2 });
  expect(intent({ x: 0, y: 0, dx, dy, pointerType })).toBe(decision);
});

test.each([
  [-40, 90, {}, 1],
  [40, 0, {}, -1],
  [39, 0, {}, 0],
  [40, 0, { inclusive: false }, 0],
  [-60, 50, { dominance: 1.2 }, 0],
])('a swipe of %d, %d with %o steps by %d', (dx, dy, rule, step) => {
  expect(swipeStep(dx, dy, { thresholdPx: 40, ...rule })).toBe(step);
});

test('a pinch starts again, without a jump, when one of its fingers is replaced', () => {
  const tracker = createPinchTracker();
  const finger = (pointerId: number, clientX: number) => ({ pointerId, clientX, clientY: 0 });
  expect(tracker.down(finger(1, 0))).toBeNull();
  tracker.down(finger(2, 100));
  expect(tracker.move(finger(2, 200))).toMatchObject({
    scale: 2,
    center: { x: 100 },
    startCenter: { x: 50 },
  });
  expect(tracker.move(finger(9, 500))).toBeNull();
  // The third finger waits. Once the first lifts, the pair is 200 and 600: a new start with scale
  // 1 around 400.
  tracker.down(finger(3, 600));
  tracker.up(finger(1, 0));
  expect(tracker.pinch()).toMatchObject({ scale: 1, center: { x: 400 } });
});
