import { startPoller } from '@/lib/async/poller';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { MUSIC_CDN_HOST } from '@/platform/settings';
import { ApiError } from '@/services/api/replies';
import { mergeScripts } from '@/services/mv/model/draft/merges';
import {
  type MvGenerationInput,
  pendingGenerationInput,
} from '@/services/mv/model/generation/generationInput';
import { normalizeScripts, SCRIPT_COUNT, scriptsComplete } from '@/services/mv/model/generation/script';
import { draftOfMetadata } from '@/services/mv/projectDraft';
import { reloadProject } from '../../store/hydrate';
import { scrollWorkspaceToTop } from '../../store/navigation';
import { saveDraft } from '../../store/projectSaver';
import { applyServerProject, updateOpenProject } from '../../store/projectSync';
import { NO_BEAT_PLANS, NO_CHARACTER_WORK, NO_SCENE_PLAN, NO_SCRIPT_WORK } from '../../store/resets';
import type { IsCurrent } from '../../store/scope';
import { failureText, mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { pendingScriptPlaceholders } from '../shownScripts';
import { showFailedGeneration } from './failedGeneration';
import { CLOSED_SCRIPT_DIALOG } from './scriptEditor';
import { scriptInputProblem, sendScriptRequest } from './scriptRequest';

export const SCRIPT_POLL_INTERVAL_MS = 1800;

interface Generation {
  projectId: string;
  input: MvGenerationInput;
  isCurrent: IsCurrent;
  /** Aborted when the scripts are there before the answer. */
  ending: AbortController;
}

/** Without `text` the request broke off, and the server may still be writing. */
interface Failure {
  text?: string;
}

function hasValidInput(workspace: Workspace): boolean {
  const problem = scriptInputProblem(workspace.get());
  if (problem) workspace.set({ scriptError: mvText(problem) });
  return !problem;
}

export function confirmScriptGeneration(workspace: Workspace): void {
  if (hasValidInput(workspace)) workspace.set({ scriptConfirmation: 'generate' });
}

export async function generateScripts(workspace: Workspace): Promise<void> {
  const projectId = workspace.get().project?.id;
  if (!projectId || !hasValidInput(workspace)) return;
  const generation = showPlaceholders(workspace, projectId);
  const { isCurrent } = generation;
  const rereads = startPoller(
    async ({ stop }) => {
      if (isCurrent()) await reloadProject(workspace, projectId);
      if (!isCurrent()) stop();
      else if (scriptsComplete(workspace.get().generatedScripts)) generation.ending.abort();
    },
    {
      intervalMs: SCRIPT_POLL_INTERVAL_MS,
    },
  );

  const failure = await requestScripts(workspace, generation).catch(
    (error): Failure =>
      error instanceof ApiError ? { text: failureText(error, 'err_script_generate_failed') } : {},
  );
  rereads.stop();
  if (failure && isCurrent()) await settleFailure(workspace, generation, failure);
  if (isCurrent()) workspace.set({ scriptRequestRunning: false });
}

function showPlaceholders(workspace: Workspace, projectId: string): Generation {
  const isCurrent = workspace.tokens.scriptRequest.begin();
  const input = pendingGenerationInput(randomUuid());
  workspace.endRequests(['productionRequest']);
  workspace.set({
    ...NO_SCRIPT_WORK,
    ...NO_BEAT_PLANS,
    ...NO_SCENE_PLAN,
    ...CLOSED_SCRIPT_DIALOG,
    generatedScripts: pendingScriptPlaceholders(),
    scriptGenerationInput: input,
    scriptRequestRunning: true,
    characterAssetsNeedReview: false,
    sceneAssetsNeedReview: false,
    productionLoading: false,
    beatPlanGenerating: false,
    step: 2,
  });
  scrollWorkspaceToTop();
  return { projectId, input, isCurrent, ending: new AbortController() };
}

async function requestScripts(workspace: Workspace, generation: Generation): Promise<Failure | undefined> {
  const { projectId, input, isCurrent, ending } = generation;
  const { signal } = ending;
  const state = workspace.get();
  const isSaved = await saveDraft(workspace, {
    currentStep: 2,
    songTitle: state.song?.title,
    ratio: state.aspectRatio,
    mvTypeId: state.mvTypeId,
    scriptId: '',
    // Their snapshots would bring the deleted scripts back as complete.
    branches: [],
  });
  if (!isSaved) return { text: mvText('err_script_generate_failed') };

  const fields = { started_at: input.startedAt };
  const reply = await sendScriptRequest(state, 'generate', fields, '', {
    requestId: input.clientRequestId,
    signal,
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

  workspace.set({ scriptGenerationInput: { ...input, status: 'succeeded' }, selectedScript: '', step: 2 });
  if (!project) void updateOpenProject(workspace, { currentStep: 2, scriptId: '' });
  await reloadProject(workspace, projectId);
}

async function settleFailure(workspace: Workspace, generation: Generation, { text }: Failure): Promise<void> {
  const { projectId, input, isCurrent } = generation;
  const project = await reloadProject(workspace, projectId);
  if (!isCurrent() || scriptsComplete(workspace.get().generatedScripts)) return;
  const storedInput = project && draftOfMetadata(project.metadata)?.scriptGenerationInput;
  if (!text && storedInput?.status !== 'failed') return;

  const failed: MvGenerationInput = {
    ...(storedInput ?? input),
    clientRequestId: input.clientRequestId,
    status: 'failed',
    errorMessage: text ?? mvText('err_script_generate_failed'),
  };
  showFailedGeneration(workspace, failed, { ...NO_CHARACTER_WORK, selectedScript: '' });
  if (!storedInput || storedInput.clientRequestId === input.clientRequestId)
    await saveDraft(workspace, { currentStep: 1, scriptId: '' });
}
