import { wait, within } from '@/lib/async/timeLimit';
import { isUndecided } from '@/services/api/failures';
import { errorStatus } from '@/services/api/replies';
import { mergeStoryboards } from '@/services/mv/model/draft/merges';
import { toText } from '@/services/mv/model/fields';
import {
  isStoryboardGenerationStalled,
  type MvGenerationInput,
} from '@/services/mv/model/generation/generationInput';
import { normalizeStoryboards } from '@/services/mv/model/generation/storyboard';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import { reloadTasks } from '../../clips/clipTasks';
import { hasVideo, isRendering } from '../../clips/selectors';
import { discardUnsentWork, reloadProject } from '../../store/hydrate';
import { saveDraft } from '../../store/projectSaver';
import { applyServerProject, updateOpenProject } from '../../store/projectSync';
import { ask } from '../../store/question';
import { hasNewerResults, orderInPlaceOf } from '../../store/requestFields';
import { discarding, NO_STORYBOARD_WORK } from '../../store/resets';
import { type IsCurrent, watchScope } from '../../store/scope';
import {
  hasSelectedEveryProtagonist,
  scopeKey,
  selectedScriptRecord,
  songDurationMs,
} from '../../store/selectors';
import type { WorkspaceState } from '../../store/state';
import { NO_STORYBOARD_DETAIL, STORYBOARD_STEP } from '../../store/storyboardState';
import { failureText, type MvTextKey, mvText } from '../../store/texts';
import type { Workspace, WorkspaceRule } from '../../store/workspace';
import { buildStoryboardRequest, postStoryboards, type StoryboardRequest } from './storyboardRequest';

const REREAD_INTERVAL_MS = 2500;
const READ_LIMIT_MS = 3000;

interface Design {
  workspace: Workspace;
  projectId: string;
  input: MvGenerationInput;
  isCurrent: IsCurrent;
}

function missingInput(state: WorkspaceState): MvTextKey | null {
  if (!selectedScriptRecord(state) || !hasSelectedEveryProtagonist(state))
    return 'err_storyboard_inputs_required';
  if (!songDurationMs(state)) return 'err_song_duration_required';
  const isConfirmed =
    state.beatSegmentPlan?.status === 'confirmed' && state.scenePlan?.status === 'confirmed';
  return isConfirmed ? null : 'err_storyboard_scene_confirmation_required';
}

/** Reads the project again and again, to show each shot as soon as the server has finished it. */
async function followDesign({ workspace, projectId, isCurrent }: Design, isRunning: () => boolean) {
  for (;;) {
    await wait(REREAD_INTERVAL_MS);
    if (!isRunning() || !isCurrent()) return;
    await reloadProject(workspace, projectId);
  }
}

async function requestDesign(design: Design, body: StoryboardRequest): Promise<void> {
  const { workspace, projectId, input, isCurrent } = design;
  const { clientRequestId } = input;
  const json = { ...body, known_generations: input.knownGenerations };
  const discarded = new AbortController();
  // Users can discard the storyboards before this is answered. A repeat would then order, and charge, them again.
  const stopWatching = workspace.store.subscribe(({ discardedGenerations }) => {
    if (!isCurrent() && discardedGenerations.includes(clientRequestId)) discarded.abort();
  });
  const options = { requestId: clientRequestId, signal: discarded.signal };
  const reply = await postStoryboards('generate', json, clientRequestId, options).finally(stopWatching);
  if (!isCurrent()) return;
  applyServerProject(workspace, reply.project);
  const shots = mergeStoryboards(normalizeStoryboards(reply.storyboards), workspace.get().storyboards);
  const batchId = toText(reply.image_batch_id);
  if (shots.length === 0 && !batchId) throw new Error('The reply holds no storyboards.');

  const status = shots.length > 0 ? 'succeeded' : 'pending';
  workspace.set({
    storyboards: shots,
    storyboardGenerationInput: { ...input, status, ...(batchId && { batchId }) },
  });
  await reloadProject(workspace, projectId);
}

/**
 * Only a refusal is final. After any other failure the server may still be working, and the project poll
 * follows it.
 */
async function settleFailure(design: Design, error: unknown): Promise<void> {
  const { workspace, projectId, isCurrent } = design;
  if (isCurrent()) await reloadProject(workspace, projectId);
  if (!isCurrent()) return;
  if (hasNewerResults(error)) {
    discardUnsentWork(workspace);
    const { storyboards, discardedGenerations } = workspace.get();
    if (storyboards.length === 0) {
      // This order had been carried out, and charged, before another device discarded its storyboards.
      const isReset = discardedGenerations.includes(design.input.clientRequestId);
      const scriptError = mvText(isReset ? 'step_reset_elsewhere' : 'newer_plans_shown');
      workspace.set({ step: 2, scriptError, storyboardLoading: false });
      return void updateOpenProject(workspace, { currentStep: 2 });
    }
    return ask(workspace, {
      title: mvText('newer_results_title'),
      message: mvText('newer_storyboards_message'),
      proceed: () => void generateStoryboards(workspace),
    });
  }
  const { storyboards, storyboardGenerationInput: stored } = workspace.get();
  const input = stored ?? design.input;
  const status = errorStatus(error) ?? 0;
  const isRefused = status >= 400 && status < 500 && storyboards.length === 0;
  if (!isRefused && input.status !== 'failed') return;
  const errorMessage = failureText(input.errorMessage || error, 'err_storyboard_generate_failed');
  workspace.set({
    storyboardGenerationInput: { ...input, status: 'failed', errorMessage },
    storyboardError: errorMessage,
  });
}

