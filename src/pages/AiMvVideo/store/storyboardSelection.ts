import { isVideoModelCompatible } from '@/services/mv/model/clips/compatibility';
import type { MvVideoModel } from '@/services/mv/model/clips/videoModel';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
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

/** Deselects shots that can't become a video, and selects those that become ready during a design request. */
export const keepStoryboardSelectionValid: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [
      state.storyboards,
      state.videoModels,
      state.selectedStoryboards,
      state.storyboardLoading,
      state.clipSettings,
    ],
    (state) => {
      if (state.storyboards.length === 0) return workspace.set({ selectedStoryboards: [], clipSettings: {} });
      // Until the models have arrived no shot would qualify, and the stored selection would be lost.
      if (state.videoModels.length === 0) return;
      const ready = readyStoryboardIds(state);
      const kept = state.selectedStoryboards.filter((id) => ready.includes(id));
      workspace.set({
        selectedStoryboards: state.storyboardLoading ? [...new Set([...kept, ...ready])] : kept,
      });
    },
  );
