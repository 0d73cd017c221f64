import { z } from 'zod';
import { compatibleClipDurations } from '../../../../src/services/mv/model/clips/clipDurations';
import { estimateClipCost } from '../../../../src/services/mv/model/clips/clipRequest';
import { isTaskActive, type MvClipTask } from '../../../../src/services/mv/model/clips/clipTask';
import {
  allowedClipResolutions,
  isVideoModelCompatible,
} from '../../../../src/services/mv/model/clips/compatibility';
import { defaultStoryboardVersionId } from '../../../../src/services/mv/model/clips/versions';
import { hasReadyImage } from '../../../../src/services/mv/model/generation/generatedImage';
import { normalizeStoryboard } from '../../../../src/services/mv/model/generation/storyboard';
import { buildStoryboardVersionSnapshot } from '../../../../src/services/mv/model/generation/storyboardEdits';
import { HttpError } from '../../../contract';
import { field } from '../../../input';
import type { OwnBranch } from '../../../records/mv/branchRequests';
import { storyboardOf } from '../../../records/mv/storyboards';
import { VIDEO_MODELS } from '../../../records/mv/videoModels';
import type { ClipJobInput } from './renderClip';

export const requestedClip = z.object({
  storyboard_id: field.key,
  mode: field.key,
  model: field.key,
  resolution: field.key,
  duration_seconds: z.int(),
  audio_policy: z.enum(['silent', 'sfx_only']).default('silent'),
  storyboard_version: field.object.optional(),
  storyboard_version_action: z.enum(['replace', 'create']).optional(),
  storyboard_version_id: field.key.optional(),
  storyboard_version_number: z.int().min(1).optional(),
});

type RequestedClip = z.infer<typeof requestedClip>;

const versionIdOf = (clip: RequestedClip): string =>
  clip.storyboard_version_id ?? defaultStoryboardVersionId(clip.storyboard_id);

/** After a lost answer, a page repeats its request under a new id, and must not pay for the version twice. */
export function acceptedTaskOf(clip: RequestedClip, tasks: MvClipTask[]): MvClipTask | undefined {
  const wantsAnother = clip.storyboard_version_action === 'replace';
  return tasks.find(
    (task) =>
      task.storyboard_version_id === versionIdOf(clip) &&
      (isTaskActive(task) || (task.status === 'succeeded' && !wantsAnother)),
  );
}

/**
 * Checks and prices a requested clip. `ordinal` is the clip's number within the branch, and `lastFrameUrl` is used
 * only if the version's mode asks for it.
 */
export function planClip(
  { storyboard_version: texts, ...clip }: RequestedClip,
  { ref, script, draft }: OwnBranch,
  ordinal: number,
  lastFrameUrl = '',
) {
  const stored = storyboardOf(draft, clip.storyboard_id);
  if (!hasReadyImage(stored)) throw new HttpError(409, '分镜图尚未生成');
  const shot = normalizeStoryboard({ ...stored, ...texts });
  const model = VIDEO_MODELS.find(({ id }) => id === clip.model);
  const points = estimateClipCost(clip, VIDEO_MODELS);
  const isOffered =
    model &&
    isVideoModelCompatible(model, shot) &&
    compatibleClipDurations(model, shot).includes(clip.duration_seconds) &&
    allowedClipResolutions(model, shot).includes(clip.resolution);
  if (!isOffered || points === null) throw new HttpError(422, '该模型不支持此分镜的设置');

  const hasLastFrame = shot.generation_mode === 'first_last_frame';
  const snapshot = buildStoryboardVersionSnapshot(shot);
  const input: ClipJobInput = {
    seed: `shot-${ref.branchId}-${ordinal}`,
    frames: [stored.image_url, hasLastFrame && lastFrameUrl].flatMap((url) => url || []),
    title: `${script.title} · ${shot.title}`,
    prompt: shot.final_text,
    songTitle: draft.song?.title ?? '',
    model: clip.model,
    seconds: clip.duration_seconds,
    ratio: draft.aspectRatio || '16:9',
    points,
    shouldFail: JSON.stringify(snapshot).includes('#fail'),
  };
  const task = {
    kind: 'clip' as const,
    storyboard_id: stored.id,
    storyboard_version_id: versionIdOf(clip),
    details: {
      model: clip.model,
      resolution: clip.resolution,
      duration_seconds: clip.duration_seconds,
      storyboard_version_number: clip.storyboard_version_number ?? 1,
      storyboard_version_snapshot: snapshot,
      request_payload: { ...clip, public_video_model: clip.model },
    },
  };
  return { input, task };
}
