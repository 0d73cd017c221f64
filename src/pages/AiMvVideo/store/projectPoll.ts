import { startPoller } from '@/lib/async/poller';
import { MUSIC_CDN_HOST } from '@/platform/settings';
import { mergeCharacterImages, mergeStoryboards } from '@/services/mv/model/draft/merges';
import type { MvWorkflowDraft as Draft } from '@/services/mv/model/draft/workflowDraft';
import { onePerCharacterIndex } from '@/services/mv/model/generation/characterImage';
import { mergeConfirmedSceneStates, SCENE_POLL_WINDOW_MS } from '@/services/mv/model/plans/scenePlan';
import type { MvProject } from '@/services/mv/model/project/project';
import { reloadProject } from './projectSync';
import { mergedScripts } from './scriptResults';
import {
  effectiveStoryboardInput,
  hasPendingCharacterImages,
  hasPendingScriptImages,
  hasPendingStoryboardImages,
  hasUnconfirmedSceneStates,
  scopeKey,
  serverDraft,
  storyboardDesignPending,
} from './selectors';
import type { WorkspaceState as State } from './state';
import { mvText } from './texts';
import type { Changes, WorkspaceRule } from './workspace';

const FIRST_POLL_DELAY_MS = 900;
const POLL_INTERVAL_MS = 1800;

function mergedCharacters(state: State, draft: Draft): Changes {
  const images = draft.characterImages;
  const characterGenerationInput = draft.characterGenerationInput ?? state.characterGenerationInput;
  if (images.length === 0) return { characterGenerationInput };
  // The user's selection can't be saved while images are pending, so the server's is the older one.
  const ownSelection = onePerCharacterIndex(state.selectedCharacters, images);
  const isOwnKnown = images.some(({ id }) => id === state.selectedCharacter);
  return {
    characterGenerationInput,
    characterImages: mergeCharacterImages(images, state.characterImages, MUSIC_CDN_HOST),
    selectedCharacter: isOwnKnown ? state.selectedCharacter : draft.selectedCharacter,
    selectedCharacters:
      ownSelection.length > 0 ? ownSelection : onePerCharacterIndex(draft.selectedCharacters, images),
  };
}

function mergedScenes(state: State, { scenePlan, sceneAssetCandidates }: Draft): Changes {
  return scenePlan
    ? { scenePlan: mergeConfirmedSceneStates(state.scenePlan, scenePlan), sceneAssetCandidates }
    : {};
}

const mergedStoryboards = (state: State, draft: Draft): Changes => ({
  storyboards: mergeStoryboards(draft.storyboards, state.storyboards),
});

function mergedStoryboardDesign(state: State, draft: Draft): Changes {
  const own = state.storyboardGenerationInput;
  const input = draft.storyboardGenerationInput;
  if (!input)
    return own && draft.storyboards.length > 0
      ? { storyboardGenerationInput: { ...own, status: 'succeeded' } }
      : {};
  if (own?.clientRequestId && own.clientRequestId !== input.clientRequestId) return {};
  return {
    ...mergedStoryboards(state, draft),
    storyboardGenerationInput: input,
    ...(input.status === 'failed' && {
      storyboardError: input.errorMessage || mvText('err_storyboard_generate_failed'),
    }),
  };
}

interface AwaitedResult {
  /** Not while a request of this page runs, which follows its results itself. */
  isAwaited(state: State): boolean;
  merge(state: State, draft: Draft, project: MvProject): Changes;
  giveUpAfterMs?: number;
}

const RESULTS: AwaitedResult[] = [
  {
    isAwaited: (state) => hasPendingScriptImages(state) && !state.scriptRequestRunning,
    merge: mergedScripts,
  },
  {
    isAwaited: (state) =>
      (hasPendingCharacterImages(state) || state.characterGenerationInput?.status === 'pending') &&
      !state.characterRequestRunning,
    merge: mergedCharacters,
  },
  {
    isAwaited: (state) => hasUnconfirmedSceneStates(state) && !state.productionLoading,
    merge: mergedScenes,
    // A scene may be waiting for the user, and not for the server.
    giveUpAfterMs: SCENE_POLL_WINDOW_MS,
  },
  {
    isAwaited: (state) => hasPendingStoryboardImages(state) && !state.storyboardLoading,
    merge: mergedStoryboards,
  },
  {
    isAwaited: (state) => storyboardDesignPending(state) && !state.storyboardLoading,
    merge: mergedStoryboardDesign,
  },
];

const inputsOf = (state: State) => [
  scopeKey(state),
  state.language,
  state.characterGenerationInput?.status,
  effectiveStoryboardInput(state)?.clientRequestId,
  ...RESULTS.map(({ isAwaited }) => isAwaited(state)),
];

/** Follows what the server is still generating. A failed read doesn't end it: pending results hold the autosave back. */
export const projectPoll: WorkspaceRule = (workspace) =>
  workspace.watch(inputsOf, (state) => {
    const projectId = state.project?.id;
    const awaited = RESULTS.filter(({ isAwaited }) => isAwaited(state));
    if (!projectId || awaited.length === 0) return;
    const endsAt = Date.now() + Math.max(...awaited.map(({ giveUpAfterMs = Infinity }) => giveUpAfterMs));

    const poller = startPoller(
      async ({ signal, stop }) => {
        const project = await reloadProject(workspace, projectId);
        if (signal.aborted) return;
        const draft = serverDraft(workspace.get());
        if (project && draft) {
          for (const { merge } of awaited) workspace.set((current) => merge(current, draft, project));
        }
        if (Date.now() >= endsAt) stop();
      },
      { firstDelayMs: FIRST_POLL_DELAY_MS, intervalMs: POLL_INTERVAL_MS },
    );
    return poller.stop;
  });
