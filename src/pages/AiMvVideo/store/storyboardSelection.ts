import { isVideoModelCompatible } from '@/services/mv/model/clips/compatibility';
import type { MvVideoModel } from '@/services/mv/model/clips/videoModel';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { isStoryboardPending, storyboardDesignPending } from './selectors';
import type { WorkspaceState } from './state';
import type { WorkspaceRule } from './workspace';

export function canGenerateStoryboardVideo(shot: MvStoryboard, models: readonly MvVideoModel[]): boolean {
  const hasInputs = {
    first_frame: true,
    first_last_frame: shot.last_frame_status === 'ready' && Boolean(shot.last_frame_url),
    reference_image: shot.reference_image_urls.length > 0,
  }[shot.generation_mode];
  return hasReadyImage(shot) && hasInputs && models.some((model) => isVideoModelCompatible(model, shot));
}

export const readyStoryboardIds = ({ storyboards, videoModels }: WorkspaceState): string[] =>
  storyboards.filter((shot) => canGenerateStoryboardVideo(shot, videoModels)).map(({ id }) => id);

const pendingIds = ({ storyboards }: WorkspaceState): string[] =>
  storyboards.filter(isStoryboardPending).map(({ id }) => id);

/**
 * Deselects shots that can't become a video, and selects those of a new design as they arrive, while their images are
 * still being generated.
 */
export const keepStoryboardSelectionValid: WorkspaceRule = (workspace) => {
  let known: string[] = [];
  let designed = '';
  /** Their first images were being drawn, and until then a stored selection leaves them out. */
  let drawn: string[] = [];
  return workspace.watch(
    (state) => [
      state.storyboards,
      state.videoModels,
      state.selectedStoryboards,
      state.storyboardLoading,
      state.storyboardGenerationInput,
      state.clipSettings,
    ],
    (state) => {
      const key = [state.hydrations, state.storyboardGenerationInput?.clientRequestId].join();
      if (state.storyboardLoading || storyboardDesignPending(state)) designed = key;
      if (state.storyboards.length === 0) {
        known = [];
        return workspace.set({ selectedStoryboards: [], clipSettings: {} });
      }
      const undrawn = state.storyboards.filter((shot) => isStoryboardPending(shot) && !shot.image_url);
      drawn = [...new Set([...drawn, ...undrawn.map(({ id }) => id)])];
      // Until the models have arrived no shot would qualify, and the stored selection would be lost.
      if (state.videoModels.length === 0) return;
      const selectable = [...readyStoryboardIds(state), ...pendingIds(state)];
      // Those that are known already may have been deselected by the user.
      const added = selectable.filter(
        (id) => !known.includes(id) && (designed === key || drawn.includes(id)),
      );
      known = state.storyboards.map(({ id }) => id);
      const kept = state.selectedStoryboards.filter((id) => selectable.includes(id));
      workspace.set({ selectedStoryboards: [...new Set([...kept, ...added])] });
    },
  );
};
