/*
 * Reads the reference analysis of a song, with its sections, cues and candidate units. A positive
 * duration is what makes the plan usable, so one whose generation units were all dropped is still
 * accepted.
 */
import { recordList, roundedNumber, toFiniteNumber, toTrimmedString, trimmedTextList } from '../fields';
import { constant, documentOf, each, listOf, recordOf } from '../schema';
import { normalizeAudioProfile } from './audioProfile';
import { hasLength, spanFields } from './productionOptions';

const readGenerationUnit = recordOf({
  id: toTrimmedString,
  ...spanFields,
  // A blank status becomes 'candidate', while other texts are kept without a check against known
  // values.
  status: (value) => toTrimmedString(value) || 'candidate',
  boundary_anchor_ids: trimmedTextList,
  confidence: toFiniteNumber,
  section_id: toTrimmedString,
  audio_profile: normalizeAudioProfile,
});

/**
 * Generation units need an id and a positive length, but motion_profile has no such filter, so its
 * entries may have a blank unit_id or an empty span.
 */
export const normalizeMusicReferencePlan = documentOf(
  'music-reference-v2',
  recordOf({
    status: constant('ready'),
    ...each(toTrimmedString, ['audio_hash', 'analysis_version']),
    duration_ms: roundedNumber,
    ...each(recordList, ['macro_sections', 'impact_cues', 'lyric_cues']),
    generation_units: listOf(readGenerationUnit, (unit) => unit.id && hasLength(unit)),
    motion_profile: listOf(recordOf({ unit_id: toTrimmedString, ...spanFields, motion: toTrimmedString })),
    quality_warnings: trimmedTextList,
  }),
  (plan) => plan.duration_ms > 0,
);

/** The positions at which the song can be cut. All later plans are based on it. */
export type MusicReferencePlan = NonNullable<ReturnType<typeof normalizeMusicReferencePlan>>;
