import { updateOpenProject } from '../../store/projectSync';
import { NO_SCRIPT_WORK } from '../../store/resets';
import type { Changes, Workspace } from '../../store/workspace';

/**
 * Applies the changes, discards what was generated from the former settings and returns the project to its
 * first step.
 */
export function discardScriptWork(workspace: Workspace, changes: Changes): void {
  const { selectedScript, project } = workspace.get();
  workspace.set({ ...NO_SCRIPT_WORK, ...changes });
  if (selectedScript || project?.scriptId || (project && project.currentStep > 1)) {
    void updateOpenProject(workspace, { currentStep: 1, scriptId: '' });
  }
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
