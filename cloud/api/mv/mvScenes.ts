import { z } from 'zod';
import { vaultReference } from '../../../src/services/mv/model/generation/vaultReference';
import {
  normalizeScenePlan,
  type SceneAssetCandidates,
  type ScenePlan,
  sceneStatesOf,
} from '../../../src/services/mv/model/plans/scenePlan';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { writeShot } from '../../media/painting/shots';
import { thingsAmong } from '../../media/painting/vocabulary';
import { imageUrl } from '../../media/urls';
import {
  BRANCH_PATH,
  generationFields,
  imageCharge,
  knownGenerations,
  ownBranch,
  requireKnownResults,
  requireKnownStoryboards,
  requireShownImage,
} from '../../records/mv/branchRequests';
import { type DraftRef, readDraft, updateDraft } from '../../records/mv/drafts';
import { branchesOf } from '../../records/mv/projects';
import { projectReply } from '../../records/mv/replies';
import { requireOwnedRow } from '../../records/requireOwnedRow';
import { requireProfile } from '../../requests';
import { confirmImage, keepImages, planScenes, type SceneImage, scenePrompt } from './story/plans';
import { sceneIn, styledSeed } from './story/visualStyles';

const IMAGE_SECONDS = 2;
const VAULT_TABLES = { generated: 'generated_images', uploaded: 'vault_image_assets' };

function findState(plan: ScenePlan | null, stateId: string) {
  for (const location of plan?.locations ?? []) {
    const state = location.states.find(({ state_id }) => state_id === stateId);
    if (state) return { location, state };
  }
  throw new HttpError(404, '场景不存在');
}

async function confirmState(
  rows: Queries,
  ref: DraftRef,
  stateId: string,
  image: SceneImage,
): Promise<ScenePlan> {
  const plan = (await readDraft(rows, ref)).scenePlan!;
  confirmImage(plan, findState(plan, stateId).state, image);
  await updateDraft(rows, ref, { scenePlan: plan });
  return plan;
}

/** The images that the project's branches have confirmed for the same places. */
async function findCandidates(
  rows: Queries,
  projectId: string,
  plan: ScenePlan,
): Promise<SceneAssetCandidates> {
  const known = (await branchesOf(rows, [projectId])).flatMap(
    ({ draft }) => normalizeScenePlan(draft.scenePlan)?.locations ?? [],
  );
  const entries = plan.locations.flatMap(({ location_fingerprint, name, states }) => {
    const candidates = known
      .filter((location) => location.location_fingerprint === location_fingerprint)
      .flatMap((location) => location.states)
      .flatMap(({ state_id: id, asset_version_id: current_version_id, media_url, image_prompt }) =>
        current_version_id
          ? { id, title: name, current_version_id, metadata: {}, version: { media_url, image_prompt } }
          : [],
      );
    return states.map(({ state_id }) => [state_id, candidates] as const);
  });
  return Object.fromEntries(entries);
}

