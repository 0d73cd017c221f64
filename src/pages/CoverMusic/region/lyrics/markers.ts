import type { AudioRange } from '@/components/audio/AudioRangeWaveform/range';
import { clamp } from '@/lib/numbers';
import type { LyricWindow } from './lyricWindows';

/** The range that each marker of the lyrics list would set; null disables the marker. */

const DEFAULT_LINE_COUNT = 3;

const rangeOf = (start: number, end: number, duration: number, minSeconds: number): AudioRange | null =>
  duration > 0 && end >= start + minSeconds ? { start, end, duration } : null;

/** Keeps the end if possible. Otherwise the range grows line by line until it is long enough. */
export function startAtLine(
  windows: readonly LyricWindow[],
  index: number,
  range: AudioRange,
  minSeconds: number,
): AudioRange | null {
  const start = windows[index]?.start;
  if (start === undefined) return null;
  const ends = [range.end, ...windows.slice(index).map(({ end }) => end)];
  const end = ends.find((candidate) => candidate >= start + minSeconds) ?? range.duration;
  return rangeOf(start, Math.min(end, range.duration), range.duration, minSeconds);
}

export const endAtLine = (
  line: LyricWindow | undefined,
  { start, duration }: AudioRange,
  minSeconds: number,
) => (line ? rangeOf(start, Math.min(line.end, duration), duration, minSeconds) : null);

export const startAtIntro = ({ end, duration }: AudioRange, minSeconds: number) =>
  rangeOf(0, clamp(end, minSeconds, duration), duration, minSeconds);

export const endAtIntro = (introEnd: number, { duration }: AudioRange, minSeconds: number) =>
  rangeOf(0, Math.min(introEnd, duration), duration, minSeconds);

/** The first three sung lines, or more until they last long enough. */
export function defaultRange(
  windows: readonly LyricWindow[],
  duration: number,
  minSeconds: number,
): AudioRange {
  const start = windows[0]?.start ?? 0;
  const last =
    windows.slice(DEFAULT_LINE_COUNT - 1).find(({ end }) => end >= start + minSeconds) ?? windows.at(-1);
  return { start, end: clamp(last?.end ?? duration, start + minSeconds, duration), duration };
}
