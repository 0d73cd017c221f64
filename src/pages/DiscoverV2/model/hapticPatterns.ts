/*
 * Cleans vibration patterns for playing and builds the row of pulses for a perfect result.
 */
import { clamp } from '@/lib/numbers';

/** Milliseconds; a list alternates between vibration and pause. */
export type HapticPattern = number | readonly number[];

const LONGEST_MS = 5000;
const PULSE = { shortestMs: 8, longestMs: 24, shareOfBeat: 0.14 };
const SHORTEST_BEAT_MS = 40;
const SHORTEST_GAP_MS = 8;

export const normalizeHapticPattern = (pattern: HapticPattern): number[] =>
  [pattern]
    .flat()
    .map((duration) => clamp(Math.round(duration), 0, LONGEST_MS))
    .filter((duration) => duration > 0);

/** `count` even pulses spread over `totalMs`. */
export function allPerfectPattern(count: number, totalMs: number): number[] {
  // A count of 0 still gives one pulse.
  const pulses = Math.max(1, Math.round(count));
  if (pulses === 1) return [PULSE.longestMs];
  // Many pulses stretch the total: 50 in 1200 ms take a span of 2000, with pulses of 8 and gaps of
  // 33.
  const span = Math.max(totalMs, pulses * SHORTEST_BEAT_MS);
  const pulse = clamp(Math.round((span / pulses) * PULSE.shareOfBeat), PULSE.shortestMs, PULSE.longestMs);
  const gap = Math.max(SHORTEST_GAP_MS, Math.round((span - pulse * pulses) / (pulses - 1)));
  // One gap fewer than pulses, so the pattern ends on a vibration.
  return Array.from({ length: pulses * 2 - 1 }, (_, index) => (index % 2 === 0 ? pulse : gap));
}
