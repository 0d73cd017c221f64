import { startPoller } from '@/lib/async/poller';
import { pause } from '@/lib/async/timeLimit';
import { MUSIC_CDN_HOST } from '@/platform/settings';
import { isUndecided } from '@/services/api/failures';
import { mergeScripts } from '@/services/mv/model/draft/merges';
import {
  isScriptGenerationStalled,
  type MvGenerationInput,
  SCRIPT_GENERATION_STALL_MS,
} from '@/services/mv/model/generation/generationInput';
import { normalizeScripts, SCRIPT_COUNT, scriptsComplete } from '@/services/mv/model/generation/script';
import { sceneStatesOf } from '@/services/mv/model/plans/scenePlan';
import { draftOfMetadata } from '@/services/mv/projectDraft';
import { discardUnsentWork, reloadProject } from '../../store/hydrate';
import { scrollWorkspaceToTop } from '../../store/navigation';
import { saveDraft } from '../../store/projectSaver';
import { applyServerProject, updateOpenProject } from '../../store/projectSync';
import { ask } from '../../store/question';
import { hasNewerResults, orderInPlaceOfScripts } from '../../store/requestFields';
import { discarding, NO_BEAT_PLANS, NO_SCENE_PLAN, NO_SCRIPT_WORK } from '../../store/resets';
import type { IsCurrent } from '../../store/scope';
import type { WorkspaceState } from '../../store/state';
import { failureText, mvText, projectFailureText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { pendingScriptPlaceholders } from '../shownScripts';
import { CLOSED_SCRIPT_DIALOG } from './scriptEditor';
import { scriptInputProblem, sendScriptRequest } from './scriptRequest';

const SCRIPT_POLL_INTERVAL_MS = 1800;

interface Generation {
  projectId: string;
  input: MvGenerationInput;
  isCurrent: IsCurrent;
  /** Aborted when the scripts are complete or the generation has stalled. */
  ending: AbortController;
  isStalled: boolean;
}

/** `text` is missing if the request got no answer: the server may still be generating. */
interface Failure {
  text?: string;
  /** Refused because there are newer scripts than the page knew. */
  isOutdated?: boolean;
}

function hasValidInput(workspace: Workspace): boolean {
  const problem = scriptInputProblem(workspace.get());
  if (problem) workspace.set({ scriptError: mvText(problem) });
  return !problem;
}

export function confirmScriptGeneration(workspace: Workspace): void {
  if (hasValidInput(workspace)) workspace.set({ scriptConfirmation: 'generate' });
}

/** The question with the storyboards of every script, which new scripts replace, too. */
export function withStoryboardsToLose(question: string, state: WorkspaceState): string {
  const { project, generatedScripts, storyboards } = state;
  const lines = project?.branches.flatMap(({ id, scriptId, storyboardCount }) => {
    const count = id === project.activeBranchId ? storyboards.length : storyboardCount;
    const title = generatedScripts.find((script) => script.id === scriptId)?.title ?? '';
    return count > 0 ? mvText('recreate_deletes_storyboards', { title, count }) : [];
  });
  return [question, ...(lines ?? [])].join('\n');
}

const askToReplaceScripts = (workspace: Workspace): void =>
  ask(workspace, {
    title: mvText('newer_results_title'),
    message: withStoryboardsToLose(mvText('newer_scripts_message'), workspace.get()),
    proceed: () => void generateScripts(workspace),
  });

/** Whether another device has added scenes or picked leads, which belong to no generation that an order could name. */
function hasNewPictures(state: WorkspaceState, before: WorkspaceState): boolean {
  const isPicked =
    !state.characterGenerationInput &&
    state.characterImages.some(({ id }) => before.characterImages.every((lead) => lead.id !== id));
  // The scenes of a plan that was already shown arrive by themselves.
  const isNewPlan = !before.scenePlan && !before.scenePlanRequestRunning;
  return isPicked || (isNewPlan && sceneStatesOf(state.scenePlan).some(({ media_url }) => media_url));
}

export async function generateScripts(workspace: Workspace): Promise<void> {
  const state = workspace.get();
  if (!state.project || !hasValidInput(workspace)) return;
  const input = orderInPlaceOfScripts(state);
  const generation = beginGeneration(workspace, state.project.id, input);
  // The order builds on the saved song and direction. The former scripts are saved with them, since the server
  // replaces these only when it accepts the order.
  const failure = await saveDraft(workspace);
  if (!generation.isCurrent()) return;
  if (failure)
    return workspace.set({
      scriptRequestRunning: false,
      scriptError: failureText(failure, 'err_script_generate_failed'),
    });
  // The save has taken in what was changed elsewhere.
  if (hasNewPictures(workspace.get(), state)) {
    workspace.set({ scriptRequestRunning: false });
    return askToReplaceScripts(workspace);
  }
  showPlaceholders(workspace, generation);
  await followGeneration(workspace, generation, () => requestScripts(workspace, generation));
}

/**
 * Continues a generation that was started before a reload, or whose request got no answer. The request may
 * never have arrived, so it is sent again.
 */
export async function resumeScripts(workspace: Workspace, input: MvGenerationInput): Promise<void> {
  const projectId = workspace.get().project?.id;
  if (!projectId) return;
  const generation = beginGeneration(workspace, projectId, input);
  await followGeneration(workspace, generation, () =>
    input.status !== 'pending' || isScriptGenerationStalled(input)
      ? pause(SCRIPT_GENERATION_STALL_MS, generation.ending.signal).then(() => undefined)
      : requestScripts(workspace, generation),
  );
}

function beginGeneration(workspace: Workspace, projectId: string, input: MvGenerationInput): Generation {
  const isCurrent = workspace.tokens.scriptRequest.begin();
  workspace.set({ scriptRequestRunning: true });
  return { projectId, input, isCurrent, ending: new AbortController(), isStalled: false };
}

async function followGeneration(
  workspace: Workspace,
  generation: Generation,
  send: () => Promise<Failure | undefined>,
): Promise<void> {
  const { projectId, input, isCurrent, ending } = generation;
  const startMs = Date.now();
  const rereads = startPoller(
    async ({ stop }) => {
      const isRead = isCurrent() && (await reloadProject(workspace, projectId)) !== null;
      if (!isCurrent()) return stop();
      generation.isStalled = isRead && isScriptGenerationStalled(input, startMs);
      if (generation.isStalled || scriptsComplete(workspace.get().generatedScripts)) ending.abort();
    },
    { intervalMs: SCRIPT_POLL_INTERVAL_MS },
  );
  const failure = await send().catch(
    (error): Failure =>
      isUndecided(error)
        ? {}
        : {
            text: projectFailureText(error, 'err_script_generate_failed'),
            isOutdated: hasNewerResults(error),
          },
  );
  rereads.stop();
  if (failure && isCurrent()) await settleFailure(workspace, generation, failure);
  if (isCurrent()) workspace.set({ scriptRequestRunning: false });
}

function showPlaceholders(workspace: Workspace, { input }: Generation): void {
  workspace.endRequests(['productionRequest']);
  workspace.set({
    ...NO_SCRIPT_WORK,
    ...NO_BEAT_PLANS,
    ...NO_SCENE_PLAN,
    ...CLOSED_SCRIPT_DIALOG,
    generatedScripts: pendingScriptPlaceholders(),
    scriptGenerationInput: input,
    characterAssetsNeedReview: false,
    sceneAssetsNeedReview: false,
    productionLoading: false,
    beatPlanGenerating: false,
    step: 2,
  });
  scrollWorkspaceToTop();
}

async function requestScripts(workspace: Workspace, generation: Generation): Promise<Failure | undefined> {
  const { projectId, input, isCurrent, ending } = generation;
  const fields = { started_at: input.startedAt, known_generations: input.knownGenerations };
  const reply = await sendScriptRequest(workspace.get(), 'generate', fields, '', {
    requestId: input.clientRequestId,
    signal: ending.signal,
  });
  if (!isCurrent()) return;
  const scripts = normalizeScripts(reply.scripts);
  const project = applyServerProject(workspace, reply.project);
  if (scripts.length === SCRIPT_COUNT) {
    workspace.set((held) => ({
      generatedScripts: mergeScripts(scripts, held.generatedScripts, MUSIC_CDN_HOST),
    }));
  } else if (!scriptsComplete(workspace.get().generatedScripts)) {
    return { text: mvText('err_script_incomplete') };
  }

  workspace.set({ scriptGenerationInput: { ...input, status: 'succeeded' } });
  if (!project) void updateOpenProject(workspace, { currentStep: 2, scriptId: '' });
  await reloadProject(workspace, projectId);
}

async function settleFailure(
  workspace: Workspace,
  generation: Generation,
  { text, isOutdated }: Failure,
): Promise<void> {
  const { projectId, input, isCurrent, isStalled } = generation;
  const project = await reloadProject(workspace, projectId);
  if (!isCurrent() || scriptsComplete(workspace.get().generatedScripts)) return;
  const stored = project && draftOfMetadata(project.metadata)?.scriptGenerationInput;
  if (!isStalled && !text && stored?.status !== 'failed') return;

  const scriptError =
    (isStalled && mvText('err_script_generation_stalled')) || text || mvText('err_script_generate_failed');
  if (stored?.clientRequestId === input.clientRequestId && stored.status !== 'failed') {
    workspace.set((state) => ({
      ...NO_SCRIPT_WORK,
      ...discarding(state, input),
      scriptGenerationInput: { ...input, status: 'failed', errorMessage: scriptError },
      scriptError,
      step: 1,
    }));
    await saveDraft(workspace, { currentStep: 1, scriptId: '' });
    return;
  }
  // A refused order has replaced nothing.
  discardUnsentWork(workspace);
  workspace.set(({ generatedScripts }) => ({
    scriptError: isOutdated ? '' : scriptError,
    step: generatedScripts.length > 0 ? 2 : 1,
  }));
  if (isOutdated) askToReplaceScripts(workspace);
}
