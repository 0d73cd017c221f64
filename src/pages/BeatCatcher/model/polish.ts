import { clamp } from '@/lib/numbers';
import type { BeatLine } from './lines';

export const TAPS_PER_LINE = 3;
/** A locked line appears this long before it is sung. */
const POLISH_LEAD_SECONDS = -1;
const CAPTURED_MARGIN_SECONDS = 1.6;
const GUESSED_MARGIN_SECONDS = 2;
const GUESSED_LINE_SECONDS = 2.2;

/** The looped stretch of the song, which is also what the scope shows. */
export interface TuneWindow {
  start: number;
  end: number;
}

const VERDICTS = [
  { maxSpread: 0.12, stars: 3, labelKey: 'tune_perfect', verdictClass: 'v-perfect' },
  { maxSpread: 0.3, stars: 2, labelKey: 'tune_solid', verdictClass: 'v-solid' },
  { maxSpread: Infinity, stars: 1, labelKey: 'tune_rough', verdictClass: 'v-rough' },
] as const;

export type TapVerdict = (typeof VERDICTS)[number] & { spread: number };

export function tapVerdict(taps: number[]): TapVerdict {
  const spread = Math.max(...taps) - Math.min(...taps);
  return { ...VERDICTS.find(({ maxSpread }) => spread <= maxSpread)!, spread };
}

export const lockedTime = (taps: number[]): number =>
  Math.max(0, taps.reduce((sum, tap) => sum + tap, 0) / taps.length + POLISH_LEAD_SECONDS);

export const displayTime = (line: BeatLine): number | null => (line.locked ? line.time : line.captureTime);

function guessTime(lines: BeatLine[], index: number, mediaTime: number): number {
  const capturedIn = (part: BeatLine[]) => part.flatMap((line) => line.captureTime ?? []);
  const before = capturedIn(lines.slice(0, index)).pop();
  const [after] = capturedIn(lines.slice(index + 1));
  if (before === undefined)
    return after === undefined ? mediaTime : Math.max(0, after - GUESSED_LINE_SECONDS);
  return after === undefined ? before + GUESSED_LINE_SECONDS : (before + after) / 2;
}

export function tuneWindow(lines: BeatLine[], index: number, mediaTime: number): TuneWindow {
  const captured = lines[index]?.captureTime ?? null;
  const center = captured ?? guessTime(lines, index, mediaTime);
  const margin = captured === null ? GUESSED_MARGIN_SECONDS : CAPTURED_MARGIN_SECONDS;
  return { start: Math.max(0, center - margin), end: center + margin };
}

export const windowPercent = ({ start, end }: TuneWindow, time: number): string =>
  `${clamp((time - start) / (end - start), 0, 1) * 100}%`;
