import { asText } from '@/lib/values';
import { oneOf } from '../fields';

export const MAX_LYRICS_LENGTH = 5000;

/** Captures minutes, seconds and the optional fraction. */
export const LRC_TIMESTAMP = /\[(\d{1,3}):(\d{1,2})(?:[.:](\d{1,3}))?\]/;
const TIMED_LINE = new RegExp(`^\\s*${LRC_TIMESTAMP.source}`);

export function normalizeLyricsText(value: unknown): string {
  const text = asText(value);
  // Some providers deliver lyrics that were escaped twice.
  const unescaped = text.includes('\n') ? text : text.replaceAll('\\n', '\n');
  return unescaped.replaceAll('\r\n', '\n').trim().slice(0, MAX_LYRICS_LENGTH);
}

export const normalizeLyricsSource = oneOf(['music_vault', 'manual', 'recognized'], '');

export const hasTimedLyrics = (value: unknown): boolean =>
  normalizeLyricsText(value)
    .split('\n')
    .some((line) => TIMED_LINE.test(line));