export const mvScenes: RouteModule = (routes, { db, jobs }) => {
  const draw = jobs.kind<{ ref: DraftRef; stateId: string }, ScenePlan>('mv-scene', {
    seconds: IMAGE_SECONDS,
    async finish(rows, { id, input: { ref, stateId } }) {
      const { scenePlan, aspectRatio, visualStylePlan, creativeBrief } = await readDraft(rows, ref);
      const { state } = findState(scenePlan, stateId);
      const prompt = scenePrompt(state);
      // The first words count most, and users describe a place anew more often than they rename it.
      const scene = sceneIn(`${state.description} ${state.display_name}`, creativeBrief);
      const shot = writeShot({ framing: 'scene', cast: thingsAmong(scene.figures) });
      const seed = `${styledSeed(scene, id, visualStylePlan)}--${shot}`;
      return confirmState(rows, ref, stateId, {
        asset_version_id: id,
        media_url: imageUrl(seed, aspectRatio || '16:9'),
        image_prompt: prompt,
      });
    },
  });

  routes.post(`${BRANCH_PATH}/scene-plan/generate`, async (c) => {
    const owner = requireProfile(c);
    const { id, branchId } = c.req.param();
    const reply = await db.transaction(async (rows) => {
      const { ref, script, draft } = await ownBranch(rows, owner, id, branchId);
      // Maybe planned by another device. A page that changes what they were planned from drops them first.
      if (draft.scenePlan && !draft.sceneAssetsNeedReview)
        return { scene_plan: draft.scenePlan, scene_asset_candidates: draft.sceneAssetCandidates };
      if (draft.beatSegmentPlan?.status !== 'confirmed') throw new HttpError(409, '请先确认片段计划');
      if (draft.selectedCharacters.length === 0) throw new HttpError(409, '请先选定主角');
      const scenePlan = planScenes(
        crypto.randomUUID().slice(0, 8),
        script,
        draft.beatSegmentPlan,
        draft.selectedCharacters,
      );
      const candidates = await findCandidates(rows, id, scenePlan);
      for (const state of sceneStatesOf(scenePlan)) {
        if (candidates[state.state_id]?.length) state.confirmation_status = 'matched';
      }
      if (draft.scenePlan) keepImages(scenePlan, draft.scenePlan);
      await updateDraft(rows, ref, {
        scenePlan,
        sceneAssetCandidates: candidates,
        sceneAssetsNeedReview: false,
      });
      return { scene_plan: scenePlan, scene_asset_candidates: candidates };
    });
    return c.json({ ok: true, ...reply, project: await projectReply(db, id) });
  });

  // A state's first image is included in the price of the scripts.
  routes.post(`${BRANCH_PATH}/scene-assets/generate`, async (c) => {
    const owner = requireProfile(c);
    const { id, branchId } = c.req.param();
    const body = await readBody(c, {
      ...generationFields,
      state_id: field.key,
      is_first: z.boolean().optional(),
      asset_version_id: z.string().optional(),
      known_generations: knownGenerations,
    });
    const { ref, draft } = await ownBranch(db, owner, id, branchId);
    const { state } = findState(draft.scenePlan, body.state_id);
    const isRedraw = state.confirmation_status === 'confirmed';
    // The page that asks for a free first image hasn't seen yet that there is one.
    if (isRedraw && body.is_first)
      return c.json({ ok: true, scene_plan: draft.scenePlan, project: await projectReply(db, id) });
    const job = await draw(
      c,
      { ref, stateId: body.state_id },
      {
        requestId: body.client_request_id,
        ...(isRedraw && {
          async charge(rows) {
            await requireKnownStoryboards(rows, ref, body.known_generations);
            requireShownImage(state.asset_version_id, body.asset_version_id);
            return imageCharge(c, 'mv.scene.regenerate', body.image_model)(rows);
          },
        }),
      },
    );
    return c.json({ ok: true, scene_plan: await jobs.resultOf(c, job), project: await projectReply(db, id) });
  });

  routes.post(`${BRANCH_PATH}/scene-assets/confirm`, async (c) => {
    const owner = requireProfile(c);
    const { id, branchId } = c.req.param();
    const body = await readBody(c, {
      state_id: field.key,
      asset_version_id: field.key.optional(),
      vault_item_id: field.key.optional(),
      vault_source: z.enum(['generated', 'uploaded']).default('generated'),
      known_generations: knownGenerations,
    });
    const plan = await db.transaction(async (rows) => {
      const { ref, draft } = await ownBranch(rows, owner, id, branchId);
      findState(draft.scenePlan, body.state_id);
      requireKnownResults(draft.storyboardGenerationInput, body.known_generations);
      if (body.vault_item_id) {
        await requireOwnedRow(rows, VAULT_TABLES[body.vault_source], owner, body.vault_item_id, '图片不存在');
        return confirmState(rows, ref, body.state_id, {
          asset_version_id: crypto.randomUUID(),
          media_url: vaultReference(body.vault_source, body.vault_item_id),
          image_prompt: undefined,
        });
      }
      const candidate = draft.sceneAssetCandidates[body.state_id]?.find(
        (one) => one.current_version_id === body.asset_version_id,
      );
      if (!candidate) throw new HttpError(404, '场景素材不存在');
      const { media_url, image_prompt } = candidate.version as SceneImage;
      return confirmState(rows, ref, body.state_id, {
        asset_version_id: body.asset_version_id,
        media_url,
        image_prompt,
      });
    });
    return c.json({ ok: true, scene_plan: plan, project: await projectReply(db, id) });
  });
};
