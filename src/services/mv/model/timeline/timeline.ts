/*
 * Reads the clips placed over a song, computes how long they play and moves old clips to the place
 * their task asked for. Entries that can't be played are dropped while reading, and the rate is
 * limited afterwards. The repair expects such a normalised timeline, because it recognises old
 * clips by the id prefix given during reading.
 */
import { clamp } from '@/lib/numbers';
import { asRecord } from '@/lib/values';
import type { MvClipTask } from '../clips/clipTask';
import { oneOf, optionalNumber, toNumber, toTrimmedString } from '../fields';
import { anyCase, anyCaseIfMissing, each, positionedListOf, recordOf } from '../schema';

export const MIN_PLAYBACK_RATE = 0.5;
export const MAX_PLAYBACK_RATE = 2;

const LEGACY_ID_PREFIX = 'legacy-';
const SAME_TIME_SECONDS = 0.001;
const SAME_LENGTH_SECONDS = 0.05;

/** A clip placed over the song. Times are in seconds; the trims count from the start of the clip's video. */
export interface MvTimelineClip {
  clip_id: string;
  task_id: string;
  storyboard_id: string;
  start: number;
  track: 0 | 1;
  trim_in: number;
  trim_out: number;
  playback_rate: number;
}

const readClip = recordOf({
  ...each(anyCase(toTrimmedString), ['clip_id', 'task_id', 'storyboard_id']),
  start: toNumber,
  // Text such as "1" counts too; anything else lands on track 0.
  track: (value) => (toNumber(value) === 1 ? 1 : 0),
  ...each(
    anyCaseIfMissing((value) => toNumber(value ?? 0)),
    ['trim_in', 'trim_out'],
  ),
  playback_rate: anyCaseIfMissing((value) => toNumber(value ?? 1)),
});

/**
 * The order of the trims guarantees a positive length. A negative start is allowed.
 */
const isPlayable = (clip: MvTimelineClip): boolean =>
  Boolean(clip.task_id && clip.storyboard_id) &&
  [clip.start, clip.trim_in, clip.trim_out, clip.playback_rate].every(Number.isFinite) &&
  clip.trim_out > clip.trim_in;

const readPlayableClips = positionedListOf((value, index): MvTimelineClip => {
  const clip = readClip(value);
  // The position in the list keeps ids distinct when one task was placed several times.
  return { ...clip, clip_id: clip.clip_id || `${LEGACY_ID_PREFIX}${clip.task_id}-${index}` };
}, isPlayable);

export const clampRate = (rate: number): number => clamp(rate, MIN_PLAYBACK_RATE, MAX_PLAYBACK_RATE);

/** Keeps the stored order and overlaps. */
export const normalizeClipTimeline = (value: unknown): MvTimelineClip[] =>
  readPlayableClips(value).map((clip) => ({ ...clip, playback_rate: clampRate(clip.playback_rate) }));

/**
 * A faster rate shortens the clip: 6 seconds of video at rate 2 take 3 seconds of the song. A rate
 * of 0 counts as 1, and the limits rule out a division by zero.
 */
export const clipPlayedDuration = (clip: MvTimelineClip): number =>
  (clip.trim_out - clip.trim_in) / clampRate(clip.playback_rate || 1);

export const clipEndTime = (clip: MvTimelineClip): number => clip.start + clipPlayedDuration(clip);

function moveToRequestedPlace(clip: MvTimelineClip, tasks: readonly MvClipTask[]): MvTimelineClip {
  // A clip with a stored id was placed on purpose, and one with a trimmed start was edited, so
  // both stay.
  if (!clip.clip_id.startsWith(LEGACY_ID_PREFIX) || Math.abs(clip.trim_in) > SAME_TIME_SECONDS) return clip;
  const task = tasks.find(({ id }) => id === clip.task_id);
  const request = asRecord(task?.request_payload);
  const start = optionalNumber(request.timeline_start);
  const seconds = optionalNumber(task?.duration_seconds);
  // Without the task's length there is no telling whether the clip was trimmed, so it stays where
  // it is.
  if (start === undefined || seconds === undefined) return clip;
  // A trimmed clip was placed by the user, so it isn't moved.
  if (Math.abs(clip.trim_out - clip.trim_in - seconds) > SAME_LENGTH_SECONDS) return clip;

  // The clip keeps its track if the request names neither 0 nor 1.
  const track = oneOf([0, 1], clip.track)(optionalNumber(request.timeline_track));
  const isInPlace = Math.abs(clip.start - start) <= SAME_TIME_SECONDS && clip.track === track;
  // An unmoved clip must be returned as the same object, because `repairLegacyTimeline` finds
  // changes by comparing identity. A copy would be reported as a correction.
  return isInPlace ? clip : { ...clip, start: Math.max(0, start), track };
}

/** Older versions stored no positions. Their clips get the positions from their requests. */
export function repairLegacyTimeline(
  timeline: MvTimelineClip[],
  tasks: readonly MvClipTask[],
): { timeline: MvTimelineClip[]; corrected: boolean } {
  const repaired = timeline.map((clip) => moveToRequestedPlace(clip, tasks));
  const corrected = repaired.some((clip, index) => clip !== timeline[index]);
  return { timeline: corrected ? repaired : timeline, corrected };
}
