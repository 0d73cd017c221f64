import { sineHash } from '@/lib/numbers';

const DISTANCE_PX = { min: 420, spread: 320 };
const SPIN_RANGE_DEGREES = 1440;
const MAX_DELAY_SECONDS = 0.36;

/** A value in [0, 1) that is the same on every visit. */
const seededUnit = (seed: number, channel: number): number => sineHash(9311.7 * seed + 137.5 * channel);

/** Where a piece flies in from, and when. */
export function scatterOffset(seed: number) {
  const angle = seededUnit(seed, 1) * 2 * Math.PI;
  const distance = DISTANCE_PX.min + seededUnit(seed, 2) * DISTANCE_PX.spread;
  return {
    x: Math.round(Math.cos(angle) * distance),
    y: Math.round(Math.sin(angle) * distance),
    spinDegrees: Math.round((seededUnit(seed, 3) - 0.5) * SPIN_RANGE_DEGREES),
    delaySeconds: seededUnit(seed, 4) * MAX_DELAY_SECONDS,
  };
}
