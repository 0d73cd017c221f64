/*
 * Writes times and metrics as text for display. The time formatters first turn a missing or
 * unusable amount into zero, then round, and only then split the result into units.
 */
import { clockTime } from '@/lib/media/clockTime';
import { clamp, twoDigits } from '@/lib/numbers';

type Amount = number | null | undefined;

/**
 * Null, NaN, infinite and negative amounts give 0.
 */
const atLeastZero = (value: Amount): number => (value && Number.isFinite(value) ? Math.max(0, value) : 0);

/** "1:05" */
export const formatMsClock = (ms: Amount): string => clockTime(Math.round(atLeastZero(ms) / 1000));

/**
 * Zero counts as unknown here, while 400 ms is a known duration that rounds to 0 seconds.
 */
export const formatDurationMs = (ms: Amount, fallback = 'Unknown'): string =>
  ms ? formatMsClock(ms) : fallback;

/** "12.35s" */
export const formatMsAsSeconds = (ms: Amount): string => `${(atLeastZero(ms) / 1000).toFixed(2)}s`;

/** "1:05", and from an hour on "1:02:05". */
export function formatClockDuration(seconds: Amount): string {
  // Rounding comes before the split, so 59.6 becomes 60 and is written "1:00".
  const whole = Math.round(atLeastZero(seconds));
  const hours = Math.floor(whole / 3600);
  return hours ? `${hours}:${formatTimecode(whole % 3600)}` : clockTime(whole);
}

/** "01:05", or with tenths "01:05.3". */
export function formatTimecode(seconds: Amount, withTenths = false): string {
  // Counting in tenths lets a carry reach the minutes: 59.96 gives 600 tenths, written "01:00.0".
  const tenths = withTenths ? Math.round(atLeastZero(seconds) * 10) : Math.round(atLeastZero(seconds)) * 10;
  const clock = `${twoDigits(Math.floor(tenths / 600))}:${twoDigits(Math.floor((tenths % 600) / 10))}`;
  return withTenths ? `${clock}.${tenths % 10}` : clock;
}

export const formatMetric = (value: unknown, decimals = 2): string =>
  typeof value === 'number' && Number.isFinite(value) ? value.toFixed(decimals) : '--';

/** A position on a timeline as a CSS percentage. */
export const timelinePercent = (value: number, span: number): string =>
  `${clamp((value * 100) / Math.max(1, span), 0, 100)}%`;
