/*
 * Reads the verbal analysis of a song into a record with fixed fields and decides whether it says
 * anything. Input that isn't a record becomes null, which the check for content accepts as well,
 * so the two can be chained.
 */
import { isRecord } from '@/lib/values';
import { optionalRecord, toStringList, toText } from '../fields';
import { each, recordOf } from '../schema';

const readAnalysis = recordOf({
  ...each(toStringList, ['tags', 'genres', 'instrument', 'tags_en', 'genres_en', 'instrument_en']),
  ...each(toText, ['description', 'description_en', 'summary', 'language', 'trace_id', 'analysis_role_id']),
  ...each(optionalRecord, ['facts', 'mureka_raw']),
  translation_ok: (value) => Boolean(value),
});

/** The description of a song in words. */
export type MvSongAnalysis = ReturnType<typeof readAnalysis>;

export const normalizeSongAnalysis = (value: unknown): MvSongAnalysis | null =>
  isRecord(value) ? readAnalysis(value) : null;

/** Genres are ignored, because a song can have them without an analysis. */
export function hasSongAnalysis(analysis: MvSongAnalysis | null | undefined): boolean {
  if (!analysis) return false;
  const texts = [
    analysis.trace_id,
    analysis.analysis_role_id,
    analysis.summary,
    analysis.description,
    analysis.description_en,
    ...analysis.tags,
    ...analysis.tags_en,
    ...analysis.instrument,
    ...analysis.instrument_en,
  ];
  // Texts are trimmed first, so a tag of spaces doesn't count. Raw provider data is enough by
  // itself, even if no text was read from it.
  return texts.some((text) => text.trim()) || Object.keys(analysis.mureka_raw ?? {}).length > 0;
}
