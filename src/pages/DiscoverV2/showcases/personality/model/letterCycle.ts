import { cubicBezier } from '@/lib/easing';
import { clamp } from '@/lib/numbers';

const CYCLE_MS = 6500;
// Points of the eased cycle.
const FADED_IN = 0.12;
const DRAWN = 0.55;
const VANISHING = 0.88;

const easeOut = cubicBezier(0, 0, 0.58, 1);

/** The visible stretch of the outline at a time, as fractions of its length. */
export function letterAt(clockMs: number): { start: number; end: number; opacity: number } {
  const eased = easeOut((clockMs % CYCLE_MS) / CYCLE_MS);
  const start = clamp((eased - VANISHING) / (1 - VANISHING), 0, 1);
  return { start, end: Math.min(1, eased / DRAWN), opacity: Math.min(eased / FADED_IN, 1 - start) };
}
