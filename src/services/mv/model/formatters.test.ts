/*
 * Checks written times where rounding carries into the next unit and where an empty or negative
 * amount needs a substitute.
 */
import { expect, test } from 'vitest';
import { formatClockDuration, formatDurationMs, formatMsAsSeconds, formatTimecode } from './formatters';

// The formatters run while this table is built, so one that throws stops the whole file from
// loading.
test.each([
  [formatDurationMs(185_400), '3:05'],
  [formatDurationMs(0, '--'), '--'],
  [formatMsAsSeconds(12_345), '12.35s'],
  [formatClockDuration(59.6), '1:00'],
  [formatClockDuration(3725), '1:02:05'],
  [formatTimecode(-3), '00:00'],
  [formatTimecode(65.34, true), '01:05.3'],
  [formatTimecode(59.96, true), '01:00.0'],
  [formatTimecode(3725), '62:05'],
])('%s is written %s', (written, expected) => {
  expect(written).toBe(expected);
});
