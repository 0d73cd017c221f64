import type { MvGenerationInput } from '@/services/mv/model/generation/generationInput';
import { mvText } from '../../store/texts';
import type { Changes, Workspace } from '../../store/workspace';

/** Back to the first step, without scripts. */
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
