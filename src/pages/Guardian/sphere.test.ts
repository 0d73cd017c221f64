/*
 * Steps the sphere's motion by hand to check a held drag and then its release.
 */
import { expect, it } from 'vitest';
import { advance, initialMotion } from './sphere';

it('keeps the speed of a held drag; released, it stops tilting and spins on in that direction', () => {
  const motion = { ...initialMotion(), vx: 0.2, vy: -0.3, isHeld: true };
  advance(motion);
  expect(motion).toMatchObject({ rx: 0.2, ry: -0.3, vx: 0.2, vy: -0.3 });

  motion.isHeld = false;
  // The spin falls from 0.3 to its minimum in about 67 frames, so 300 leave ample time for both
  // values to settle.
  for (let frame = 0; frame < 300; frame++) advance(motion);
  expect(motion.vx).toBeCloseTo(0, 6);
  expect(motion.vy).toBe(-0.0012);
});
