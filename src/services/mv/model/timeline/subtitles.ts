/*
 * Turns stored cues and LRC lyrics into subtitles that lie within the song and are sorted by
 * start. Stored cues go through a reader that fills in and limits each appearance setting. Cues
 * made from lyrics get the default appearance, which the same reader produces from an empty
 * record, so defaults are defined in one place. Cues that can't be shown are left out rather than
 * reported.
 */
import { cutText } from '@/lib/cutText';
import { clamp } from '@/lib/numbers';
import { asList, asRecord, asText, finiteNumber } from '@/lib/values';
import { oneOf, toFiniteNumber, toNumber, toText, toTrimmedString } from '../fields';
import { anyCase, anyCaseIfMissing, recordOf } from '../schema';
import { LRC_TIMESTAMP } from '../song/lyrics';

export const SUBTITLE_STYLES = ['clean', 'cinema', 'outline', 'boxed'] as const;
export const SUBTITLE_EFFECTS = ['fade', 'rise', 'karaoke', 'pop'] as const;
export const SUBTITLE_ART_EFFECTS = [
  'none',
  'ink',
  'cinematic',
  'impact',
  'glitch',
  'collage',
  'vertical',
] as const;
export const SUBTITLE_FONT_FAMILIES = ['sans', 'serif', 'mono', 'calligraphy'] as const;

export const MAX_SUBTITLE_LENGTH = 300;
export const SHORTEST_CUE_SECONDS = 0.1;
const SHORTEST_LYRIC_SECONDS = 0.5;
const LAST_LYRIC_SECONDS = 5;
const LYRIC_GAP_SECONDS = 0.04;

/**
 * A stored 0 is kept, since the fallback is for missing or unreadable values. Compare `measure`,
 * where 0 also gives the fallback.
 */
const percentage = (fallback: number) =>
  anyCaseIfMissing((value) => clamp(finiteNumber(toNumber(value ?? fallback)) ?? fallback, 0, 100));

/**
 * `||` replaces 0 as well, so a font size of 0 becomes 5.2 and not the least size of 1.
 */
const measure = (fallback: number, least: number, most: number) =>
  anyCase((value) => clamp(toFiniteNumber(value) || fallback, least, most));

const normalizeSubtitleAppearance = recordOf({
  style: oneOf(SUBTITLE_STYLES, 'clean'),
  effect: oneOf(SUBTITLE_EFFECTS, 'fade'),
  art_effect: anyCase(oneOf(SUBTITLE_ART_EFFECTS, 'none')),
  art_intensity: percentage(60),
  art_variant: percentage(0),
  font_family: anyCase(oneOf(SUBTITLE_FONT_FAMILIES, 'sans')),
  // Six digits are required because `mixHexColor` cuts the colour into three pairs. Short forms
  // and names become white.
  color: (value) => (/^#[0-9a-f]{6}$/i.test(asText(value)) ? asText(value).toUpperCase() : '#FFFFFF'),
  font_size: measure(5.2, 1, 10),
  /** In percent of the frame. */
  position_x: measure(50, 5, 95),
  position_y: measure(84, 8, 92),
});

export type MvSubtitleAppearance = ReturnType<typeof normalizeSubtitleAppearance>;

export interface MvSubtitle extends MvSubtitleAppearance {
  id: string;
  /** In seconds from the start of the song. */
  start: number;
  end: number;
  text: string;
}

export const DEFAULT_SUBTITLE_APPEARANCE: Readonly<MvSubtitleAppearance> = normalizeSubtitleAppearance({});

/**
 * Built from position and time, so the same input gives the same id on each load: index 1 at 1
 * second is `subtitle-1-1000`.
 */
const cueId = (prefix: string, index: number, start: number): string =>
  `${prefix}-${index}-${Math.round(start * 1000)}`;

/** The cues that fit into the song, sorted by start. */
export function normalizeSubtitles(value: unknown, songSeconds: number): MvSubtitle[] {
  return asList(value)
    .flatMap((element, index): MvSubtitle[] => {
      const stored = asRecord(element);
      const [start, end] = [toNumber(stored.start), toNumber(stored.end)];
      const text = cutText(toTrimmedString(stored.text), MAX_SUBTITLE_LENGTH);
      // The difference is NaN if either time is unreadable, so one check covers both.
      if (!text || !Number.isFinite(end - start) || end <= start) return [];
      const cue = {
        id: toText(stored.id) || cueId('subtitle', index, start),
        start: clamp(start, 0, songSeconds),
        end: clamp(end, SHORTEST_CUE_SECONDS, songSeconds),
        text,
        ...normalizeSubtitleAppearance(stored),
      };
      // Limiting can leave nothing of a cue: one from 185 to 190 in a song of 180 seconds starts
      // and ends at 180, and is dropped.
      return cue.end > cue.start ? [cue] : [];
    })
    .sort((a, b) => a.start - b.start);
}

/**
 * For a song whose length may be unknown (0). Then no cue is dropped, since the next save would delete it.
 */
export const normalizeSongSubtitles = (value: unknown, songDurationMs: number): MvSubtitle[] =>
  normalizeSubtitles(
    value,
    songDurationMs > 0 ? Math.max(1, songDurationMs / 1000) : Number.POSITIVE_INFINITY,
  );

const TIMESTAMPS = new RegExp(LRC_TIMESTAMP, 'g');

/** A repeated line carries one timestamp for each time it is sung. */
function timedEntries(line: string): { start: number; text: string }[] {
  const text = cutText(line.replace(TIMESTAMPS, '').trim(), MAX_SUBTITLE_LENGTH);
  // A timestamp without words makes no cue, so it doesn't end the line before it either.
  if (!text) return [];
  // The fraction is joined as text, so that `.5` is half a second and `.05` a twentieth.
  return [...line.matchAll(TIMESTAMPS)].map(([, minutes, seconds, fraction = '0']) => ({
    start: Number(minutes) * 60 + Number(`${seconds}.${fraction}`),
    text,
  }));
}

export function lyricsToSubtitles(lyrics: unknown, songSeconds: number): MvSubtitle[] {
  // Sorting must come before the ends are computed, since each line ends by the start of its
  // successor. Lines from the end of the song onwards are gone by then.
  const entries = asText(lyrics)
    .split(/\r?\n|\\n/)
    .flatMap(timedEntries)
    .filter(({ start }) => start < songSeconds)
    .sort((a, b) => a.start - b.start);
  return entries.map(({ start, text }, index) => {
    const nextStart = entries[index + 1]?.start ?? Math.min(songSeconds, start + LAST_LYRIC_SECONDS);
    // The shortest length wins over the gap: lines at 10 and 10.2 seconds overlap, as the first
    // lasts until 10.5. The end of the song limits both.
    const end = Math.max(start + SHORTEST_LYRIC_SECONDS, nextStart - LYRIC_GAP_SECONDS);
    return {
      id: cueId('lyric', index, start),
      start,
      end: Math.min(songSeconds, end),
      text,
      ...DEFAULT_SUBTITLE_APPEARANCE,
    };
  });
}
