/*
 * Decides whether a video model can render a shot and which modes and resolutions it may use for
 * it. One function runs the checks in a fixed order and returns the first failure as a text key;
 * the yes-or-no test is derived from it, so the two can't disagree. The other functions narrow a
 * model's modes and resolutions to the shot's materials and pick defaults from what is left.
 */
import type { MvGenerationMode } from '../plans/productionOptions';
import {
  type ClipStoryboard,
  compatibleClipDurations,
  MIN_CLIP_SECONDS,
  requiredClipSeconds,
} from './clipDurations';
import { type MvVideoModel, referenceImageLimit, supportedVideoModes } from './videoModel';

export const DEFAULT_CLIP_RESOLUTION = '720p';

/** Null when no audio drives the clip. */
function audioPurposeOf(shot: ClipStoryboard) {
  // Only the first audio asset counts. It drives the clip even when the music input is switched
  // off.
  const audio = shot.reference_audio_assets?.[0];
  if (!audio && !shot.music_audio_input?.enabled) return null;
  return audio?.purpose || shot.music_audio_input?.purpose || 'lip_sync';
}

/** The text key of the first reason why the model can't render the shot; empty when it can. */
export function videoModelIncompatibility(model: MvVideoModel, shot: ClipStoryboard) {
  const mode = shot.generation_mode ?? 'first_frame';
  // An empty URL list falls through to the assets, because its length is 0.
  const imageCount = shot.reference_image_urls?.length || shot.reference_image_assets?.length || 0;
  const audioPurpose = audioPurposeOf(shot);
  const hasVideo = Boolean(shot.reference_video_assets?.length);

  // The order of the checks decides which reason is shown when several apply.
  if (model.configured === false) return 'video_model_unconfigured';
  if (!supportedVideoModes(model).includes(mode)) return 'video_model_mode_incompatible';
  // A shot of 3 seconds is refused even if the model offers 5, because the shot itself must need
  // at least 5.
  if (requiredClipSeconds(shot) < MIN_CLIP_SECONDS || compatibleClipDurations(model, shot).length === 0) {
    return 'video_model_duration_incompatible';
  }
  if (shot.production_mode?.shot_structure === 'multi_shot' && !model.capabilities.includes('multi_shot')) {
    return 'video_model_multishot_incompatible';
  }
  if (mode === 'reference_image' && (imageCount === 0 || imageCount > referenceImageLimit(model))) {
    return 'video_model_reference_count_incompatible';
  }
  if (audioPurpose === 'lip_sync' && !model.supports_lip_sync) return 'video_model_audio_incompatible';
  // A purpose other than lip sync is treated as following the beat, which is a separate ability of
  // the model.
  if (audioPurpose && audioPurpose !== 'lip_sync' && !model.supports_music_beat_sync) {
    return 'video_model_beat_incompatible';
  }
  if (hasVideo && !model.supports_reference_videos) return 'video_model_video_input_incompatible';

  const hasLastFrame = mode === 'first_last_frame';
  // These providers can support each input alone and still refuse the combination, so this comes
  // after the single checks.
  const inputsConflict =
    (model.provider === 'minimax' && (audioPurpose || hasVideo) && hasLastFrame) ||
    (model.provider === 'kling' && hasVideo && (hasLastFrame || imageCount > 0));
  return inputsConflict ? 'video_model_multimodal_frame_conflict' : '';
}

export const isVideoModelCompatible = (model: MvVideoModel, shot: ClipStoryboard): boolean =>
  videoModelIncompatibility(model, shot) === '';

/**
 * The last-frame mode is offered only once the shot has a last frame; the other modes don't depend
 * on the shot.
 */
export const availableVideoModes = (
  model: MvVideoModel | null | undefined,
  shot: ClipStoryboard,
): MvGenerationMode[] =>
  supportedVideoModes(model).filter((mode) => mode !== 'first_last_frame' || shot.last_frame_url);

export function defaultVideoMode(model: MvVideoModel, shot: ClipStoryboard): MvGenerationMode {
  // The planned mode is used even while its last frame is still being generated.
  if (shot.generation_mode && supportedVideoModes(model).includes(shot.generation_mode))
    return shot.generation_mode;
  // From here on the shot has no planned mode that the model supports, so its materials decide.
  const available = availableVideoModes(model, shot);
  if (available.includes('reference_image') && shot.reference_image_urls?.length) return 'reference_image';
  return available.includes('first_frame') ? 'first_frame' : (available[0] ?? 'first_frame');
}

export function allowedClipResolutions(model: MvVideoModel, shot: ClipStoryboard): string[] {
  // For this provider, audio that drives the clip excludes 4K, in either letter case.
  const allows4k = model.provider !== 'kling' || !audioPurposeOf(shot);
  return model.resolutions.filter((resolution) => allows4k || resolution.toLowerCase() !== '4k');
}

/**
 * Gives an empty string when no resolution is allowed.
 */
export const defaultClipResolution = (resolutions: readonly string[]): string =>
  resolutions.includes(DEFAULT_CLIP_RESOLUTION) ? DEFAULT_CLIP_RESOLUTION : (resolutions[0] ?? '');
