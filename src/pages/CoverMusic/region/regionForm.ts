/*
 * Holds the rules of the region form: restoring it, changing its passage and turning it into
 * request parameters. The lyrics of the source are parsed again whenever they are needed, so the
 * form stores no derived lines. A change of source or range goes through changePassage, which
 * compares the lines in range before and after and carries the difference into the user's text.
 */
import type { AudioRange } from '@/components/audio/AudioRangeWaveform/range';
import { type PassageForm, restorePassageForm, type ToolSource } from '@/features/generation/passageForm';
import { asText, type JsonRecord } from '@/lib/values';
import { toMilliseconds } from '../passage/limits';
import { parseLyricLines } from './lyrics/lyricLines';
import { buildLyricWindows } from './lyrics/lyricWindows';
import { defaultRange } from './lyrics/markers';
import { lyricLinesInRange, mergeRangeLyrics, type RangeLyricLine } from './lyrics/rangeLyrics';

export const MIN_REGION_SECONDS = 3;
export const MAX_REGION_LYRICS_LENGTH = 3000;
const MAX_SOURCE_LYRICS_LENGTH = 8000;

export interface RegionEditState extends PassageForm {
  /** The new lyrics for the passage. */
  lyrics: string;
}

export const restoreRegionForm = (stored: JsonRecord): RegionEditState => ({
  ...restorePassageForm(stored),
  lyrics: asText(stored.lyrics),
});

export const lyricsOf = (source: ToolSource | null) => parseLyricLines(source?.lyrics, source?.timedLyrics);

const knowsLineTimes = ({ source, range }: PassageForm): boolean =>
  range.duration > 0 && lyricsOf(source).timed;

/** Once the song's length and line times are known, the first lines become the passage, unless one was set before. */
function openingRange(before: PassageForm, after: PassageForm): AudioRange {
  // A range from 0 to the full duration counts as not set. With a duration of 200, 0-200 may be
  // replaced by the first lines, while 10-200 stays. If the line times were known before the
  // change, the full range is kept too, so a user can select the whole song.
  const { source, range } = after;
  const { start, end, duration } = range;
  const isSet = start > 0 || end < duration;
  if (isSet || knowsLineTimes(before) || !knowsLineTimes(after)) return range;
  return defaultRange(buildLyricWindows(lyricsOf(source).lines, duration), duration, MIN_REGION_SECONDS);
}

/** Whether the replacement lyrics differ from what the song has there. */
export const hasTypedLyrics = ({ source, range, lyrics }: RegionEditState): boolean =>
  lyrics.trim() !== '' && lyrics !== mergeRangeLyrics('', [], lyricLinesInRange(source, range));

const keysOf = (lines: RangeLyricLine[]): string => lines.map(({ key }) => key).join('\n');

/** Changes the source or the range, and keeps the replacement lyrics in step with the lines in range. */
export function changePassage(form: RegionEditState, patch: Partial<PassageForm>): RegionEditState {
  // The patch is applied first, because openingRange has to compare what was known before with
  // what is known now.
  const next = { ...form, ...patch };
  next.range = openingRange(form, next);
  const before = lyricLinesInRange(form.source, form.range);
  const after = lyricLinesInRange(next.source, next.range);
  // Moving an edge without gaining or losing a line leaves the typed lyrics as they are.
  if (keysOf(before) === keysOf(after)) return next;
  // The cap applies after the merge, so lines at the end of the text are the ones cut.
  const lyrics = mergeRangeLyrics(form.lyrics, before, after).slice(0, MAX_REGION_LYRICS_LENGTH);
  // Results belong to the lyrics they were made from, so they are cleared when the merge alters
  // the text.
  return lyrics === form.lyrics ? next : { ...next, lyrics, results: [] };
}

export function regionParams({ range, lyrics }: RegionEditState, source: ToolSource) {
  const { lines, timed } = lyricsOf(source);
  // Untimed lines cannot be placed in the range, so all of them are sent.
  const sung = timed ? lyricLinesInRange(source, range) : lines;
  return {
    edit_start: toMilliseconds(range.start),
    edit_end: toMilliseconds(range.end),
    lyrics: lyrics.trim(),
    source_title: source.title,
    source_lyrics: sung
      .map(({ text }) => text)
      .join('\n')
      .slice(0, MAX_SOURCE_LYRICS_LENGTH),
    source_duration_ms: toMilliseconds(range.duration),
  };
}
