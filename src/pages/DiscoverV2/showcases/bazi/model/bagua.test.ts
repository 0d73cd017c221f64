/*
 * Checks both sides of the charge needed for an explosion, and that the model comes to rest
 * afterwards, by calling its steps without a canvas.
 */
import { expect, test } from 'vitest';
import { createBagua, releaseBagua, stepLifted } from './bagua';

// The 176 pieces are 8 trigrams, 140 particles and 28 shocks.
test.each([
  { heldMs: 90, pieces: 0 },
  { heldMs: 100, pieces: 176 },
])('held for $heldMs ms it throws $pieces pieces, and returns to its card', ({ heldMs, pieces }) => {
  const bagua = createBagua();
  Object.assign(bagua, { liftCenter: { x: 0, y: 0 }, dragOffset: { x: 200, y: -300 }, isCharging: true });
  stepLifted(bagua, heldMs);
  expect(releaseBagua(bagua)).toBe(pieces > 0);
  expect(bagua.pieces).toHaveLength(pieces);

  for (let frame = 0; frame < 240; frame++) stepLifted(bagua, 17);
  expect([stepLifted(bagua, 17), bagua.liftCenter]).toEqual([false, null]);
});
