import { scopeKey, scriptGenerationInFlight } from '../../store/selectors';
import type { WorkspaceState } from '../../store/state';
import type { WorkspaceRule } from '../../store/workspace';
import { resumeScripts } from './generateScripts';

const isUnattended = (state: WorkspaceState): boolean =>
  state.draftStatus === 'loaded' && scriptGenerationInFlight(state) && !state.scriptRequestRunning;

/** Takes up a generation that no request of this page is waiting for. */
export const resumeScriptGeneration: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [scopeKey(state), state.hydrations, isUnattended(state)],
    (state) => {
      if (state.scriptGenerationInput && isUnattended(state))
        void resumeScripts(workspace, state.scriptGenerationInput);
    },
  );
