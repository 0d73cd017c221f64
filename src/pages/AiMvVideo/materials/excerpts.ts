/*
 * Works out which part of a song or video guides a clip, and whether a part chosen by the user is
 * acceptable. The functions are pure: they take the shot with its clip setting and model as an
 * ExcerptUse and return new selections. Suggestions stay within the usual clip lengths, while the
 * check follows the durations of the model. Times are in milliseconds, durations of models and
 * settings in seconds.
 */
import { MAX_CLIP_SECONDS, MIN_CLIP_SECONDS } from '@/services/mv/model/clips/clipDurations';
import type { MvClipSetting } from '@/services/mv/model/clips/clipSettings';
import type { MvVideoModel } from '@/services/mv/model/clips/videoModel';
import type { MvMediaType, MvReferenceMediaAsset } from '@/services/mv/model/generation/referenceAssets';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import type { MvAudioPurpose } from '@/services/mv/model/plans/productionOptions';

export const MIN_EXCERPT_MS = 2000;

export interface MvReferenceMediaCandidate {
  id: string;
  sourceType: MvReferenceMediaAsset['source_type'];
  title: string;
  url: string;
  posterUrl: string;
  /** 0 when unknown. */
  durationMs: number;
}

export interface ReferenceMediaSelection {
  candidate: MvReferenceMediaCandidate;
  trimStartMs: number;
  trimEndMs: number;
  purpose: MvAudioPurpose;
}

/** The shot that an excerpt is for, and how its clip will be rendered. */
export interface ExcerptUse {
  mediaType: MvMediaType;
  storyboard: MvStoryboard;
  setting: MvClipSetting;
  model: MvVideoModel | undefined;
}

/**
 * Without a model, or with one that lists no durations, the length in the setting is the only one
 * allowed. The result is never empty, which matters because Math.min and Math.max of nothing are
 * infinite.
 */
const durationsOf = ({ model, setting }: ExcerptUse): number[] =>
  model?.durations.length ? model.durations : [setting.duration_seconds];

/**
 * The maximum that the picker shows. On confirmation, longer excerpts are accepted too if the model supports
 * them.
 */
export function suggestedMaxSeconds({ model, setting }: ExcerptUse): number {
  const offered = (model?.durations ?? []).filter(
    (seconds) => seconds >= MIN_CLIP_SECONDS && seconds <= MAX_CLIP_SECONDS,
  );
  // The 0 stands in for an empty list and leads on to the setting's duration, then to the general
  // maximum. For durations of 5, 10 and 20 s, 20 is filtered out and 10 is the result.
  return Math.min(MAX_CLIP_SECONDS, Math.max(0, ...offered) || setting.duration_seconds || MAX_CLIP_SECONDS);
}

/**
 * Audio has a fixed minimum, but a video must last at least the model's shortest duration. With
 * durations of 5, 10 and 20 s, audio may take 2 to 20 s and video 5 to 20 s.
 */
export const allowedSeconds = (use: ExcerptUse) => ({
  min: use.mediaType === 'audio' ? MIN_EXCERPT_MS / 1000 : Math.min(...durationsOf(use)),
  max: Math.max(...durationsOf(use)),
});

export function isTrimValid(
  use: ExcerptUse,
  { candidate, trimStartMs, trimEndMs }: ReferenceMediaSelection,
): boolean {
  const { min, max } = allowedSeconds(use);
  const lengthMs = trimEndMs - trimStartMs;
  // Both limits are inclusive. A source of unknown length has durationMs 0, which turns into
  // Infinity so that the end isn't limited by it.
  return lengthMs >= min * 1000 && lengthMs <= max * 1000 && trimEndMs <= (candidate.durationMs || Infinity);
}

/** An excerpt of the project's song begins at the shot's start, any other at 0. */
function excerptOf(
  { storyboard }: ExcerptUse,
  candidate: MvReferenceMediaCandidate,
  seconds: number,
): ReferenceMediaSelection {
  // The song runs along with the whole project, so the shot's start is also the matching position
  // in the song.
  const trimStartMs = candidate.sourceType === 'project_song' ? storyboard.start_ms : 0;
  // The end stops at the source's end if that is known. A shot starting at 8000 ms with 5 s ends
  // at 13000 in a song of 60000 ms.
  const endMs = Math.min(candidate.durationMs || Infinity, trimStartMs + seconds * 1000);
  // The minimum is applied last and so wins over the source's length: a source of 1000 ms gets an
  // end of 2000, which isTrimValid then refuses.
  return {
    candidate,
    trimStartMs,
    trimEndMs: Math.max(trimStartMs + MIN_EXCERPT_MS, endMs),
    purpose: storyboard.music_audio_input.purpose || 'lip_sync',
  };
}

export function selectCandidate(
  use: ExcerptUse,
  candidate: MvReferenceMediaCandidate,
): ReferenceMediaSelection {
  const maxSeconds = suggestedMaxSeconds(use);
  // The length of the clip is preferred, up to the suggested maximum. A setting without a duration
  // gets the maximum itself.
  return excerptOf(use, candidate, Math.min(maxSeconds, use.setting.duration_seconds || maxSeconds));
}

/** The storyboard's current excerpt, or else one of the first candidate. */
export function initialSelection(
  use: ExcerptUse,
  candidates: readonly MvReferenceMediaCandidate[],
): ReferenceMediaSelection | null {
  // The media type picks the list, and only its first asset counts as the current excerpt.
  const current = use.storyboard[`reference_${use.mediaType}_assets`][0];
  const candidate =
    candidates.find(
      ({ id, sourceType }) => id === current?.source_id && sourceType === current.source_type,
    ) ?? candidates[0];
  if (!candidate) return null;
  // Here the limit is the longest duration the model accepts, not the suggested one. This excerpt
  // is also needed when there is a current one, for its purpose.
  const fresh = excerptOf(use, candidate, Math.min(allowedSeconds(use).max, use.setting.duration_seconds));
  if (!current) return fresh;
  // The stored times are kept, except that an end too close to the start is moved: 100 to 1500 ms
  // becomes 100 to 2100.
  return {
    candidate,
    trimStartMs: current.trim_start_ms,
    trimEndMs: Math.max(current.trim_start_ms + MIN_EXCERPT_MS, current.trim_end_ms),
    purpose: current.purpose ?? fresh.purpose,
  };
}
