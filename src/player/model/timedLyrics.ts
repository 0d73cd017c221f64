import { cutText } from '@/lib/cutText';
import { clamp } from '@/lib/numbers';
import { hasLrcTimeTags } from './lyrics';

export interface LyricLine {
  /** In seconds; null for a line without a time tag. */
  time: number | null;
  text: string;
}

export interface ParsedLyrics {
  lines: LyricLine[];
  timed: boolean;
}

/** The line being sung: how many seconds it lasts, and for how many it has been highlighted. */
export interface ActiveLine {
  index: number;
  length: number;
  elapsed: number;
}

/** The sideways scrolling of a line that is wider than its row. */
export interface Marquee {
  distancePx: number;
  durationSeconds: number;
  /** Negative for a line that is entered late, so that its animation starts part-way. */
  delaySeconds: number;
}

/** Far more than any song has. A published song's lyrics can be any text. */
const MAX_LINES = 1000;
const MAX_LINE_LENGTH = 300;

const TIME_TAG = /\[(\d{1,2}):(\d{1,2}(?:\.\d{1,3})?)\]/g;
const SECTION_TAG = /^\[(?!\d{1,2}:)[^\]]*\]\s*/;

/** A line is highlighted a little before it is sung, so that there is time to read it. */
const LEAD_SECONDS = 0.6;
const DEFAULT_LINE_SECONDS = 1.2;
const MARQUEE_PX_PER_SECOND = 44;
/**
 * The share of the animation in which the text slides; it rests before and after. The
 * keyframes must match it.
 */
const MARQUEE_MOVING_SHARE = 0.72;
const IGNORED_OVERFLOW_PX = 3;

/** Returns one line for each time tag of the row, because a chorus is written once with all its times. */
function taggedLines(row: string): LyricLine[] {
  const tags = [...row.matchAll(TIME_TAG)];
  const last = tags.at(-1);
  // Headers such as "[ti:…]" and section marks aren't sung.
  const text = row
    .slice(last ? last.index + last[0].length : 0)
    .trim()
    .replace(SECTION_TAG, '');
  if (!text) return [];
  if (!last) return [{ time: null, text }];
  const times = new Set(tags.map(([, minutes, seconds]) => Number(minutes) * 60 + Number(seconds)));
  return [...times].map((time) => ({ time, text }));
}

function plainLines(row: string): LyricLine[] {
  const text = row.trim().replace(SECTION_TAG, '');
  return text ? [{ time: null, text }] : [];
}

export function parseLyrics(source: string): ParsedLyrics {
  const lines = source.split(/\r?\n/).flatMap(hasLrcTimeTags(source) ? taggedLines : plainLines);
  lines.sort((one, other) => (one.time ?? 0) - (other.time ?? 0));
  const shown = lines
    .slice(0, MAX_LINES)
    .map(({ time, text }) => ({ time, text: cutText(text, MAX_LINE_LENGTH) }));
  return { lines: shown, timed: shown.some(({ time }) => time !== null) };
}

export function findActiveLine(lines: LyricLine[], currentTime: number, duration: number): ActiveLine | null {
  const now = currentTime + LEAD_SECONDS;
  const index = lines.findLastIndex(({ time }) => time !== null && time <= now);
  const start = lines[index]?.time ?? null;
  if (start === null) return null;
  const end = lines.find(({ time }) => time !== null && time > start)?.time ?? duration;
  return { index, length: end > start ? end - start : DEFAULT_LINE_SECONDS, elapsed: now - start };
}

export function lyricMarquee(textPx: number, rowPx: number, { length, elapsed }: ActiveLine): Marquee | null {
  const distancePx = Math.ceil(textPx - rowPx);
  if (distancePx <= IGNORED_OVERFLOW_PX) return null;
  const readableSeconds = distancePx / MARQUEE_PX_PER_SECOND / MARQUEE_MOVING_SHARE;
  const durationSeconds = Math.max(length, readableSeconds, DEFAULT_LINE_SECONDS);
  return { distancePx, durationSeconds, delaySeconds: -clamp(elapsed, 0, durationSeconds) };
}
