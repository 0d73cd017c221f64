import { compatibleClipDurations } from '@/services/mv/model/clips/clipDurations';
import type { MvClipSetting } from '@/services/mv/model/clips/clipSettings';
import { allowedClipResolutions, videoModelIncompatibility } from '@/services/mv/model/clips/compatibility';
import { type MvVideoModel, supportsNativeAudio } from '@/services/mv/model/clips/videoModel';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';

export const referenceImageCount = (shot: MvStoryboard): number =>
  shot.reference_image_urls.length || shot.reference_image_assets.length;

const hasReadyLastFrame = (shot: MvStoryboard): boolean =>
  shot.last_frame_status === 'ready' && Boolean(shot.last_frame_url);

export const hasFailedFrame = (shot: MvStoryboard): boolean =>
  shot.image_status === 'failed' || shot.last_frame_status === 'failed';

export const hasRequiredTexts = (shot: MvStoryboard): boolean =>
  Boolean(shot.title.trim() && shot.final_text.trim());

/** The text key of the reason why the model can't render the shot with this setting; empty if it can. */
export function unusableReason(model: MvVideoModel, shot: MvStoryboard, setting: MvClipSetting) {
  const lacksAudio = setting.audio_policy === 'sfx_only' && !supportsNativeAudio(model);
  return videoModelIncompatibility(model, shot) || (lacksAudio ? 'video_model_sfx_incompatible' : '');
}

/**
 * Used by the cards. Unlike the check for the selection, it includes the audio policy and the reference
 * assets.
 */
export const canMakeVideo = (
  shot: MvStoryboard,
  setting: MvClipSetting,
  models: readonly MvVideoModel[],
): boolean =>
  hasReadyImage(shot) &&
  (shot.generation_mode !== 'first_last_frame' || hasReadyLastFrame(shot)) &&
  models.some((model) => !unusableReason(model, shot, setting));

/** Whether an edited version can be rendered with exactly this setting. */
export function canSubmitVersion(
  edited: MvStoryboard,
  setting: MvClipSetting,
  models: readonly MvVideoModel[],
): boolean {
  const model = models.find(({ id }) => id === setting.model);
  return (
    model !== undefined &&
    hasRequiredTexts(edited) &&
    !unusableReason(model, edited, setting) &&
    (edited.generation_mode !== 'first_last_frame' || Boolean(edited.last_frame_url)) &&
    compatibleClipDurations(model, edited).includes(setting.duration_seconds) &&
    allowedClipResolutions(model, edited).includes(setting.resolution)
  );
}
