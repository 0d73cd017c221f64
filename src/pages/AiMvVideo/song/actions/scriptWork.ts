import type { MvProject } from '@/services/mv/model/project/project';
import { saveDraft } from '../../store/projectSaver';
import { NO_SCRIPT_WORK } from '../../store/resets';
import type { Changes, Workspace } from '../../store/workspace';

/** Saves the first step at once, in order with the other saves, and returns the project to it. */
export const saveSongStep = (workspace: Workspace, fields: Partial<MvProject> = {}): void =>
  void saveDraft(workspace, { ...fields, currentStep: 1, scriptId: '' });

/**
 * Applies the changes, discards what was generated from the former settings and returns the project to its
 * first step.
 */
export function discardScriptWork(workspace: Workspace, changes: Changes): void {
  const { selectedScript, project } = workspace.get();
  workspace.set({ ...NO_SCRIPT_WORK, ...changes });
  if (selectedScript || project?.scriptId || (project && project.currentStep > 1)) saveSongStep(workspace);
}

/** Like `discardScriptWork`, but also cancels running generations. */
export function invalidateScriptWork(workspace: Workspace, changes: Changes = {}): void {
  workspace.endRequests(['scriptRequest', 'storyboardRequest']);
  discardScriptWork(workspace, {
    ...changes,
    scriptGenerationInput: null,
    // Cancelled requests no longer reset their own flags.
    scriptRequestRunning: false,
    storyboardLoading: false,
  });
}
