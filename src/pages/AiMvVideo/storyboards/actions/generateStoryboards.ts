import { wait } from '@/lib/async/timeLimit';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { errorStatus } from '@/services/api/replies';
import { mergeStoryboards } from '@/services/mv/model/draft/merges';
import { type MvWorkflowDraft, normalizeWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import { toText } from '@/services/mv/model/fields';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import {
  type MvGenerationInput,
  pendingGenerationInput,
  storyboardGenerationRequestId,
} from '@/services/mv/model/generation/generationInput';
import { type MvStoryboard, normalizeStoryboards } from '@/services/mv/model/generation/storyboard';
import { currentWorkflowDraft, saveDraft } from '../../store/draft';
import { applyServerProject, reloadProject, updateOpenProject } from '../../store/projectSync';
import { NO_STORYBOARD_WORK } from '../../store/resets';
import { type IsCurrent, watchScope } from '../../store/scope';
import { hasSelectedEveryProtagonist, selectedScriptRecord, songDurationMs } from '../../store/selectors';
import type { WorkspaceState } from '../../store/state';
import { NO_STORYBOARD_DETAIL, STORYBOARD_STEP } from '../../store/storyboardState';
import { failureText, type MvTextKey, mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { buildStoryboardRequest, postStoryboards } from './storyboardRequest';

const REREAD_INTERVAL_MS = 2500;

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

const mergeIn = (workspace: Workspace, incoming: MvStoryboard[]): void =>
  workspace.set(({ storyboards }) => ({ storyboards: mergeStoryboards(incoming, storyboards) }));

async function rereadDraft({ workspace, projectId, isCurrent }: Design): Promise<MvWorkflowDraft | null> {
  const project = await reloadProject(workspace, projectId);
  return project && isCurrent() ? normalizeWorkflowDraft(project.metadata) : null;
}

const isOwn = (draft: MvWorkflowDraft | null, { input }: Design): boolean =>
  storyboardGenerationRequestId(draft) === input.clientRequestId;

/** Shows the shots one after another while the server is still working. */
async function followDesign(design: Design, isRunning: () => boolean): Promise<void> {
  for (;;) {
    await wait(REREAD_INTERVAL_MS);
    if (!isRunning() || !design.isCurrent()) return;
    const draft = await rereadDraft(design);
    if (draft && isOwn(draft, design)) mergeIn(design.workspace, draft.storyboards);
  }
}

async function requestDesign(design: Design, body: object): Promise<void> {
  const { workspace, input, isCurrent } = design;
  const reply = await postStoryboards('generate', body);
  if (!isCurrent()) return;
  const project = applyServerProject(workspace, reply.project);
  const answered = normalizeStoryboards(reply.storyboards);
  const shots =
    answered.length > 0 ? answered : (normalizeWorkflowDraft(project?.metadata)?.storyboards ?? []);
  const batchId = toText(reply.image_batch_id);
  if (shots.length === 0 && !batchId) throw new Error('The reply holds no storyboards.');

  mergeIn(workspace, shots);
  const status = shots.length > 0 ? 'succeeded' : 'pending';
  workspace.set({ storyboardGenerationInput: { ...input, status, ...(batchId && { batchId }) } });
  const draft = await rereadDraft(design);
  if (!isCurrent()) return;
  if (draft && isOwn(draft, design)) {
    mergeIn(workspace, draft.storyboards);
    workspace.set({ storyboardGenerationInput: draft.storyboardGenerationInput });
  }
  workspace.set({ selectedStoryboards: shots.filter(hasReadyImage).map(({ id }) => id) });
}

/** Only a refusal is final. After any other failure the server may still be working, and the project poll follows it. */
async function settleFailure(design: Design, error: unknown): Promise<void> {
  const { workspace, isCurrent } = design;
  const draft = isCurrent() ? await rereadDraft(design) : null;
  if (!isCurrent()) return;
  const adopted = draft?.storyboardGenerationInput;
  const input = adopted ?? design.input;
  mergeIn(workspace, draft?.storyboards ?? []);

  const status = errorStatus(error) ?? 0;
  const hasOwnShots = isOwn(draft, design) && Boolean(draft?.storyboards.length);
  const hasFailed = adopted?.status === 'failed' || (status >= 400 && status < 500 && !hasOwnShots);
  const errorMessage = hasFailed
    ? failureText(adopted?.errorMessage || error, 'err_storyboard_generate_failed')
    : '';
  workspace.set({
    storyboardGenerationInput: hasFailed ? { ...input, status: 'failed', errorMessage } : input,
    storyboardError: errorMessage,
  });
}

export async function generateStoryboards(workspace: Workspace): Promise<void> {
  const state = workspace.get();
  if (state.storyboardLoading) return;
  const clientRequestId = randomUuid();
  const missing = missingInput(state);
  const body = buildStoryboardRequest(state, clientRequestId);
  if (missing || !body) {
    workspace.set({ storyboardError: mvText(missing ?? 'err_storyboard_inputs_required') });
    return;
  }

  const design: Design = {
    workspace,
    projectId: body.project_id,
    input: pendingGenerationInput(clientRequestId),
    isCurrent: watchScope(workspace, workspace.tokens.storyboardRequest.begin()),
  };
  workspace.set({
    ...NO_STORYBOARD_WORK,
    ...NO_STORYBOARD_DETAIL,
    storyboardGenerationInput: design.input,
    storyboardLoading: true,
    step: 3,
  });
  void updateOpenProject(workspace, { currentStep: 3 });

  let isRunning = true;
  const following = followDesign(design, () => isRunning);
  await requestDesign(design, body).catch((error) => settleFailure(design, error));
  isRunning = false;
  await following;
  if (design.isCurrent()) workspace.set({ storyboardLoading: false });
}

/** Back to the second step. The editor's timeline, the clip tasks and the vault keep what they have. */
export function resetStoryboards(workspace: Workspace): void {
  if (!workspace.get().project) return;
  workspace.endRequests(['storyboardRequest', 'productionRequest']);
  workspace.set({
    ...NO_STORYBOARD_WORK,
    ...STORYBOARD_STEP,
    beatPlanGenerating: false,
    productionLoading: false,
    productionSaving: false,
    clipSettings: {},
    selectedVersionIds: {},
    versionDrafts: {},
    step: 2,
  });
  void saveDraft(workspace, currentWorkflowDraft(workspace.get()), { currentStep: 2 });
}
