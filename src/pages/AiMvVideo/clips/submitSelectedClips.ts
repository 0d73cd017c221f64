import { twoDigits } from '@/lib/numbers';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { goToStep } from '../store/navigation';
import { saveDraft } from '../store/projectSaver';
import { updateOpenProject } from '../store/projectSync';
import { ask } from '../store/question';
import { watchScope } from '../store/scope';
import { isStoryboardPending } from '../store/selectors';
import { mvText } from '../store/texts';
import type { Workspace } from '../store/workspace';
import { selectedReadyStoryboards } from '../storyboards/actions/selection';
import { generateFirstClips } from './clipRequests';

async function submit(workspace: Workspace, ordered: MvStoryboard[]): Promise<void> {
  const isCurrent = watchScope(workspace);
  workspace.set({ storyboardError: '' });
  goToStep(workspace, 4);
  const saving = saveDraft(workspace);
  try {
    const tasks = await generateFirstClips(workspace, ordered);
    if (tasks.length > 0 && isCurrent()) await updateOpenProject(workspace, { currentStep: 4 });
  } catch {
    // On a branch's first submission the page is still on the third step, which doesn't show the clip error
    // line.
    if (!isCurrent()) return;
    workspace.set({ storyboardError: workspace.get().clipError });
    // The save takes in the storyboards that another device has designed instead.
    await saving;
    const { storyboards } = workspace.get();
    const isReplaced = storyboards.every(({ id }) => ordered.every((shot) => shot.id !== id));
    const error = mvText('newer_shots_shown');
    if (isCurrent() && isReplaced) workspace.set({ storyboardError: error, clipError: error });
  }
}

/** Asks first if the order would lack shots whose images are still being generated. */
export async function submitSelectedClips(workspace: Workspace): Promise<void> {
  const state = workspace.get();
  if (state.clipsSubmitting) return;
  const ready = selectedReadyStoryboards(state);
  if (ready.length === 0)
    return workspace.set({ storyboardError: mvText('err_storyboard_selection_required') });
  const missing = state.storyboards.filter(
    (shot) => state.selectedStoryboards.includes(shot.id) && isStoryboardPending(shot),
  );
  if (missing.length === 0) return submit(workspace, ready);
  const shots = missing.map(({ sequence }) => twoDigits(sequence)).join(', ');
  ask(workspace, {
    title: mvText('video_shots_missing_title'),
    message: mvText('video_shots_missing_message', { shots }),
    // Those that were drawn since the question would cost more than the button said.
    proceed: () => void submit(workspace, ready),
  });
}
