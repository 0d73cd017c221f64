/*
 * Reads the musical direction of a song: a global profile, and units that cover spans of it with
 * advice on editing. Units without an id or a positive length are dropped first, and the plan is
 * then accepted if one remains and the stored status is 'ready'. The nested readers fill in
 * defaults, so that consumers can use the result without checking most levels.
 */
import { oneOf, roundedNumber, toFiniteNumber, toTrimmedString, trimmedTextList } from '../fields';
import { constant, documentOf, each, listOf, recordOf, sequenceNumber } from '../schema';
import { normalizeAudioProfile } from './audioProfile';
import { hasLength, normalizeMusicMode, normalizeShotCountRange, spanFields } from './productionOptions';

/**
 * Keeps an unknown tempo as null, so that it can be told apart from a measured number.
 */
const bpmOrNull = (value: unknown): number | null =>
  value === null || value === undefined ? null : toFiniteNumber(value);

/**
 * The primary tempo and the interpreted one are read separately, and either may be null while the
 * other is set.
 */
const readGlobalProfile = recordOf({
  primary_tempo_bpm: bpmOrNull,
  tempo_confidence: toFiniteNumber,
  tempo_interpretation: recordOf({
    bpm: bpmOrNull,
    confidence: toFiniteNumber,
    ...each(toTrimmedString, ['reliability', 'statement']),
  }),
  ...each(toTrimmedString, [
    'overall_energy_arc',
    'rhythm_character',
    'structure_summary',
    'editing_strategy',
    'continuity_strategy',
  ]),
  quality_warnings: trimmedTextList,
});

/**
 * An unrecognized pacing becomes 'medium'. The span isn't checked here but in the plan's filter,
 * so this reader alone can return a unit that runs from 5 to 5.
 */
const readUnit = recordOf({
  unit_id: toTrimmedString,
  sequence: sequenceNumber,
  ...spanFields,
  boundary: recordOf({ anchor_ids: trimmedTextList, confidence: toFiniteNumber }),
  music_role_confidence: toFiniteNumber,
  ...each(toTrimmedString, [
    'music_role',
    'role_evidence',
    'audio_summary',
    'music_interpretation',
    'structural_function',
    'rhythm_guidance',
    'dynamic_guidance',
    'lyric_function',
    'entry_state',
    'exit_state',
    'transition_guidance',
  ]),
  editing_affordance: recordOf({
    pacing: oneOf(['slow', 'fast'], 'medium'),
    recommended_shot_count: normalizeShotCountRange,
    ...each(toTrimmedString, ['continuity_bias', 'cut_policy']),
  }),
  priority_cue_ids: trimmedTextList,
  audio_profile: normalizeAudioProfile,
});

/**
 * The status is tested on the source because the plan's own is the constant 'ready'; testing that
 * one would let a stored draft through.
 */
export const normalizeMusicDirectionPlan = documentOf(
  'music-direction-v2',
  recordOf({
    status: constant('ready'),
    source_fingerprint: toTrimmedString,
    music_mode: normalizeMusicMode,
    duration_ms: roundedNumber,
    global_profile: readGlobalProfile,
    units: listOf(readUnit, (unit) => unit.unit_id && hasLength(unit)),
  }),
  (plan, source) => source.status === 'ready' && plan.units.length > 0,
);

export type MusicDirectionUnit = ReturnType<typeof readUnit>;
/** @public How the music moves, and what that means for the editing. */
export type MusicDirectionPlan = NonNullable<ReturnType<typeof normalizeMusicDirectionPlan>>;
