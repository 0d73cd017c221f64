import type { MvStoryboard } from '../generation/storyboard';
import { buildStoryboardVersionSnapshot } from '../generation/storyboardEdits';
import type { MvClipSetting } from './clipSettings';
import type { MvVersionDraft } from './versionDrafts';
import type { MvStoryboardVersion } from './versions';
import type { MvVideoModel } from './videoModel';

export const CLIP_BATCH_SIZE = 24;
export const DEFAULT_VIDEO_MODEL = 'kling-3.0';

export type VersionTarget = Pick<MvVersionDraft, 'operation' | 'versionId' | 'versionNumber'>;

/** Without version fields, so the clip becomes the storyboard's first version. */
export const clipRequest = (storyboardId: string, setting: MvClipSetting) => ({
  storyboard_id: storyboardId,
  mode: setting.mode,
  model: setting.model,
  resolution: setting.resolution,
  duration_seconds: setting.duration_seconds,
  audio_policy: setting.audio_policy,
});

export type ClipRequest = ReturnType<typeof clipRequest>;

export const versionClipRequest = (shot: MvStoryboard, setting: MvClipSetting, target: VersionTarget) => ({
  ...clipRequest(shot.id, setting),
  storyboard_version: buildStoryboardVersionSnapshot(shot),
  storyboard_version_action: target.operation,
  storyboard_version_id: target.versionId,
  storyboard_version_number: target.versionNumber,
});

/** Whether the first version has to be rendered, because it is neither finished nor running. */
export function needsFirstVideo(versions: readonly MvStoryboardVersion[] = []): boolean {
  const first = versions.find(({ number }) => number === 1);
  return !first || (!first.succeededTask && ['failed', 'cancelled'].includes(first.latestTask.status));
}

/** In whole points; null when the model names no price for the resolution. */
export function estimateClipCost(
  setting: Pick<MvClipSetting, 'model' | 'resolution' | 'duration_seconds'>,
  models: readonly MvVideoModel[],
  multiplier = 1,
): number | null {
  const model = models.find(({ id }) => id === setting.model);
  const perSecond = model?.points_per_second_by_resolution?.[setting.resolution];
  if (perSecond === undefined || !Number.isFinite(perSecond)) return null;
  const points = perSecond * setting.duration_seconds * (multiplier > 0 ? multiplier : 1);
  // Rounded first, so that a floating-point error doesn't raise a whole price by one.
  return Math.ceil(Number(points.toFixed(6)));
}
