/*
 * Reads lyrics out of song metadata, as one text or as lines with times. The text pickers collect
 * the non-blank texts in a fixed order of fields, while timedLyricsFromMetadata looks for section
 * trees, which linesIn walks down to the records that lineOf and wordOf can convert. The song's
 * own metadata is searched before its source_song. Section times are taken as milliseconds and
 * returned as seconds.
 */
import { asList, asRecord, finiteNumber, isRecord, type JsonRecord, trimmedText } from '@/lib/values';

/** Lyrics of a library song, which each engine stores in other metadata fields. */

export interface LyricWord {
  start: number;
  end?: number;
  text: string;
}

/** Times in seconds. */
export interface TimedLyricLine {
  start: number;
  end: number;
  text: string;
  words?: LyricWord[];
}

const PLAIN_FIELDS = ['lyrics', 'original_lyrics', 'lyrics_aligned_lrc', 'lrc', 'lrc_text'];
const TIMED_FIELDS = ['lyrics_aligned_lrc', 'lyrics_recognized_lrc', 'lrc', 'lrc_text', 'lyrics'];
/**
 * With the m flag, a stamp such as [00:04] or [00:01.20] at the start of any line is enough, so
 * other lines may come before it.
 */
const LRC_LINE = /^\s*(?:\[\d{1,3}:\d{1,2}(?:[.:]\d{1,3})?\])+/m;

const textsOf = (record: JsonRecord, fields: string[]): string[] =>
  fields.map((field) => trimmedText(record[field])).filter((text) => text !== null);

/** The song's lyrics as one text; empty if there are none. */
export function pickExistingLyrics(metadata: JsonRecord): string {
  return [metadata, asRecord(metadata.source_song)].flatMap((song) => textsOf(song, PLAIN_FIELDS))[0] ?? '';
}

/** The first text with LRC times, else the first text. */
export function pickTimedLyrics(metadata: JsonRecord): string {
  // A source song's text with times beats the song's own plain text, because the search for times
  // covers both before the fallback applies.
  const texts = [
    ...textsOf(metadata, [...TIMED_FIELDS, 'original_lyrics']),
    ...textsOf(asRecord(metadata.source_song), TIMED_FIELDS),
  ];
  return texts.find((text) => LRC_LINE.test(text)) ?? texts[0] ?? '';
}

const firstSet = (record: JsonRecord, fields: string[]): unknown =>
  fields.map((field) => record[field]).find((value) => value !== undefined && value !== null);

const collapsed = (value: unknown): string =>
  typeof value === 'string' ? value.replace(/\s+/g, ' ').trim() : '';

/** The start and end of a record in milliseconds; null without a usable start. */
function timesOf(record: JsonRecord): { startMs: number; endMs: number | null } | null {
  // Only the first field that is set counts: 0 is a value, and an unusable value isn't made up for
  // by a later field.
  const startMs = finiteNumber(firstSet(record, ['start', 'start_ms', 'startTime', 'start_time']));
  const endMs = finiteNumber(firstSet(record, ['end', 'end_ms', 'endTime', 'end_time']));
  if (startMs === null || startMs < 0) return null;
  // An end at or before the start counts as unknown: 3000 to 2000 gives null. A line then ends at
  // its start, and a word has no end.
  return { startMs, endMs: endMs !== null && endMs > startMs ? endMs : null };
}

function wordOf(value: unknown): LyricWord[] {
  const record = asRecord(value);
  const times = timesOf(record);
  const text = collapsed(firstSet(record, ['text', 'word', 'token', 'value']));
  if (!times || !text) return [];
  const word: LyricWord = { start: times.startMs / 1000, text };
  if (times.endMs !== null) word.end = times.endMs / 1000;
  return [word];
}

function lineOf(record: JsonRecord): TimedLyricLine | null {
  const times = timesOf(record);
  const text = collapsed(firstSet(record, ['text', 'lyric', 'lyrics']));
  if (!times || !text) return null;
  const words = asList(record.words ?? record.tokens).flatMap(wordOf);
  return {
    start: times.startMs / 1000,
    end: (times.endMs ?? times.startMs) / 1000,
    text,
    ...(words.length > 0 && { words }),
  };
}

function linesIn(value: unknown): TimedLyricLine[] {
  if (Array.isArray(value)) return value.flatMap(linesIn);
  if (!isRecord(value)) return [];
  // A lines array takes precedence over the record's own text and its other children, even when it
  // is empty.
  if (Array.isArray(value.lines)) return linesIn(value.lines);
  const line = lineOf(value);
  // A record that is a line itself ends the descent, so its segments don't become further lines.
  if (line) return [line];
  return ['segments', 'sentences', 'items', 'children', 'rows'].flatMap((field) => linesIn(value[field]));
}

/** The timed lines of an engine's section tree, sorted by start and without duplicates. */
export function parseTimedLyricSections(sections: unknown): TimedLyricLine[] {
  const known = new Set<string>();
  return linesIn(sections)
    .sort((a, b) => a.start - b.start)
    .filter(({ start, end, text }) => {
      // Words aren't part of the identity. The sort is stable, so of two equal lines the one found
      // first stays, with or without words.
      const identity = JSON.stringify([start, end, text]);
      return !known.has(identity) && known.add(identity);
    });
}

export function timedLyricsFromMetadata(metadata: JsonRecord): TimedLyricLine[] {
  for (const song of [metadata, asRecord(metadata.source_song)]) {
    const recognition = asRecord(asRecord(song.lyrics_recognition_raw).mureka_recognize_raw);
    // The first holder that yields lines wins; lines of different holders are never mixed.
    for (const holder of [song, asRecord(song.mureka_raw), recognition]) {
      const lines = parseTimedLyricSections(holder.lyrics_sections);
      if (lines.length > 0) return lines;
    }
  }
  return [];
}

/** The song's id in the external engine; empty for songs of other engines. */
export function murekaSongIdOf(metadata: JsonRecord): string {
  const provider = trimmedText(metadata.provider)?.toLowerCase();
  const model = trimmedText(metadata.model)?.toLowerCase();
  // Either field is enough. Without this check, the provider_song_id of another engine would be
  // returned.
  if (provider !== 'mureka' && !model?.startsWith('mureka')) return '';
  return textsOf(metadata, ['provider_song_id', 'mureka_song_id', 'provider_resource_id'])[0] ?? '';
}
