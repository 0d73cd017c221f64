/*
 * Reads the production plan of a branch, whose units describe single clips, and counts the images
 * its storyboards need. Units without an id are dropped, and a plan left with no units reads as
 * null. The count falls back to the segments of the beat plan, which works because both kinds of
 * shot carry a generation_mode.
 */
import {
  oneOf,
  optionalRoundedNumber,
  optionalTrimmedText,
  roundedNumber,
  toTrimmedString,
  trimmedTextList,
} from '../fields';
import { aliased, documentOf, each, listOf, optional, recordOf } from '../schema';
import { normalizeAudioProfile } from './audioProfile';
import type { BeatSegmentPlan } from './beatSegmentPlan';
import {
  branchPlanFields,
  clipInputFields,
  defaultSubshotFocus,
  normalizeProductionMode,
  normalizeShotCountRange,
  STORY_FIELDS,
  spanFields,
} from './productionOptions';

const readSubshot = recordOf({
  // A sequence of 0 counts as missing and becomes the position in the list, starting at 1.
  sequence: (value, index) => roundedNumber(value) || index + 1,
  target_ms: roundedNumber,
  ...each(optionalRoundedNumber, ['duration_ms', 'start_ms', 'end_ms']),
  // The default text uses the list position, not the stored sequence: the second subshot gets the
  // text for 2 even if its sequence is 5.
  focus: (value, index) => toTrimmedString(value) || defaultSubshotFocus(index + 1),
  description: toTrimmedString,
});

/**
 * Units have blank texts where none are stored, but a clip_sequence, clip_count or
 * subshot_count_hint of 0 becomes undefined, so callers must handle their absence.
 */
const readUnit = recordOf({
  unit_id: toTrimmedString,
  music_candidate_id: aliased('unit_id', toTrimmedString),
  ...spanFields,
  ...each(toTrimmedString, ['narrative_purpose', 'visual_event', 'mode_reason', ...STORY_FIELDS]),
  ...each(trimmedTextList, ['must_hit_cue_ids', 'reason_codes', 'material_requirements']),
  shot_count_range: optional(normalizeShotCountRange),
  audio_profile: normalizeAudioProfile,
  ...clipInputFields,
  mode: normalizeProductionMode,
  scene_requirement: recordOf(each(toTrimmedString, ['location_hint', 'state_hint'])),
  subshots: listOf(readSubshot),
  cue_bindings: listOf(
    recordOf({ cue_id: toTrimmedString, subshot_sequence: roundedNumber, phase: toTrimmedString }),
  ),
  fallback: recordOf(each(toTrimmedString, ['shot_structure', 'audio_policy', 'reason'])),
  parent_segment_id: optionalTrimmedText,
  ...each(
    (value) => roundedNumber(value) || undefined,
    ['clip_sequence', 'clip_count', 'subshot_count_hint'],
  ),
  pacing: oneOf(['fast', 'slow', 'medium']),
});

type ProductionUnit = ReturnType<typeof readUnit>;

/** @public Reads one unit outside its plan. */
export function normalizeProductionUnit(value: unknown): ProductionUnit | null {
  // Applies the same id rule as the filter in the plan below; change both together.
  const unit = readUnit(value);
  return unit.unit_id ? unit : null;
}

export const normalizeBranchProductionPlan = documentOf(
  'branch-production-v2',
  recordOf({
    production_plan_contract: optionalTrimmedText,
    ...branchPlanFields,
    units: listOf(readUnit, (unit) => unit.unit_id),
  }),
  (plan) => plan.units.length > 0,
);

/** What each clip of a branch shows, and how it is shot. */
export type BranchProductionPlan = NonNullable<ReturnType<typeof normalizeBranchProductionPlan>>;

/**
 * The number of images that a storyboard generation creates and charges. A last frame is an additional one.
 */
export function countStoryboardImages(
  productionPlan: BranchProductionPlan | null,
  beatSegmentPlan: BeatSegmentPlan | null,
): number {
  // A plan without units has a length of 0, which is falsy, so the segments are counted instead.
  // With neither plan the result is 0.
  const shots = productionPlan?.units.length ? productionPlan.units : (beatSegmentPlan?.segments ?? []);
  // Three shots of which one is 'first_last_frame' give 3 + 1 = 4.
  return shots.length + shots.filter((shot) => shot.generation_mode === 'first_last_frame').length;
}
