import { startPoller } from '@/lib/async/poller';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { MUSIC_CDN_HOST } from '@/platform/settings';
import { ApiError } from '@/services/api/replies';
import { mergeScripts } from '@/services/mv/model/draft/merges';
import type { MvWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import {
  type MvGenerationInput,
  pendingGenerationInput,
} from '@/services/mv/model/generation/generationInput';
import { normalizeScripts, SCRIPT_COUNT } from '@/services/mv/model/generation/script';
import type { MvProject } from '@/services/mv/model/project/project';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import { currentWorkflowDraft, saveDraft } from '../../store/draft';
import { scrollWorkspaceToTop } from '../../store/navigation';
import {
  applyServerProject,
  changeOpenProject,
  reloadProject,
  updateOpenProject,
} from '../../store/projectSync';
import { NO_BEAT_PLANS, NO_CHARACTER_WORK, NO_SCENE_PLAN, NO_SCRIPT_WORK } from '../../store/resets';
import type { IsCurrent } from '../../store/scope';
import { applyScriptResults } from '../../store/scriptResults';
import { failureText, mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { pendingScriptPlaceholders } from '../shownScripts';
import { saveFailedGeneration, showFailedGeneration } from './failedGeneration';
import { CLOSED_SCRIPT_DIALOG } from './scriptEditor';
import { scriptInputProblem, sendScriptRequest } from './scriptRequest';

export const SCRIPT_POLL_INTERVAL_MS = 1800;

interface Generation {
  projectId: string;
  input: MvGenerationInput;
  /** As it was saved at the start. */
  draft: MvWorkflowDraft;
  isCurrent: IsCurrent;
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
      if (!isCurrent()) return stop();
      if ((await readResults(workspace, generation)).isComplete) workspace.set({ scriptError: '' });
    },
    { intervalMs: SCRIPT_POLL_INTERVAL_MS },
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
  const generatedScripts = pendingScriptPlaceholders();
  workspace.endRequests(['productionRequest']);
  workspace.set({
    ...NO_SCRIPT_WORK,
    ...NO_BEAT_PLANS,
    ...NO_SCENE_PLAN,
    ...CLOSED_SCRIPT_DIALOG,
    generatedScripts,
    scriptGenerationInput: input,
    scriptRequestRunning: true,
    characterAssetsNeedReview: false,
    sceneAssetsNeedReview: false,
    productionLoading: false,
    beatPlanGenerating: false,
    step: 2,
  });
  scrollWorkspaceToTop();
  // Merged with the server's draft, the placeholders would take on the old scripts' stills.
  const draft = { ...currentWorkflowDraft(workspace.get()), generatedScripts, selectedScript: '' };
  return { projectId, input, draft, isCurrent };
}

async function requestScripts(workspace: Workspace, generation: Generation): Promise<Failure | undefined> {
  const { input, draft, isCurrent } = generation;
  const state = workspace.get();
  const isSaved = await saveDraft(workspace, draft, {
    currentStep: 2,
    songTitle: state.song?.title,
    ratio: state.aspectRatio,
    mvTypeId: state.mvTypeId,
    scriptId: '',
    // Their snapshots would bring the deleted scripts back as complete.
    branches: [],
  });
  if (!isSaved) return { text: mvText('err_script_generate_failed') };

  const fields = { client_request_id: input.clientRequestId, started_at: input.startedAt };
  const reply = await sendScriptRequest(state, 'generate', fields);
  if (!isCurrent()) return;
  const scripts = normalizeScripts(reply.scripts);
  const project = applyServerProject(workspace, reply.project);
  const isComplete = takeResults(workspace, generation, project);
  if (scripts.length === SCRIPT_COUNT) {
    workspace.set((held) => ({
      generatedScripts: mergeScripts(scripts, held.generatedScripts, MUSIC_CDN_HOST),
    }));
  } else if (!isComplete) {
    return { text: mvText('err_script_incomplete') };
  }

  workspace.set({ scriptGenerationInput: { ...input, status: 'succeeded' }, selectedScript: '', step: 2 });
  if (!project) void updateOpenProject(workspace, { currentStep: 2, scriptId: '' });
  await readResults(workspace, generation);
}

const takeResults = (workspace: Workspace, { input }: Generation, project: MvProject | null): boolean =>
  applyScriptResults(workspace, project, { clientRequestId: input.clientRequestId, moveToStep: true });

async function readResults(workspace: Workspace, generation: Generation) {
  const project = await reloadProject(workspace, generation.projectId);
  return { project, isComplete: generation.isCurrent() && takeResults(workspace, generation, project) };
}

async function settleFailure(workspace: Workspace, generation: Generation, { text }: Failure): Promise<void> {
  const { input, isCurrent } = generation;
  // A re-read that crossed the first save may have brought the old branches back.
  changeOpenProject(workspace, { branches: [] });
  const { project, isComplete } = await readResults(workspace, generation);
  if (isComplete || !isCurrent()) return;
  const stored = resolveProjectWorkflowDraft(project);
  const storedInput = stored?.scriptGenerationInput;
  if (!text && storedInput?.status !== 'failed') {
    workspace.set({ scriptGenerationInput: storedInput ?? input, scriptError: '', step: 2 });
    return;
  }

  const failed: MvGenerationInput = {
    ...(storedInput ?? input),
    clientRequestId: input.clientRequestId,
    status: 'failed',
    errorMessage: text ?? mvText('err_script_generate_failed'),
  };
  if (!storedInput || storedInput.clientRequestId === input.clientRequestId) {
    await saveFailedGeneration(workspace, stored ?? generation.draft, failed);
  }
  if (isCurrent()) showFailedGeneration(workspace, failed, { ...NO_CHARACTER_WORK, selectedScript: '' });
}
