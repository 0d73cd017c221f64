/*
 * Rebuilds a timeline's transitions from untyped stored data. An element survives if it has a
 * known type, a finite duration and two clips of the timeline that meet; the others are dropped
 * without an error. Clips are looked up by id in a map, and the duration is then fitted to the
 * clip that the transition leads into.
 */
import { asList, asRecord } from '@/lib/values';
import { oneOf, toNumber, toText, toTrimmedString } from '../fields';
import { clipEndTime, clipPlayedDuration, type MvTimelineClip } from './timeline';

export const TRANSITION_TYPES = ['fade', 'wipe-left', 'dissolve', 'zoom'] as const;
export type MvTransitionType = (typeof TRANSITION_TYPES)[number];

const MIN_TRANSITION_SECONDS = 0.2;
const MAX_TRANSITION_SECONDS = 1.5;
/**
 * Tolerance in both directions: a small overlap passes as well as a small gap.
 */
const MAX_GAP_SECONDS = 0.11;

export interface MvTransition {
  id: string;
  from_clip_id: string;
  to_clip_id: string;
  type: MvTransitionType;
  /** In seconds. */
  duration: number;
}

/** Whether one clip ends where the other begins, on whichever track. */
export const clipsMeet = (from: MvTimelineClip, to: MvTimelineClip): boolean =>
  Math.abs(clipEndTime(from) - to.start) <= MAX_GAP_SECONDS;

/**
 * The minimum is applied last, so it wins over a very short clip. For example, 3 s into a clip
 * that plays for 0.84 s becomes 0.84, then 0.8; into one of 0.1 s it becomes 0.2.
 */
function fitDuration(seconds: number, to: MvTimelineClip): number {
  const fitted = Math.max(
    MIN_TRANSITION_SECONDS,
    Math.min(seconds, MAX_TRANSITION_SECONDS, clipPlayedDuration(to)),
  );
  return Math.round(fitted * 10) / 10;
}

/** Keeps the transitions between clips of the timeline that still meet. */
export function normalizeClipTransitions(
  value: unknown,
  timeline: readonly MvTimelineClip[],
): MvTransition[] {
  const clips = new Map(timeline.map((clip) => [clip.clip_id, clip]));
  return asList(value).flatMap((element, index) => {
    const stored = asRecord(element);
    // Stored data may spell the key either way; an empty first spelling falls through to the
    // second.
    const from = clips.get(toTrimmedString(stored.from_clip_id || stored.fromClipId));
    const to = clips.get(toTrimmedString(stored.to_clip_id || stored.toClipId));
    const type = oneOf(TRANSITION_TYPES)(stored.type);
    const seconds = toNumber(stored.duration);
    if (!from || !to || !type || !Number.isFinite(seconds) || !clipsMeet(from, to)) return [];
    // The index in a generated id is the position in the stored list, with dropped elements
    // counted.
    return {
      id: toText(stored.id) || `transition-${index}-${from.clip_id}-${to.clip_id}`,
      from_clip_id: from.clip_id,
      to_clip_id: to.clip_id,
      type,
      duration: fitDuration(seconds, to),
    };
  });
}
