import { goToStep } from '../store/navigation';
import { saveDraft } from '../store/projectSaver';
import { updateOpenProject } from '../store/projectSync';
import { watchScope } from '../store/scope';
import { mvText } from '../store/texts';
import type { Workspace } from '../store/workspace';
import { selectedReadyStoryboards } from '../storyboards/actions/selection';
import { generateSelected } from './clipRequests';

export async function submitSelectedClips(workspace: Workspace): Promise<void> {
  if (workspace.get().clipsSubmitting) return;
  const selectedStoryboards = selectedReadyStoryboards(workspace.get()).map(({ id }) => id);
  if (selectedStoryboards.length === 0) {
    workspace.set({ storyboardError: mvText('err_storyboard_selection_required') });
    return;
  }
  const isCurrent = watchScope(workspace);
  workspace.set({ selectedStoryboards, storyboardError: '' });
  goToStep(workspace, 4);
  void saveDraft(workspace);
  try {
    const tasks = await generateSelected(workspace);
    if (tasks.length > 0 && isCurrent()) await updateOpenProject(workspace, { currentStep: 4 });
  } catch {
    // On a branch's first submission the page is still on the third step, which doesn't show the clip error
    // line.
    if (isCurrent()) workspace.set({ storyboardError: workspace.get().clipError });
  }
}
