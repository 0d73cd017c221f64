/*
 * Sends changes of a single storyboard to the server and puts the answer in its place. Retries and
 * adjustments share the busy list retryingStoryboardIds, so only one of them runs for a shot at a
 * time. The two change functions at the end build an altered copy and pass it through
 * adjustStoryboard, which shows the new content at once and restores the former one if the server
 * refuses it.
 */
import { isUndecided } from '@/services/api/failures';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { buildStoryboardVersionSnapshot } from '@/services/mv/model/generation/storyboardEdits';
import type { MvGenerationMode, MvMusicAudioInput } from '@/services/mv/model/plans/productionOptions';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import { markBusy } from '../../store/busyIds';
import { pick } from '../../store/draftCells';
import { askToReplaceTexts } from '../../store/question';
import { changedFields, hasNewerTexts } from '../../store/requestFields';
import { scopedRequest } from '../../store/scopedRequest';
import { NO_STORYBOARD_EDIT } from '../../store/storyboardState';
import { failureText, mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { originalStoryboard } from './detailDialog';
import {
  buildStoryboardRequest,
  postStoryboards,
  replaceStoryboard,
  storyboardOfReply,
} from './storyboardRequest';

/**
 * Returns a copy and leaves the image address alone. A last frame is awaited only in
 * 'first_last_frame' mode; in other modes it is 'not_required'.
 */
const withPendingFrames = (storyboard: MvStoryboard): MvStoryboard => ({
  ...storyboard,
  image_status: 'pending',
  image_error: '',
  last_frame_error: '',
  last_frame_status: storyboard.generation_mode === 'first_last_frame' ? 'pending' : 'not_required',
});

export async function retryStoryboardImage(workspace: Workspace, storyboard: MvStoryboard): Promise<void> {
  const { id } = storyboard;
  const state = workspace.get();
  if (state.retryingStoryboardIds.includes(id)) return;
  const body = buildStoryboardRequest(state);
  // Valid inputs clear the error of an earlier attempt. Otherwise the message stays and nothing is
  // sent or marked busy.
  workspace.set({ storyboardError: body ? '' : mvText('err_storyboard_inputs_required') });
  if (!body) return;

  // markBusy runs while these options are built, before the request starts, and the function it
  // returns removes the mark on settling.
  await scopedRequest(workspace, {
    send: () => postStoryboards('retry-image', { ...body, storyboard }, [id, body.image_model]),
    onSuccess(reply) {
      const retried = storyboardOfReply(reply);
      replaceStoryboard(workspace, retried);
      if (!hasReadyImage(retried)) return;
      // The shot may be selected already, so a set keeps its id from appearing twice.
      workspace.set((state) => ({
        selectedStoryboards: [...new Set([...state.selectedStoryboards, retried.id])],
      }));
    },
    onFailure(error) {
      // The server may still be making the frames, so they are shown as pending instead of failed.
      if (isUndecided(error)) return replaceStoryboard(workspace, withPendingFrames(storyboard));
      const image_error = failureText(error, 'err_storyboard_retry_failed');
      // A failed retry doesn't spoil an existing picture: with an image address the former status
      // stays, and only the error text is added.
      const image_status = storyboard.image_url ? storyboard.image_status : 'failed';
      replaceStoryboard(workspace, { ...storyboard, image_status, image_error });
      workspace.set({ storyboardError: image_error });
    },
    onSettled: markBusy(workspace, 'retryingStoryboardIds', id),
  });
}

/** Allows only one change at a time for each storyboard, because the answer replaces the whole storyboard. */
export async function adjustStoryboard(
  workspace: Workspace,
  storyboard: MvStoryboard,
  options: { regenerateImage?: boolean; closeEditor?: boolean; replacesNewerTexts?: boolean } = {},
): Promise<void> {
  const { regenerateImage = false, closeEditor = false, replacesNewerTexts = false } = options;
  const { id } = storyboard;
  const state = workspace.get();
  // Only a save from the editor reports the texts it started from. Once the user has agreed to
  // replace newer ones, they are left out.
  const original = closeEditor && !replacesNewerTexts && originalStoryboard(state, storyboard);
  // Read before the optimistic replacement below, because it is both the rollback copy and one
  // side of the text comparison.
  const former = state.storyboards.find((shot) => shot.id === id);
  if (!former || state.retryingStoryboardIds.includes(id)) return;
  const body = buildStoryboardRequest(state);
  if (!body) return workspace.set({ storyboardEditError: mvText('err_storyboard_inputs_required') });

  const unmark = markBusy(workspace, 'retryingStoryboardIds', id);
  // While storyboardEditBusy is set, closing the dialog doesn't end the open edit.
  workspace.set({ storyboardEditBusy: true, storyboardEditError: '', storyboardError: '' });
  replaceStoryboard(workspace, regenerateImage ? withPendingFrames(storyboard) : storyboard);
  const stored =
    state.project && resolveProjectWorkflowDraft(state.project).storyboards.find((shot) => shot.id === id);
  const texts = buildStoryboardVersionSnapshot(storyboard);
  // The edit is compared with the copy on screen and the one in the saved project, which is
  // missing if there is no project or it lacks this shot.
  const copies = [former, stored].map((shot) => shot && buildStoryboardVersionSnapshot(shot));
  const changed_fields = changedFields(texts, ...copies);
  const json = {
    ...body,
    storyboard,
    changed_fields,
    ...(original && { replaced_texts: pick(buildStoryboardVersionSnapshot(original), changed_fields) }),
    regenerate_image: regenerateImage,
  };
  const content = [id, texts, regenerateImage, body.image_model];
  await scopedRequest(workspace, {
    send: () => postStoryboards('adjust', json, content),
    onSuccess(reply) {
      const adjusted = storyboardOfReply(reply);
      replaceStoryboard(workspace, adjusted);
      // Removes the clip setting, so that it is determined again for the new content.
      const { [adjusted.id]: _outdated, ...clipSettings } = workspace.get().clipSettings;
      // Read anew, since another edit may have been opened during the request. That one must stay
      // open.
      const isStillEdited = closeEditor && workspace.get().editDraft?.id === id;
      workspace.set({ clipSettings, ...(isStillEdited && NO_STORYBOARD_EDIT) });
    },
    onFailure(error) {
      // Without an answer the change may have arrived: the project poll then fetches the result.
      replaceStoryboard(workspace, isUndecided(error) ? withPendingFrames(storyboard) : former);
      // Newer texts lead to a question instead of an error. Agreeing sends the same storyboard
      // again with the same options, except that replaced_texts is omitted.
      if (hasNewerTexts(error))
        return askToReplaceTexts(
          workspace,
          () => void adjustStoryboard(workspace, storyboard, { ...options, replacesNewerTexts: true }),
        );
      const text = failureText(error, 'err_storyboard_adjust_failed');
      workspace.set({ storyboardEditError: text, storyboardError: text });
    },
    onSettled() {
      workspace.set({ storyboardEditBusy: false });
      unmark();
    },
  });
}

export async function changeGenerationMode(
  workspace: Workspace,
  storyboard: MvStoryboard,
  mode: MvGenerationMode,
): Promise<void> {
  // Choosing the current mode sends nothing. A real change regenerates the image, as the mode
  // decides whether a last frame is needed.
  if (mode === storyboard.generation_mode) return;
  await adjustStoryboard(workspace, { ...storyboard, generation_mode: mode }, { regenerateImage: true });
}

/**
 * Derives the enabled flag from the purpose, so that the two can't disagree, and keeps the former
 * reason.
 */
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
  // Both fields are compared: if a stored flag doesn't match its purpose, choosing the same
  // purpose again still sends the corrected pair. The frames aren't regenerated for this change.
  if (music_audio_input.enabled === current.enabled && purpose === current.purpose) return;
  await adjustStoryboard(workspace, { ...storyboard, music_audio_input });
}
