import { toTrimmedString, trimmedTextList } from '../fields';
import { aliased, documentOf, each, listOf, recordOf, sequenceNumber } from '../schema';
import type { MvSegment } from '../song/segmentPlan';
import { normalizeAudioProfile } from './audioProfile';
import {
  branchPlanFields,
  clipInputFields,
  DEFAULT_TOLERANCE_MS,
  hasLength,
  normalizeShotCountRange,
  STORY_FIELDS,
  spanFields,
} from './productionOptions';

export const SEGMENT_BOUNDARY_STEP_MS = 50;

const readSegment = recordOf({
  segment_id: aliased('id', toTrimmedString),
  sequence: sequenceNumber,
  ...spanFields,
  ...each(toTrimmedString, ['visual_description', 'scene_id', ...STORY_FIELDS]),
  shot_count_range: normalizeShotCountRange,
  must_hit_cue_ids: trimmedTextList,
  audio_profile: normalizeAudioProfile,
  ...clipInputFields,
});

export const normalizeBeatSegmentPlan = documentOf(
  'beat-segment-v1',
  recordOf({
    ...branchPlanFields,
    segments: listOf(
      readSegment,
      (segment) => segment.segment_id && segment.visual_description && hasLength(segment),
    ),
  }),
  (plan) => plan.segments.length > 0,
);

export type BeatSegment = ReturnType<typeof readSegment>;
/** The cut of a branch's song into video segments, which the user may adjust. */
export type BeatSegmentPlan = NonNullable<ReturnType<typeof normalizeBeatSegmentPlan>>;

export const counterpartIn = (
  reference: BeatSegmentPlan | null,
  segment: BeatSegment,
): BeatSegment | undefined => reference?.segments.find((other) => other.segment_id === segment.segment_id);

/** Whether the user has changed nothing of one plan compared with the other. */
export const hasSameCut = (one: BeatSegmentPlan | null, other: BeatSegmentPlan | null): boolean => {
  const [own, others] = [one, other].map((plan) =>
    JSON.stringify(
      plan?.segments.map((segment) => [segment.start_ms, segment.end_ms, segment.visual_description]),
    ),
  );
  return own === others;
};

const EDITABLE = ['start_ms', 'end_ms', 'visual_description'] as const;

/** A new cut with what the user has changed of the former one. Moved boundaries belong to two segments, which agree. */
export const withSegmentEdits = (
  cut: BeatSegmentPlan,
  edited: BeatSegmentPlan | null,
  former: BeatSegmentPlan | null,
): BeatSegmentPlan => ({
  ...cut,
  segments: cut.segments.map((segment) => {
    const [own, planned] = [edited, former].map((plan) => counterpartIn(plan, segment));
    const edits = EDITABLE.filter((name) => own && planned && own[name] !== planned[name]);
    return { ...segment, ...Object.fromEntries(edits.map((name) => [name, own![name]])) };
  }),
});

/** Takes blank texts from `reference`: a stored segment without one would vanish when it is read. */
export const withoutBlankTexts = (
  plan: BeatSegmentPlan,
  reference: BeatSegmentPlan | null,
): BeatSegmentPlan => ({
  ...plan,
  segments: plan.segments.map((segment) => ({
    ...segment,
    visual_description: segment.visual_description.trim()
      ? segment.visual_description
      : (counterpartIn(reference, segment)?.visual_description ?? ''),
  })),
});

/** Plans with different numbers of segments can't be compared, and count as unchanged. */
export function beatSegmentBoundariesDiffer(
  plan: BeatSegmentPlan | null,
  reference: BeatSegmentPlan | null,
): boolean {
  if (!plan || !reference || plan.segments.length !== reference.segments.length) return false;
  return plan.segments.some((segment) => {
    const original = counterpartIn(reference, segment);
    return original?.start_ms !== segment.start_ms || original.end_ms !== segment.end_ms;
  });
}

export function restoreBeatSegmentBoundaries(
  plan: BeatSegmentPlan,
  reference: BeatSegmentPlan,
): BeatSegmentPlan {
  const segments = plan.segments.map((segment) => {
    const original = counterpartIn(reference, segment);
    return original ? { ...segment, start_ms: original.start_ms, end_ms: original.end_ms } : segment;
  });
  return { ...plan, status: 'draft', segments };
}

export const segmentKey = (segment: BeatSegment | MvSegment): string =>
  'segment_id' in segment ? segment.segment_id : segment.id;

/** @public Either kind of segment in the shape of a segment plan; playback itself reads only the range. */
export function toPreviewSegment(segment: BeatSegment | MvSegment): MvSegment {
  if (!('segment_id' in segment)) return segment;
  return {
    id: segment.segment_id,
    section_id: '',
    start_ms: segment.start_ms,
    end_ms: segment.end_ms,
    anchor_ids: [],
    lyric_range: null,
    energy_level: 0,
    motion_level: 'medium',
    tolerance_ms: DEFAULT_TOLERANCE_MS,
    technical_basis: [],
  };
}
