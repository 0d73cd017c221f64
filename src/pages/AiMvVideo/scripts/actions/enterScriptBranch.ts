import { isUndecided, repeatIfCut } from '@/services/api/failures';
import { mvBranchPath, mvRequest } from '@/services/mv/mvRequest';
import { generateBeatSegmentPlan } from '../../production/productionRequests';
import { saveBranchWork } from '../../store/branchWork';
import { hydrateWorkflowFromProject, reloadProject } from '../../store/hydrate';
import { applyServerProject } from '../../store/projectSync';
import { failureText, mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { closeScript } from './scriptEditor';

async function planScript(workspace: Workspace, selectedScript: string): Promise<void> {
  closeScript(workspace);
  workspace.set({ selectedScript, scriptError: '', step: 2 });
  await generateBeatSegmentPlan(workspace);
}

export async function enterScriptBranch(workspace: Workspace, scriptId: string): Promise<void> {
  const { project, branchSwitching } = workspace.get();
  if (!project || branchSwitching) return;
  const branch = project.branches.find((candidate) => candidate.scriptId === scriptId);
  if (!branch) return workspace.set({ scriptError: mvText('branch_not_ready') });
  if (branch.id === project.activeBranchId) return planScript(workspace, scriptId);

  // Not `watchScope`: a poll may already open the new branch while the switch is still running.
  const isCurrent = workspace.tokens.opening.watch();
  workspace.set({ branchSwitching: true, scriptError: '' });
  try {
    if (project.activeBranchId) await saveBranchWork(workspace, project);
    const activation = `${mvBranchPath(project.id, branch.id)}/activate`;
    const reply = await repeatIfCut(() => mvRequest(activation, { method: 'POST' }));
    const switched = applyServerProject(workspace, reply.project, isCurrent);
    if (!isCurrent()) return;
    if (!switched) throw new Error('The reply holds no project.');
    hydrateWorkflowFromProject(workspace, switched);
  } catch (error) {
    if (!isCurrent()) return;
    // Without an answer the server may have switched anyway, and would then refuse to save the former branch.
    if (isUndecided(error)) await reloadProject(workspace, project.id, { hydrate: true });
    if (workspace.get().project?.activeBranchId !== branch.id)
      return workspace.set({
        branchSwitching: false,
        scriptError: failureText(error, 'branch_switch_failed'),
      });
  }
  await planScript(workspace, scriptId);
}