function areLeadsSaved({ project, selectedCharacters }: WorkspaceState): boolean {
  const saved = project ? resolveProjectWorkflowDraft(project).characterImages : [];
  return selectedCharacters.every((id) => saved.some((lead) => lead.id === id));
}

/**
 * The server designs from the saved leads, and refuses others. One that was just picked from the vault is still
 * unsaved.
 */
async function saveLeads(workspace: Workspace): Promise<boolean> {
  const isCurrent = watchScope(workspace, workspace.tokens.storyboardRequest.begin());
  workspace.set({ storyboardLoading: true, productionError: '' });
  const failure = await saveDraft(workspace);
  if (!isCurrent()) return false;
  const error = failure ? failureText(failure, 'err_storyboard_generate_failed') : '';
  // Both steps have a button for this order.
  workspace.set({ storyboardLoading: false, productionError: error, storyboardError: error });
  return !failure;
}

export async function generateStoryboards(workspace: Workspace): Promise<void> {
  const state = workspace.get();
  if (state.storyboardLoading) return;
  const missing = missingInput(state);
  const body = buildStoryboardRequest(state);
  if (missing || !body) {
    workspace.set({ storyboardError: mvText(missing ?? 'err_storyboard_inputs_required') });
    return;
  }

  const { storyboardGenerationInput: former } = state;
  // An order that was never answered may have been carried out and charged, so it is repeated under its id.
  const input =
    former?.status === 'pending' && !former.batchId
      ? { ...former, startedAt: new Date().toISOString() }
      : orderInPlaceOf(state, former, state.characterGenerationInput);
  if (!areLeadsSaved(state) && !(await saveLeads(workspace))) return;
  workspace.set({
    ...NO_STORYBOARD_WORK,
    ...NO_STORYBOARD_DETAIL,
    storyboardGenerationInput: input,
    // Those of an earlier attempt.
    scriptError: '',
    productionError: '',
    step: 3,
  });
  void updateOpenProject(workspace, { currentStep: 3 });
  await designStoryboards(workspace, input, body);
}

async function designStoryboards(
  workspace: Workspace,
  input: MvGenerationInput,
  body: StoryboardRequest,
): Promise<void> {
  const design: Design = {
    workspace,
    projectId: body.project_id,
    input,
    isCurrent: watchScope(workspace, workspace.tokens.storyboardRequest.begin()),
  };
  workspace.set({ storyboardLoading: true });
  let isRunning = true;
  const following = followDesign(design, () => isRunning);
  let isUnanswered = false;
  await requestDesign(design, body).catch((error) => {
    isUnanswered = isUndecided(error);
    return settleFailure(design, error);
  });
  isRunning = false;
  await following;
  if (!design.isCurrent()) return;
  workspace.set({ storyboardLoading: false });
  // The line may have been down for longer than a request waits.
  const { storyboards, storyboardGenerationInput: latest } = workspace.get();
  const isAwaited = latest?.status === 'pending' && !isStoryboardGenerationStalled(latest, false);
  if (isUnanswered && isAwaited && storyboards.length === 0) await designStoryboards(workspace, input, body);
}

/**
 * Repeats a request that was sent before a reload, since it may never have arrived. The server recognises it
 * by its id.
 */
export const resumeStoryboardDesign: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [scopeKey(state), state.hydrations],
    (state) => {
      const { storyboardGenerationInput: input, storyboardLoading, draftStatus } = state;
      if (draftStatus !== 'loaded' || storyboardLoading || input?.status !== 'pending') return;
      const body = buildStoryboardRequest(state);
      if (body && !isStoryboardGenerationStalled(input, false))
        void designStoryboards(workspace, input, body);
    },
  );

/**
 * Mentions the videos that were made here or elsewhere. The answer counts only for as many as the question has named:
 * another device may have ordered some while it was open.
 */
export async function askToResetStoryboards(workspace: Workspace, named?: number): Promise<void> {
  const isCurrent = watchScope(workspace);
  await within(READ_LIMIT_MS, reloadTasks(workspace), workspace.tokens.clipTasks.end);
  const state = workspace.get();
  if (!isCurrent() || state.step !== 3) return;
  const count = state.storyboards.filter(({ id }) => hasVideo(state, id) || isRendering(state, id)).length;
  if (count === named) return resetStoryboards(workspace);
  const message = mvText('reset_storyboard_confirm_message');
  ask(workspace, {
    title: mvText('reset_storyboard_confirm_title'),
    message: count === 0 ? message : `${mvText('reset_storyboard_videos', { count })}\n${message}`,
    confirmLabel: mvText('reset_storyboard_confirm'),
    proceed: () => void askToResetStoryboards(workspace, count),
  });
}

/** Returns to the second step. The editor's timeline, the clip tasks and the vault aren't changed. */
export function resetStoryboards(workspace: Workspace): void {
  const state = workspace.get();
  if (!state.project) return;
  workspace.endRequests(['storyboardRequest', 'productionRequest']);
  workspace.set({
    ...NO_STORYBOARD_WORK,
    ...discarding(state, state.storyboardGenerationInput),
    ...STORYBOARD_STEP,
    beatPlanGenerating: false,
    productionLoading: false,
    productionSaving: false,
    clipSettings: {},
    selectedVersionIds: {},
    versionDrafts: {},
    step: 2,
  });
  void saveDraft(workspace, { currentStep: 2 });
}
