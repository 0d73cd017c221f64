import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import type { MvGenerationMode, MvMusicAudioInput } from '@/services/mv/model/plans/productionOptions';
import { markBusy } from '../../store/busyIds';
import { scopedRequest } from '../../store/scopedRequest';
import { NO_STORYBOARD_EDIT } from '../../store/storyboardState';
import { failureText, mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import {
  buildStoryboardRequest,
  postStoryboards,
  replaceStoryboard,
  storyboardOfReply,
} from './storyboardRequest';

export async function retryStoryboardImage(workspace: Workspace, storyboard: MvStoryboard): Promise<void> {
  const { id } = storyboard;
  if (workspace.get().retryingStoryboardIds.includes(id)) return;
  const body = buildStoryboardRequest(workspace.get());
  workspace.set({ storyboardError: body ? '' : mvText('err_storyboard_inputs_required') });
  if (!body) return;

  await scopedRequest(workspace, {
    send: () => postStoryboards('retry-image', { ...body, storyboard }),
    onSuccess(reply) {
      const retried = storyboardOfReply(reply);
      replaceStoryboard(workspace, retried);
      if (!hasReadyImage(retried)) return;
      workspace.set((state) => ({
        selectedStoryboards: [...new Set([...state.selectedStoryboards, retried.id])],
      }));
    },
    onFailure(error) {
      const image_error = failureText(error, 'err_storyboard_retry_failed');
      const failed = (shot: MvStoryboard): MvStoryboard => ({
        ...shot,
        image_status: shot.image_url ? shot.image_status : 'failed',
        image_error,
      });
      workspace.set(({ storyboards }) => ({
        storyboards: storyboards.map((shot) => (shot.id === id ? failed(shot) : shot)),
        storyboardError: image_error,
      }));
    },
    onSettled: markBusy(workspace, 'retryingStoryboardIds', id),
  });
}

const withPendingFrames = (storyboard: MvStoryboard): MvStoryboard => ({
  ...storyboard,
  image_status: 'pending',
  image_error: '',
  last_frame_error: '',
  last_frame_status: storyboard.generation_mode === 'first_last_frame' ? 'pending' : 'not_required',
});

/** After a failure the frames stay pending, so that the project poll brings the server's copy back. */
export async function adjustStoryboard(
  workspace: Workspace,
  storyboard: MvStoryboard,
  { regenerateImage = false, closeEditor = false } = {},
): Promise<void> {
  const body = buildStoryboardRequest(workspace.get());
  if (!body) return workspace.set({ storyboardEditError: mvText('err_storyboard_inputs_required') });

  workspace.set({ storyboardEditBusy: true, storyboardEditError: '' });
  const unmark = regenerateImage ? markBusy(workspace, 'retryingStoryboardIds', storyboard.id) : undefined;
  if (regenerateImage) replaceStoryboard(workspace, withPendingFrames(storyboard));
  await scopedRequest(workspace, {
    send: () => postStoryboards('adjust', { ...body, storyboard, regenerate_image: regenerateImage }),
    onSuccess(reply) {
      const adjusted = storyboardOfReply(reply);
      replaceStoryboard(workspace, adjusted);
      // The setting is resolved afresh for the new content.
      const { [adjusted.id]: _outdated, ...clipSettings } = workspace.get().clipSettings;
      workspace.set({ clipSettings, ...(closeEditor && NO_STORYBOARD_EDIT) });
    },
    onFailure(error) {
      const text = failureText(error, 'err_storyboard_adjust_failed');
      workspace.set({ storyboardEditError: text, storyboardError: text });
    },
    onSettled() {
      workspace.set({ storyboardEditBusy: false });
      unmark?.();
    },
  });
}

export async function changeGenerationMode(
  workspace: Workspace,
  storyboard: MvStoryboard,
  mode: MvGenerationMode,
): Promise<void> {
  if (mode === storyboard.generation_mode) return;
  await adjustStoryboard(workspace, { ...storyboard, generation_mode: mode }, { regenerateImage: true });
}

export const withAudioPurpose = (
  input: MvMusicAudioInput,
  purpose: MvMusicAudioInput['purpose'],
): MvMusicAudioInput => ({
  enabled: purpose !== '',
  purpose,
  reason: input.reason,
});

export async function changeMusicAudioInput(
  workspace: Workspace,
  storyboard: MvStoryboard,
  purpose: MvMusicAudioInput['purpose'],
): Promise<void> {
  const current = storyboard.music_audio_input;
  const music_audio_input = withAudioPurpose(current, purpose);
  if (music_audio_input.enabled === current.enabled && purpose === current.purpose) return;
  await adjustStoryboard(workspace, { ...storyboard, music_audio_input });
}
