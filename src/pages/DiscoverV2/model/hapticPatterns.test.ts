/*
 * Pins the exact rounding of the vibration patterns.
 */
import { expect, test } from 'vitest';
import { allPerfectPattern, normalizeHapticPattern } from './hapticPatterns';

test('durations are rounded and bounded, and silent ones dropped', () => {
  expect(normalizeHapticPattern([7.6, 0, -3, 6000])).toEqual([8, 5000]);
});

// For 8 notes in 1200 ms a beat is 150 ms, the pulse 14% of it, 21, and the gap (1200 - 168) / 7,
// rounded to 147.
test.each([
  [1, [24], 1],
  [2, [24, 1152, 24], 3],
  [8, [21, 147, 21], 15],
  [12, [14, 94, 14], 23],
])('%i perfect notes begin with %j', (count, start, length) => {
  const pattern = allPerfectPattern(count, 1200);
  expect(pattern.slice(0, 3)).toEqual(start);
  expect(pattern).toHaveLength(length);
});
