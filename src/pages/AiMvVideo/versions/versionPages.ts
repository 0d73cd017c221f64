import type { MvClipSetting } from '@/services/mv/model/clips/clipSettings';
import type { MvClipTask } from '@/services/mv/model/clips/clipTask';
import type { MvVersionDraft } from '@/services/mv/model/clips/versionDrafts';
import type { MvStoryboardVersion } from '@/services/mv/model/clips/versions';
import { type MvStoryboard, normalizeStoryboards } from '@/services/mv/model/generation/storyboard';
import { normalizeAudioPolicy } from '@/services/mv/model/plans/productionOptions';
import { omitUndefined } from '@/services/mv/model/schema';
import { pick } from '../store/draftCells';

/** A submitted version, or the saved draft of a new one, which has no tasks yet. */
export type VersionPage = Pick<MvStoryboardVersion, 'id' | 'number' | 'tasks'> &
  Partial<Pick<MvStoryboardVersion, 'latestTask' | 'succeededTask'>> & { snapshot: object };

/** Fields that belong to the storyboard, and are the same for all of its versions. */
const MEDIA_FIELDS = [
  'image_url',
  'image_status',
  'reference_image_urls',
  'reference_image_assets',
  'reference_audio_assets',
  'reference_video_assets',
  'last_frame_url',
  'last_frame_asset',
  'last_frame_status',
] as const;

export const withMediaOf = (storyboard: MvStoryboard, copy: MvStoryboard): MvStoryboard =>
  omitUndefined({ ...copy, ...pick(storyboard, MEDIA_FIELDS) });

/** The storyboard with the texts of a version. */
export function withVersionTexts(storyboard: MvStoryboard, texts: object): MvStoryboard {
  const overlaid = { ...storyboard, ...texts, ...pick(storyboard, ['id', 'sequence', ...MEDIA_FIELDS]) };
  return normalizeStoryboards([overlaid])[0] ?? storyboard;
}

/** The id of a drafted new version that hasn't been submitted, or an empty string. */
export const unsavedVersionId = (
  versions: readonly VersionPage[],
  draft: MvVersionDraft | undefined,
): string =>
  draft?.operation === 'create' && !versions.some(({ id }) => id === draft.versionId) ? draft.versionId : '';

export function versionPagesOf(
  versions: readonly VersionPage[],
  draft: MvVersionDraft | undefined,
): readonly VersionPage[] {
  if (!draft || !unsavedVersionId(versions, draft)) return versions;
  const page = { id: draft.versionId, number: draft.versionNumber, tasks: [], snapshot: draft.storyboard };
  return [...versions, page].sort((a, b) => a.number - b.number);
}

export const draftAppliesTo = (draft: MvVersionDraft, version: VersionPage): boolean =>
  (draft.operation === 'replace' ? draft.baseVersionId : draft.versionId) === version.id;

export const shownTaskOf = (version: VersionPage): MvClipTask | undefined =>
  version.succeededTask ?? version.latestTask;

/** The settings that a task was rendered with. Missing values come from `fallback`. */
export const settingOfTask = (task: MvClipTask | undefined, fallback: MvClipSetting): MvClipSetting => ({
  model: task?.model || fallback.model,
  mode: fallback.mode,
  resolution: task?.resolution || fallback.resolution,
  duration_seconds: task?.duration_seconds || fallback.duration_seconds,
  audio_policy: normalizeAudioPolicy(task?.request_payload?.audio_policy),
});
