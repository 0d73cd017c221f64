import { startPoller } from '@/lib/async/poller';
import { SCENE_POLL_WINDOW_MS } from '@/services/mv/model/plans/scenePlan';
import { reloadProject } from './hydrate';
import {
  characterGenerationPending,
  hasPendingScriptImages,
  hasPendingStoryboardImages,
  hasUnconfirmedSceneStates,
  scopeKey,
  storyboardDesignPending,
} from './selectors';
import type { WorkspaceState as State } from './state';
import type { WorkspaceRule } from './workspace';

const FIRST_POLL_DELAY_MS = 900;
const POLL_INTERVAL_MS = 1800;

interface AwaitedResult {
  /** False while this page's own request is running, because that follows its results itself. */
  isAwaited(state: State): boolean;
  giveUpAfterMs?: number;
}

const RESULTS: AwaitedResult[] = [
  { isAwaited: (state) => hasPendingScriptImages(state) && !state.scriptRequestRunning },
  { isAwaited: (state) => characterGenerationPending(state) && !state.characterRequestRunning },
  {
    isAwaited: (state) => hasUnconfirmedSceneStates(state) && !state.productionLoading,
    // The scene may be waiting for the user instead of the server.
    giveUpAfterMs: SCENE_POLL_WINDOW_MS,
  },
  { isAwaited: (state) => hasPendingStoryboardImages(state) && !state.storyboardLoading },
  { isAwaited: (state) => storyboardDesignPending(state) && !state.storyboardLoading },
];

const inputsOf = (state: State) => [
  scopeKey(state),
  state.language,
  state.characterGenerationInput?.status,
  state.storyboardGenerationInput?.clientRequestId,
  ...RESULTS.map(({ isAwaited }) => isAwaited(state)),
];

/**
 * Polls for what the server is still generating. A failed read doesn't end the polling, because the autosave
 * is held back until the results have arrived.
 */
export const projectPoll: WorkspaceRule = (workspace) =>
  workspace.watch(inputsOf, (state) => {
    const projectId = state.project?.id;
    const awaited = RESULTS.filter(({ isAwaited }) => isAwaited(state));
    if (!projectId || awaited.length === 0) return;
    const endsAt = Date.now() + Math.max(...awaited.map(({ giveUpAfterMs = Infinity }) => giveUpAfterMs));

    const poller = startPoller(
      async ({ stop }) => {
        await reloadProject(workspace, projectId);
        if (Date.now() >= endsAt) stop();
      },
      { firstDelayMs: FIRST_POLL_DELAY_MS, intervalMs: POLL_INTERVAL_MS },
    );
    return poller.stop;
  });
