import { mvBranchPath, mvRequest } from '@/services/mv/mvRequest';
import { generateBeatSegmentPlan } from '../../production/productionRequests';
import { saveBranchWork } from '../../store/branchWork';
import { hydrateWorkflowFromProject } from '../../store/hydrate';
import { applyServerProject } from '../../store/projectSync';
import { failureText, mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { CLOSED_SCRIPT_DIALOG } from './scriptEditor';

export async function enterScriptBranch(workspace: Workspace, scriptId: string): Promise<void> {
  const state = workspace.get();
  const { project } = state;
  if (!project || state.branchSwitching) return;
  const branch = project.branches.find((candidate) => candidate.scriptId === scriptId);
  if (!branch) return workspace.set({ scriptError: mvText('branch_not_ready') });

  if (branch.id !== project.activeBranchId) {
    // Not the scope: a poll may already bring the new branch while the switch is on its way.
    const isCurrent = workspace.tokens.opening.watch();
    workspace.set({ branchSwitching: true, scriptError: '' });
    try {
      if (project.activeBranchId) await saveBranchWork(workspace, project);
      const reply = await mvRequest(`${mvBranchPath(project.id, branch.id)}/activate`, { method: 'POST' });
      const switched = applyServerProject(workspace, reply.project, isCurrent);
      if (!isCurrent()) return;
      if (!switched) throw new Error('The reply holds no project.');
      hydrateWorkflowFromProject(workspace, switched);
    } catch (error) {
      if (isCurrent())
        workspace.set({ branchSwitching: false, scriptError: failureText(error, 'branch_switch_failed') });
      return;
    }
  }
  workspace.set({ ...CLOSED_SCRIPT_DIALOG, selectedScript: scriptId, step: 2 });
  await generateBeatSegmentPlan(workspace);
}
