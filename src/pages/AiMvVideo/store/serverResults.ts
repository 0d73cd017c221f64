import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
import { MUSIC_CDN_HOST } from '@/platform/settings';
import { mergeCharacterImages, mergeScripts, mergeStoryboards } from '@/services/mv/model/draft/merges';
import type { MvWorkflowDraft as Draft } from '@/services/mv/model/draft/workflowDraft';
import { isSameScenePlan, mergeConfirmedSceneStates } from '@/services/mv/model/plans/scenePlan';
import type { MvProject } from '@/services/mv/model/project/project';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import type { DraftCells } from './draftCells';
import { GENERATED, isSameRequest } from './generations';
import {
  characterGenerationPending,
  isStoryboardPending,
  scriptLoading,
  storyboardDesignPending,
} from './selectors';
import type { WorkspaceState as State } from './state';
import { mvText } from './texts';
import type { Changes } from './workspace';

/*
 * Takes in any record of the open project, which can be older than the page's state. So the cells keep the page's work,
 * and take only what the page waits for from the record: finished images, and the lists that the server is generating.
 */

interface Expected<Item> {
  isPending?(item: Item): boolean;
  /** Items that running requests change; their answers bring the results. */
  busyIds: readonly string[];
  /** The server is still generating the list, so items that the page lacks are new and not deleted ones. */
  isGrowing: boolean;
  merge(first: Item[], second: Item[]): Item[];
}

function withResults<Item extends { id: string; image_status: string }>(
  held: Item[],
  stored: Item[],
  { busyIds, isGrowing, merge, isPending = (item) => item.image_status === 'pending' }: Expected<Item>,
): Item[] {
  const results = new Map(
    stored
      .filter(({ id }) => !busyIds.includes(id) && (isGrowing || held.some((item) => item.id === id)))
      .map((item) => [item.id, item]),
  );
  const leading = held.map((item) => (isPending(item) && results.get(item.id)) || item);
  return merge(leading, [...results.values()]);
}

function scriptResults(state: State, draft: Draft): Changes {
  const input = draft.scriptGenerationInput;
  if (!isSameRequest(input, state.scriptGenerationInput)) return {};
  const isGrowing = scriptLoading(state);
  return {
    generatedScripts: withResults(state.generatedScripts, draft.generatedScripts, {
      busyIds: state.retryingScriptIds,
      isGrowing,
      merge: (first, second) => mergeScripts(first, second, MUSIC_CDN_HOST),
    }),
    // A failure is left to the code that polls for the generation, which also has to report it.
    ...(isGrowing &&
      input?.status !== 'failed' && {
        scriptGenerationInput: input,
        musicDirectionPlan: draft.musicDirectionPlan,
      }),
  };
}

function characterResults(state: State, draft: Draft): Changes {
  const own = state.characterGenerationInput;
  const isOwn = isSameRequest(draft.characterGenerationInput, own);
  // Images from before the request don't show its outcome.
  if (state.characterRequestRunning && !isOwn) return {};
  return {
    characterGenerationInput: isOwn ? draft.characterGenerationInput : own,
    characterImages: withResults(state.characterImages, draft.characterImages, {
      busyIds: state.regeneratingCharacterIds,
      isGrowing: isOwn && characterGenerationPending(state),
      merge: (first, second) => mergeCharacterImages(first, second, MUSIC_CDN_HOST),
    }),
  };
}

function sceneResults({ scenePlan: held }: State, { scenePlan: stored }: Draft): Changes {
  if (!held || !stored || !isSameScenePlan(held, stored)) return {};
  // A changed script, which also plans the segments anew, renews the texts of the scenes.
  const isRenewed = stored.production_plan_revision > held.production_plan_revision;
  const [former, newest] = isRenewed ? [held, stored] : [stored, held];
  return { scenePlan: mergeConfirmedSceneStates(former, newest) };
}

function storyboardResults(state: State, draft: Draft): Changes {
  const own = state.storyboardGenerationInput;
  const input = draft.storyboardGenerationInput;
  const isDesigning = state.storyboardLoading || storyboardDesignPending(state);
  // A draft without an input may still hold the storyboards from before the request.
  if (input ? !isSameRequest(input, own) : state.storyboardLoading) return {};
  const isDesigned = isDesigning && draft.storyboards.length > 0;
  const hasFailed = isDesigning && !state.storyboardLoading && input?.status === 'failed';
  return {
    storyboards: withResults(state.storyboards, draft.storyboards, {
      isPending: isStoryboardPending,
      busyIds: state.retryingStoryboardIds,
      isGrowing: isDesigning,
      merge: mergeStoryboards,
    }),
    storyboardGenerationInput: input ?? (own && isDesigned ? { ...own, status: 'succeeded' } : own),
    ...(hasFailed && { storyboardError: input.errorMessage || mvText('err_storyboard_generate_failed') }),
  };
}

/** The cells that change because of a record of the open project and branch. */
export function resultsOf(state: State, record: MvProject): Changes {
  if (state.draftStatus !== 'loaded') return {};
  const draft = resolveProjectWorkflowDraft(record);
  return {
    ...scriptResults(state, draft),
    ...characterResults(state, draft),
    ...sceneResults(state, draft),
    ...storyboardResults(state, draft),
  };
}

/** What only requests change. Of a lead, the page itself changes the prompt for drawing it again. */
const resultsIn = (cells: Pick<Draft, keyof Draft & keyof DraftCells>) => [
  Object.values(GENERATED).map(({ input }) => cells[input]?.clientRequestId),
  cells.generatedScripts,
  cells.characterImages.map(({ prompt, ...image }) => image),
  cells.storyboards,
  cells.audioAnalysis,
  cells.beatSegmentPlan?.revision,
  cells.scenePlan,
];

/** Whether the page has taken in all results of the draft, so that its next save replaces none of them. */
export function showsResultsOf(state: State, draft: Draft): boolean {
  const shown = resultsIn(state);
  return reuseUnchanged(shown, resultsIn(draft)) === shown;
}
