import type { LyricWord, TimedLyricLine } from '@/services/music/songLyrics';
import { LEADING_TIME_TAGS, secondsOfTag, TIME_TAGS, WORD_TAGS } from '../../lrcTags';

/** Times in seconds. */
export interface LyricLine {
  /** Null in untimed lyrics. */
  time: number | null;
  endTime: number | null;
  text: string;
  words?: LyricWord[];
}

export interface ParsedLyrics {
  lines: LyricLine[];
  /** Whether every line has a time. */
  timed: boolean;
}

const METADATA_LINE = /^\[(?:ar|al|ti|au|by|offset|re|ve|length|id|tool|encoding|language):.*\]$/i;
const SECTION_LINE =
  /^\[(?:intro|verse|(?:(?:pre|post)[-_ ]?)?chorus|interlude|bridge|outro|transition|break|hook|build[-_ ]?up|inst|solo)(?:\s*\d+)?\]$/i;

export const isTime = (value: number): boolean => Number.isFinite(value) && value >= 0;

const sungText = (line: string): string => line.replace(WORD_TAGS, '').trim();

const structuredLines = (lines: readonly TimedLyricLine[]): LyricLine[] =>
  lines
    .filter(({ start, text }) => isTime(start) && text.trim())
    .map(({ start, end, text, words }) => ({
      time: start,
      endTime: isTime(end) && end > start ? end : null,
      text: text.trim(),
      words,
    }));

/** One line for each time tag: LRC writes a repeated line once. */
function lrcLines(line: string): LyricLine[] {
  const tags = [...line.matchAll(TIME_TAGS)];
  const last = tags.at(-1);
  const text = last ? sungText(line.slice(last.index + last[0].length)) : '';
  if (!text || SECTION_LINE.test(text)) return [];
  return tags.map((tag) => ({ time: secondsOfTag(tag), endTime: null, text }));
}

const untimedLines = (lines: string[]): LyricLine[] =>
  lines
    .filter((line) => !METADATA_LINE.test(line) && !SECTION_LINE.test(line))
    .map(sungText)
    .filter(Boolean)
    .map((text) => ({ time: null, endTime: null, text }));

const byTime = (lines: LyricLine[]): ParsedLyrics => ({
  lines: lines.sort((a, b) => (a.time ?? 0) - (b.time ?? 0)),
  timed: lines.length > 0,
});

/** Structured lines take precedence over the text, which may be LRC or plain. */
export function parseLyricLines(lyrics = '', timedLyrics: readonly TimedLyricLine[] = []): ParsedLyrics {
  const structured = structuredLines(timedLyrics);
  if (structured.length > 0) return byTime(structured);

  // Trimming also drops a byte-order mark.
  const lines = lyrics.split(/\r\n?|\n/).map((line) => line.trim());
  const isLrc = lines.some((line) => LEADING_TIME_TAGS.test(line));
  return isLrc ? byTime(lines.flatMap(lrcLines)) : { lines: untimedLines(lines), timed: false };
}

/** The line being sung at a playback time, or -1. */
export function currentLyricIndex(lines: readonly LyricLine[], seconds: number): number {
  const upcoming = lines.findIndex(({ time }) => time === null || time > seconds);
  return (upcoming < 0 ? lines.length : upcoming) - 1;
}
