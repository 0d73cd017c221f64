import { randomUuid } from '@/lib/crypto/randomUuid';
import type { JsonRecord } from '@/lib/values';
import type { BeatSegmentPlan } from '@/services/mv/model/plans/beatSegmentPlan';
import {
  type MvProductionBundle,
  normalizeProductionBundle,
} from '@/services/mv/model/plans/productionBundle';
import { mvBranchPath, mvRequest } from '@/services/mv/mvRequest';
import { scrollToProductionPlanner } from '../store/navigation';
import { applyServerProject } from '../store/projectSync';
import { watchScope } from '../store/scope';
import { scopedRequest } from '../store/scopedRequest';
import { scopeKey } from '../store/selectors';
import type { WorkspaceState } from '../store/state';
import { failureText } from '../store/texts';
import type { Changes, Workspace, WorkspaceRule } from '../store/workspace';

export type BranchRequest = (path: string, json?: JsonRecord, method?: string) => Promise<JsonRecord>;

/** Calls below the branch that is open now; null without one. They are judged by their status alone. */
export function requestsOfOpenBranch({ project }: WorkspaceState): BranchRequest | null {
  if (!project?.activeBranchId) return null;
  const base = mvBranchPath(project.id, project.activeBranchId);
  return (path, json, method = 'POST') => mvRequest(`${base}/${path}`, { method, json }, { ok: 'ignored' });
}

const songPlansOf = (bundle: MvProductionBundle): Changes => ({
  musicReferencePlan: bundle.music_reference_plan,
  musicDirectionPlan: bundle.music_direction_plan,
  initialBeatSegmentPlan: bundle.initial_beat_segment_plan,
});

function applyProductionBundle(workspace: Workspace, bundle: MvProductionBundle): void {
  workspace.set({
    ...songPlansOf(bundle),
    beatSegmentPlan: bundle.beat_segment_plan,
    branchProductionPlan: bundle.branch_production_plan,
    scenePlan: bundle.scene_plan,
    sceneAssetCandidates: bundle.scene_asset_candidates,
  });
}

const editableFieldsOf = (plan: BeatSegmentPlan): string =>
  JSON.stringify(
    plan.segments.map((segment) => [segment.start_ms, segment.end_ms, segment.visual_description]),
  );

function isEditOf(held: BeatSegmentPlan | null, stored: BeatSegmentPlan | null): boolean {
  if (held?.status !== 'draft' || !stored) return false;
  const isSameRevision = held.branch_id === stored.branch_id && held.revision === stored.revision;
  return isSameRevision && editableFieldsOf(held) !== editableFieldsOf(stored);
}

/** Reads the open branch's plans. Edits that the server hasn't seen stay, unless they have just been saved. */
export async function ensureProduction(
  workspace: Workspace,
  { keepEdits = true } = {},
): Promise<MvProductionBundle | null> {
  const state = workspace.get();
  const request = requestsOfOpenBranch(state);
  if (!request || !state.selectedScript || state.beatPlanGenerating) return null;
  const isCurrent = watchScope(workspace, workspace.tokens.productionRequest.begin());
  workspace.set({ productionLoading: true, productionError: '' });
  try {
    const bundle = normalizeProductionBundle(await request('production/ensure'));
    if (!bundle) throw new Error('The reply holds no plans.');
    if (!isCurrent()) return null;
    if (keepEdits && isEditOf(workspace.get().beatSegmentPlan, bundle.beat_segment_plan))
      workspace.set(songPlansOf(bundle));
    else applyProductionBundle(workspace, bundle);
    return bundle;
  } catch (error) {
    if (isCurrent()) workspace.set({ productionError: failureText(error, 'production_load_failed') });
    return null;
  } finally {
    if (isCurrent()) workspace.set({ productionLoading: false });
  }
}

export const keepProductionLoaded: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [state.step, scopeKey(state), state.selectedScript, state.language, state.hydrations],
    (state) => {
      if (state.step >= 2 && state.draftStatus === 'loaded') void ensureProduction(workspace);
    },
  );

/** The server hands back the plan that the branch already has, if any. */
export async function generateBeatSegmentPlan(workspace: Workspace): Promise<void> {
  const state = workspace.get();
  const request = requestsOfOpenBranch(state);
  if (!request) return;
  workspace.set({ beatPlanGenerating: true, productionLoading: true, productionError: '' });
  scrollToProductionPlanner();
  await scopedRequest(workspace, {
    token: workspace.tokens.productionRequest.begin(),
    send: () =>
      request('beat-segment-plan/generate', {
        client_request_id: randomUuid(),
        language: state.language,
        force: false,
      }),
    onSuccess(reply) {
      const bundle = normalizeProductionBundle(reply);
      if (!bundle?.beat_segment_plan) throw new Error('The reply holds no beat segment plan.');
      applyProductionBundle(workspace, bundle);
    },
    onFailure: (error) =>
      workspace.set({ productionError: failureText(error, 'production_generate_failed') }),
    onSettled: () => workspace.set({ beatPlanGenerating: false, productionLoading: false }),
  });
}

export async function saveBeatSegmentPlan(workspace: Workspace, confirm: boolean): Promise<void> {
  const state = workspace.get();
  const request = requestsOfOpenBranch(state);
  const plan = state.beatSegmentPlan;
  if (!request || !plan || state.productionSaving) return;
  const isCurrent = watchScope(workspace);
  workspace.set({ productionSaving: true, productionError: '' });
  try {
    const reply = await request(
      'beat-segment-plan',
      { expected_revision: plan.revision, plan, confirm },
      'PUT',
    );
    if (isCurrent() && !(await ensureProduction(workspace, { keepEdits: false })))
      throw new Error('The saved plan was not read back.');
    applyServerProject(workspace, reply.project, isCurrent);
  } catch (error) {
    if (isCurrent()) workspace.set({ productionError: failureText(error, 'production_save_failed') });
  } finally {
    if (isCurrent()) workspace.set({ productionSaving: false });
  }
}
