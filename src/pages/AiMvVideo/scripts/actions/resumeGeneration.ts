import { scopeKey, scriptGenerationInFlight } from '../../store/selectors';
import type { WorkspaceState } from '../../store/state';
import type { WorkspaceRule } from '../../store/workspace';
import { resumeScripts } from './generateScripts';

const isUnattended = (state: WorkspaceState): boolean =>
  state.draftStatus === 'loaded' && scriptGenerationInFlight(state) && !state.scriptRequestRunning;

/** Continues a generation that none of this page's requests is waiting for. */
export const resumeScriptGeneration: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [scopeKey(state), state.hydrations, isUnattended(state)],
    (state) => {
      if (state.scriptGenerationInput && isUnattended(state))
        void resumeScripts(workspace, state.scriptGenerationInput);
    },
  );
