import type { MvProject } from '@/services/mv/model/project/project';
import { reloadProject } from './hydrate';
import { isHeldBack, saveDraft } from './projectSaver';
import type { Workspace } from './workspace';

/** Saves the open branch before a request that builds on it or leaves it. Throws on failure. */
export async function saveBranchWork(workspace: Workspace, project: MvProject): Promise<void> {
  // Otherwise images that were finished since the last poll would be saved as pending.
  if (isHeldBack(workspace.get())) await reloadProject(workspace, project.id);
  const failure = await saveDraft(workspace, {
    currentStep: project.currentStep === 1 ? 2 : project.currentStep,
    scriptId: workspace.get().selectedScript || project.scriptId,
  });
  if (failure) throw failure;
}
