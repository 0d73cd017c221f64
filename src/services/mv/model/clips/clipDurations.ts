import { toFiniteNumber } from '../fields';
import type { MvStoryboard } from '../generation/storyboard';
import type { MvVideoModel } from './videoModel';

export const MIN_CLIP_SECONDS = 5;
export const MAX_CLIP_SECONDS = 15;

/** Partial, because the clip rules are also applied to version snapshots and half-edited shots. */
export type ClipStoryboard = Partial<MvStoryboard>;

function lengthOf(start = Number.NaN, end = Number.NaN): number {
  return Math.max(0, toFiniteNumber(end - start));
}

const storyboardSpanMs = (shot: ClipStoryboard): number =>
  lengthOf(shot.start_ms, shot.end_ms) || Math.round(lengthOf(shot.start_second, shot.end_second) * 1000);

export const requiredClipSeconds = (shot: ClipStoryboard): number =>
  Math.max(1, Math.ceil(storyboardSpanMs(shot) / 1000 || toFiniteNumber(shot.duration_seconds)));

/** The length of the audio that drives the clip. */
export function referenceAudioMs(shot: ClipStoryboard): number {
  const audio = shot.reference_audio_assets?.[0];
  if (audio) return lengthOf(audio.trim_start_ms, audio.trim_end_ms) || lengthOf(0, audio.duration_ms);
  return shot.music_audio_input?.enabled ? storyboardSpanMs(shot) : 0;
}

/** The model's clip lengths that cover the shot, ascending. */
export function compatibleClipDurations(
  model: MvVideoModel | null | undefined,
  shot: ClipStoryboard,
): number[] {
  const shortest = Math.max(MIN_CLIP_SECONDS, requiredClipSeconds(shot));
  return (model?.durations ?? [])
    .filter((seconds) => Number.isInteger(seconds) && seconds >= shortest && seconds <= MAX_CLIP_SECONDS)
    .sort((a, b) => a - b);
}

/** The earlier entry wins a tie; 0 for an empty list. */
export const closestDuration = (durations: readonly number[], target: number): number =>
  durations.reduce(
    (best, seconds) => (Math.abs(seconds - target) < Math.abs(best - target) ? seconds : best),
    durations[0] ?? 0,
  );
