import { updateOpenProject } from '../../store/projectSync';
import { NO_SCRIPT_WORK } from '../../store/resets';
import type { Changes, Workspace } from '../../store/workspace';

/** Applies the changes, drops what was made from the former settings and takes the project back to its first step. */
export function discardScriptWork(workspace: Workspace, changes: Changes): void {
  const { selectedScript, project } = workspace.get();
  workspace.set({ ...NO_SCRIPT_WORK, ...changes });
  if (selectedScript || project?.scriptId || (project && project.currentStep > 1)) {
    void updateOpenProject(workspace, { currentStep: 1, scriptId: '' });
  }
}

/** Also abandons the generations that are under way. */
export function invalidateScriptWork(workspace: Workspace, changes: Changes = {}): void {
  workspace.endRequests(['scriptRequest', 'storyboardRequest']);
  discardScriptWork(workspace, {
    ...changes,
    scriptGenerationInput: null,
    // The abandoned requests no longer clear their own flags.
    scriptRequestRunning: false,
    storyboardLoading: false,
  });
}
