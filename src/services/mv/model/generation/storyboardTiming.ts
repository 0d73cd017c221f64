/*
 * Turns stored timing into numbers that agree with one another, for a shot's span and for the
 * anchors, subshots and cut points inside it. readStoryboardSpan reads the span on its own, while
 * innerTimingFields is a group of readers to be spread into a larger record. subshotTimeRange
 * converts nothing: it checks values that are already numbers, so a time held as text gives null.
 */
import type { JsonRecord } from '@/lib/values';
import {
  nonNegativeInt,
  optionalNonNegativeInt,
  optionalText,
  positiveInt,
  toFiniteNumber,
  toNumber,
  toText,
} from '../fields';
import { defaultSubshotFocus, normalizeToleranceMs } from '../plans/productionOptions';
import { each, listOf, positionedListOf, recordOf, sequenceNumber, textOr } from '../schema';

/** Older drafts hold seconds only. Where both are stored the milliseconds win. */
export function readStoryboardSpan(stored: JsonRecord) {
  // The ?? chain passes over null and undefined but keeps a stored 0, so a shot at the very start
  // doesn't fall back to its seconds. A start_second of 1.5 becomes 1500.
  const startMs = nonNegativeInt(
    stored.start_ms ?? stored.startMs ?? toNumber(stored.start_second ?? stored.startSecond) * 1000,
  );
  const storedEndMs = stored.end_ms ?? stored.endMs ?? toNumber(stored.end_second ?? stored.endSecond) * 1000;
  // An end before the start is raised to it: 5000 to 3000 becomes 5000 to 5000.
  const endMs = Math.max(startMs, nonNegativeInt(storedEndMs));
  // A stored duration wins even if it differs from the span. Without one, 1500 to 4000 gives 2.5.
  const seconds = stored.duration_seconds ?? stored.durationSeconds ?? (endMs - startMs) / 1000;
  return {
    start_ms: startMs,
    end_ms: endMs,
    start_second: startMs / 1000,
    end_second: endMs / 1000,
    duration_seconds: Math.max(0, toFiniteNumber(seconds)),
  };
}

const readSubshot = recordOf({
  sequence: sequenceNumber,
  target_ms: nonNegativeInt,
  ...each(optionalNonNegativeInt, ['duration_ms', 'start_ms', 'end_ms']),
  focus: textOr(defaultSubshotFocus),
  description: toText,
});
export type MvSubshot = ReturnType<typeof readSubshot>;

const readAnchor = recordOf({
  anchor_id: toText,
  target_ms: nonNegativeInt,
  visual_action: toText,
  tolerance_ms: normalizeToleranceMs,
});

const readCutPoint = recordOf({
  after_sequence: positiveInt,
  // A time that isn't a finite number stays undefined, so that it can't be mistaken for a real cut
  // position.
  at_ms: (value) => (Number.isFinite(toNumber(value)) ? nonNegativeInt(value) : undefined),
  label: textOr(() => '切镜头'),
  cue_id: optionalText,
});

/** The timing of the events within a shot. */
export const innerTimingFields = {
  timing_anchors: listOf(readAnchor, (anchor) => anchor.anchor_id),
  subshots: positionedListOf(readSubshot),
  cut_points: listOf(readCutPoint),
};

const isFiniteNumber = (value: unknown): value is number => Number.isFinite(value);

/** Null unless all three times exist and are consistent. */
export function subshotTimeRange(
  subshot: Partial<Record<'start_ms' | 'end_ms' | 'duration_ms', unknown>>,
): { startMs: number; endMs: number; durationMs: number } | null {
  const { start_ms: startMs, end_ms: endMs, duration_ms: durationMs } = subshot;
  if (!isFiniteNumber(startMs) || !isFiniteNumber(endMs) || !isFiniteNumber(durationMs)) return null;
  // The match is exact: 1000 to 3000 needs a duration of 2000, and 1999 gives null.
  return startMs >= 0 && durationMs > 0 && durationMs === endMs - startMs
    ? { startMs, endMs, durationMs }
    : null;
}
