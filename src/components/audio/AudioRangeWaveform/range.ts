import { clockTime } from '@/lib/media/clockTime';
import { clamp } from '@/lib/numbers';

/** A selected range of an audio source, in seconds. */
export interface AudioRange {
  start: number;
  end: number;
  duration: number;
}

const TOLERANCE_SECONDS = 0.01;

/** The requested range, moved into the audio and never shorter than the minimum. */
export function fitRange(start: number, end: number, duration: number, minSeconds: number): AudioRange {
  const shortest = Math.min(minSeconds, duration);
  const fitted = clamp(start, 0, duration - shortest);
  return { start: fitted, end: Math.max(fitted + shortest, Math.min(end, duration)), duration };
}

/** The range that a caller sets initially. An end that isn't after the start means the end of the audio. */
export const initialRange = (start: number, end: number, duration: number, minSeconds: number): AudioRange =>
  fitRange(start, end > start ? end : duration, duration, minSeconds);

const near = (a: number, b: number): boolean => Math.abs(a - b) < TOLERANCE_SECONDS;

export const sameRange = (a: AudioRange, b: AudioRange): boolean =>
  near(a.start, b.start) && near(a.end, b.end) && near(a.duration, b.duration);

/** Formats 75.36 as "1:15.3". */
export function formatRangeTime(seconds: number): string {
  // Rounded to microseconds first: 4.3 × 10 is 42.999… in binary.
  const tenths = Number.isFinite(seconds) && seconds > 0 ? Math.floor(Number((seconds * 10).toFixed(5))) : 0;
  const whole = Math.floor(tenths / 10);
  return `${clockTime(whole)}.${tenths % 10}`;
}
