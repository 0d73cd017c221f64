/*
 * Works out which storyboards count as chosen for video and changes that choice in the workspace.
 * The choice is kept as a list of ids, so the selector matches it against the current storyboards
 * on each call.
 */
import { isTaskActive } from '@/services/mv/model/clips/clipTask';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { latestTasks } from '../../clips/selectors';
import type { WorkspaceState } from '../../store/state';
import { canGenerateStoryboardVideo, readyStoryboardIds } from '../../store/storyboardSelection';
import type { Workspace } from '../../store/workspace';

/**
 * A selected shot that can't be rendered yet stays in the selection but is left out here, so the
 * result can be shorter than the selection.
 */
export const selectedReadyStoryboards = (state: WorkspaceState): MvStoryboard[] =>
  state.storyboards
    .filter((shot) => state.selectedStoryboards.includes(shot.id))
    .filter((shot) => canGenerateStoryboardVideo(shot, state.videoModels))
    .sort((a, b) => a.sequence - b.sequence);

export function toggleStoryboardSelection(workspace: Workspace, id: string): void {
  const state = workspace.get();
  if (!readyStoryboardIds(state).includes(id)) return;
  const selected = state.selectedStoryboards;
  workspace.set({
    selectedStoryboards: selected.includes(id) ? selected.filter((other) => other !== id) : [...selected, id],
    storyboardError: '',
  });
}

/** Selects or clears all storyboards. Clearing keeps those whose video is finished or being rendered. */
export function selectAllStoryboards(workspace: Workspace, isChecked: boolean): void {
  const state = workspace.get();
  const isCommitted = (id: string) => {
    const task = latestTasks(state).get(id);
    return task && (isTaskActive(task) || task.status === 'succeeded');
  };
  // Starts from the ready ids, not the earlier selection: with `a` idle and `b` rendering,
  // clearing gives `['b']`.
  workspace.set({
    selectedStoryboards: readyStoryboardIds(state).filter((id) => isChecked || isCommitted(id)),
  });
}
