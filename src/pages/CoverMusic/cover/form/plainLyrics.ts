import { asText } from '@/lib/values';
import { LEADING_TIME_TAGS } from '../../lrcTags';

const METADATA_LINE = /^\s*\[(?:ar|al|ti|by|offset|re|ve|length):[^\]]*\]\s*$/i;

/** Lyrics without line times and LRC metadata. Section tags and word timings stay. */
export const plainLyrics = (value: unknown): string =>
  asText(value)
    .split(/\r?\n/)
    .filter((line) => !METADATA_LINE.test(line))
    .map((line) => line.replace(LEADING_TIME_TAGS, '').trim())
    .filter(Boolean)
    .join('\n');

export const preferPlainLyrics = (first: unknown, second: unknown): string =>
  plainLyrics(first) || plainLyrics(second);
