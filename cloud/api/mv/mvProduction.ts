import { z } from 'zod';
import type { MvWorkflowDraft } from '../../../src/services/mv/model/draft/workflowDraft';
import {
  type BeatSegmentPlan,
  normalizeBeatSegmentPlan,
} from '../../../src/services/mv/model/plans/beatSegmentPlan';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { BRANCH_PATH, type OwnBranch, ownBranch } from '../../records/mv/branchRequests';
import { updateDraft } from '../../records/mv/drafts';
import { projectReply } from '../../records/mv/replies';
import { requireProfile } from '../../requests';
import { firstCut, productionPlanOf } from './story/plans';

const bundleOf = (draft: MvWorkflowDraft) => ({
  music_reference_plan: draft.musicReferencePlan,
  music_direction_plan: draft.musicDirectionPlan,
  beat_segment_plan: draft.beatSegmentPlan,
  initial_beat_segment_plan: draft.initialBeatSegmentPlan,
  branch_production_plan: draft.branchProductionPlan,
  scene_plan: draft.scenePlan,
  scene_asset_candidates: draft.sceneAssetCandidates,
});

async function ensureBundle(rows: Queries, { ref, script, draft }: OwnBranch, force = false) {
  if (draft.beatSegmentPlan && !force) return bundleOf(draft);
  const plans = firstCut(ref.branchId, script, draft);
  await updateDraft(rows, ref, plans);
  return bundleOf({ ...draft, ...plans });
}

/** Whether the plan still has the stored segments, without gaps from the song's start to its end. */
const coversSong = (plan: BeatSegmentPlan, { segments: stored }: BeatSegmentPlan): boolean =>
  plan.segments.length === stored.length &&
  plan.segments.at(-1)!.end_ms === stored.at(-1)!.end_ms &&
  plan.segments.every(
    ({ segment_id, start_ms }, index) =>
      segment_id === stored[index]!.segment_id &&
      start_ms === (plan.segments[index - 1]?.end_ms ?? stored[0]!.start_ms),
  );

export const mvProduction: RouteModule = (routes, { db }) => {
  routes.post(`${BRANCH_PATH}/production/ensure`, async (c) => {
    const owner = requireProfile(c);
    const { id, branchId } = c.req.param();
    const bundle = await db.transaction(async (rows) =>
      ensureBundle(rows, await ownBranch(rows, owner, id, branchId)),
    );
    return c.json({ ok: true, ...bundle });
  });

  routes.post(`${BRANCH_PATH}/beat-segment-plan/generate`, async (c) => {
    const owner = requireProfile(c);
    const { id, branchId } = c.req.param();
    const { force } = await readBody(c, { force: z.boolean().default(false) });
    const bundle = await db.transaction(async (rows) =>
      ensureBundle(rows, await ownBranch(rows, owner, id, branchId), force),
    );
    return c.json({ ok: true, ...bundle, project: await projectReply(db, id) });
  });

  routes.put(`${BRANCH_PATH}/beat-segment-plan`, async (c) => {
    const owner = requireProfile(c);
    const { id, branchId } = c.req.param();
    const body = await readBody(c, { expected_revision: z.int(), plan: field.object, confirm: z.boolean() });
    await db.transaction(async (rows) => {
      const { ref, draft } = await ownBranch(rows, owner, id, branchId);
      const stored = draft.beatSegmentPlan;
      if (stored?.revision !== body.expected_revision) throw new HttpError(409, '片段计划已在别处修改');
      const sent = normalizeBeatSegmentPlan(body.plan);
      if (!sent || !coversSong(sent, stored)) {
        throw new HttpError(422, '片段需要首尾相接，并填写画面内容');
      }
      const plan: BeatSegmentPlan = {
        ...stored,
        segments: sent.segments,
        revision: stored.revision + 1,
        status: body.confirm ? 'confirmed' : 'draft',
      };
      // After an adjustment of the script, the user decides whether to keep or replace the scenes.
      const dropsScenes = !draft.sceneAssetsNeedReview;
      await updateDraft(rows, ref, {
        beatSegmentPlan: plan,
        branchProductionPlan: body.confirm ? productionPlanOf(plan) : null,
        ...(dropsScenes && { scenePlan: null, sceneAssetCandidates: {} }),
      });
    });
    return c.json({ ok: true, project: await projectReply(db, id) });
  });
};
