import { startPoller } from '@/lib/async/poller';
import { isScriptGenerationStalled } from '@/services/mv/model/generation/generationInput';
import { scriptsComplete } from '@/services/mv/model/generation/script';
import { draftOfMetadata } from '@/services/mv/projectDraft';
import { reloadProject } from '../../store/hydrate';
import { saveDraft } from '../../store/projectSaver';
import { watchScope } from '../../store/scope';
import { scopeKey, scriptGenerationInFlight } from '../../store/selectors';
import type { WorkspaceState } from '../../store/state';
import { mvText } from '../../store/texts';
import type { WorkspaceRule } from '../../store/workspace';
import { showFailedGeneration } from './failedGeneration';
import { SCRIPT_POLL_INTERVAL_MS } from './generateScripts';

const FIRST_CHECK_DELAY_MS = 900;

const isUnattended = (state: WorkspaceState): boolean =>
  state.draftStatus === 'loaded' && scriptGenerationInFlight(state) && !state.scriptRequestRunning;

function inputsOf(state: WorkspaceState) {
  const input = state.scriptGenerationInput;
  return [scopeKey(state), state.hydrations, isUnattended(state), input?.clientRequestId, input?.startedAt];
}

/** Follows a generation whose request this page isn't waiting for: one from before a reload, or one that broke off. */
export const resumeScriptGeneration: WorkspaceRule = (workspace) =>
  workspace.watch(inputsOf, (state) => {
    const projectId = state.project?.id;
    const watched = state.scriptGenerationInput;
    if (!projectId || !watched || !isUnattended(state)) return;
    const { clientRequestId } = watched;
    const watchStartMs = Date.now();
    // Not the poller's signal: the read that finds the scripts complete also ends this watch.
    const isCurrent = watchScope(workspace, workspace.tokens.scriptRequest.watch());

    const poller = startPoller(
      async () => {
        const project = await reloadProject(workspace, projectId);
        const draft = project && draftOfMetadata(project.metadata);
        if (!draft || !isCurrent()) return;
        const input = draft.scriptGenerationInput ?? watched;
        if (input.status === 'failed') return showFailedGeneration(workspace, input);
        // Another device may have started anew.
        if (input.clientRequestId !== clientRequestId) return workspace.set({ scriptGenerationInput: input });
        const isComplete = scriptsComplete(workspace.get().generatedScripts);
        if (isComplete || !isScriptGenerationStalled(input, watchStartMs)) return;
        const failed = {
          ...input,
          status: 'failed' as const,
          errorMessage: mvText('err_script_generation_stalled'),
        };
        showFailedGeneration(workspace, failed, { selectedScript: '' });
        await saveDraft(workspace, { currentStep: 1, scriptId: '' });
      },
      { firstDelayMs: FIRST_CHECK_DELAY_MS, intervalMs: SCRIPT_POLL_INTERVAL_MS },
    );
    return poller.stop;
  });
