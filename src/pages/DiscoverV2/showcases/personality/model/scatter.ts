import type { Point } from '@/lib/gestures/geometry';
import { randomBetween } from '@/lib/numbers';
import { shuffleWith } from '@/lib/shuffle';
import { times } from '../../model/motion';

const MIN_HOLD_MS = 280;
const FULL_STRENGTH_AFTER_MS = 700;
const GRID_SIDE = 4;
const SCREEN_MARGIN_PX = 32;

/** From 0 to 1; null for a hold too short to shatter the letter. */
export const shatterStrength = (heldMs: number): number | null =>
  heldMs < MIN_HOLD_MS ? null : Math.min(1, (heldMs - MIN_HOLD_MS) / FULL_STRENGTH_AFTER_MS);

/** One point near the middle of each cell of a grid over the screen, in random order. */
export function scatterTargets(width: number, height: number): Point[] {
  const within = (cell: number, length: number) =>
    SCREEN_MARGIN_PX + ((cell + randomBetween(0.18, 0.82)) * (length - 2 * SCREEN_MARGIN_PX)) / GRID_SIDE;
  const targets = times(GRID_SIDE ** 2, (cell) => ({
    x: within(cell % GRID_SIDE, width),
    y: within(Math.floor(cell / GRID_SIDE), height),
  }));
  return shuffleWith(targets, Math.random);
}
