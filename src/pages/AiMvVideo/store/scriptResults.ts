import { MUSIC_CDN_HOST } from '@/platform/settings';
import { mergeScripts } from '@/services/mv/model/draft/merges';
import type { MvWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import { scriptGenerationRequestId } from '@/services/mv/model/generation/generationInput';
import { scriptsComplete } from '@/services/mv/model/generation/script';
import type { MvProject } from '@/services/mv/model/project/project';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import type { WorkspaceState } from './state';
import type { Changes, Workspace } from './workspace';

export function mergedScripts(state: WorkspaceState, draft: MvWorkflowDraft, project: MvProject): Changes {
  if (draft.generatedScripts.length === 0) return {};
  const scriptId = project.scriptId || draft.selectedScript;
  return {
    generatedScripts: mergeScripts(draft.generatedScripts, state.generatedScripts, MUSIC_CDN_HOST),
    selectedScript: draft.generatedScripts.some(({ id }) => id === scriptId)
      ? scriptId
      : state.selectedScript,
  };
}

/** Takes the scripts that a project carries, unless they are another request's. Tells whether they are complete. */
export function applyScriptResults(
  workspace: Workspace,
  project: MvProject | null,
  { clientRequestId = '', moveToStep = false } = {},
): boolean {
  const draft = resolveProjectWorkflowDraft(project);
  if (!project || !draft) return false;
  if (clientRequestId && clientRequestId !== scriptGenerationRequestId(project.metadata)) return false;

  const { generatedScripts, scriptGenerationInput, musicDirectionPlan } = draft;
  const hasBegun = generatedScripts.length > 0 || scriptGenerationInput?.status === 'pending';
  workspace.set((state) => ({
    ...mergedScripts(state, draft, project),
    scriptGenerationInput,
    musicDirectionPlan,
    step: hasBegun && (moveToStep || project.currentStep >= 2) ? 2 : state.step,
  }));
  return scriptsComplete(generatedScripts);
}
