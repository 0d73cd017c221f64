import type { MvGenerationInput } from '@/services/mv/model/generation/generationInput';
import { currentWorkflowDraft, metadataWithDraft } from '../../store/draft';
import { patchProject } from '../../store/projectSync';
import { mvText } from '../../store/texts';
import type { Changes, Workspace } from '../../store/workspace';

/** Saves the project back on its first step, without scripts. */
export async function saveFailedGeneration(workspace: Workspace, input: MvGenerationInput): Promise<void> {
  const state = workspace.get();
  if (!state.project) return;
  const failed = {
    ...currentWorkflowDraft(state),
    generatedScripts: [],
    scriptGenerationInput: input,
  };
  await patchProject(workspace, state.project.id, {
    currentStep: 1,
    scriptId: '',
    metadata: metadataWithDraft(state, failed),
  });
}

export function showFailedGeneration(
  workspace: Workspace,
  input: MvGenerationInput,
  changes: Changes = {},
): void {
  workspace.set({
    ...changes,
    generatedScripts: [],
    scriptGenerationInput: input,
    scriptError: input.errorMessage || mvText('err_script_generate_failed'),
    step: 1,
  });
}
