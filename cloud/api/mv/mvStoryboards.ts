import { randomUUID } from 'node:crypto';
import type { Context } from 'hono';
import { z } from 'zod';
import type { MvWorkflowDraft } from '../../../src/services/mv/model/draft/workflowDraft';
import {
  type MvStoryboard,
  normalizeStoryboards,
} from '../../../src/services/mv/model/generation/storyboard';
import { buildStoryboardVersionSnapshot } from '../../../src/services/mv/model/generation/storyboardEdits';
import { parseVaultReference } from '../../../src/services/mv/model/generation/vaultReference';
import { sceneStatesOf } from '../../../src/services/mv/model/plans/scenePlan';
import { type CloudEnv, HttpError, type JobStartOptions, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import {
  branchIds,
  changedFields,
  generationFields,
  knownGenerations,
  ownBranch,
  replacedTexts,
  requireKnownResults,
  requireReplacedTexts,
  resultsChanged,
} from '../../records/mv/branchRequests';
import { readDraft, updateDraft } from '../../records/mv/drafts';
import { projectReply } from '../../records/mv/replies';
import { storyboardOf, updateStoryboard } from '../../records/mv/storyboards';
import { requirePoints, spendPoints } from '../../records/points';
import { imageQueuePoints } from '../../records/prices';
import { sourceUrl } from '../../records/vaultImages';
import { requireProfile } from '../../requests';
import { drawFrames, type FramesInput, frameCountOf, withoutFrames } from './clips/drawFrames';
import { designShots } from './story/shots';

const STORYBOARDS = '/api/mv-video/storyboards';
const ACTION = 'mv.storyboard.generate';
const SECONDS_BETWEEN_SHOTS = 0.7;

const requestFields = { ...generationFields, ...branchIds };
const withId = z.looseObject({ id: field.key });
const asksForFailure = (shot: MvStoryboard): boolean => shot.final_text.includes('#fail');

export const mvStoryboards: RouteModule = (routes, cloud) => {
  const { db, jobs } = cloud;
  const draw = jobs.kind('mv-storyboard-frames', drawFrames);
  const startFrames = (
    c: Context<CloudEnv>,
    shot: MvStoryboard,
    input: Omit<FramesInput, 'storyboardId'>,
    options: Omit<JobStartOptions, 'charge'>,
  ) =>
    draw(
      c,
      { ...input, storyboardId: shot.id },
      {
        ...options,
        charge: (rows) =>
          spendPoints(
            rows,
            requireProfile(c).profileId,
            ACTION,
            frameCountOf(shot),
            c.get('now'),
            imageQueuePoints[input.model],
          ),
      },
    );

  /** The leads are the same in every shot, whatever reference images it has. */
  async function picturesFor(c: Context<CloudEnv>, draft: MvWorkflowDraft, leadIds: string[]) {
    const chosen = draft.characterImages.filter(({ id }) => leadIds.includes(id));
    const leads = chosen.flatMap(({ image_url }) => image_url ?? []);
    const places = sceneStatesOf(draft.scenePlan).flatMap(({ media_url }) => media_url ?? []);
    const picked = [...new Set([...leads, ...places])].filter(parseVaultReference);
    const urls = picked.map(async (url) => [url, await sourceUrl(c, routes, cloud, url)]);
    return { leads, vaultUrls: Object.fromEntries(await Promise.all(urls)) };
  }

  // Responds with the texts; the images follow in the draft.
  routes.post(`${STORYBOARDS}/generate`, async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, {
      ...requestFields,
      character_images: z.array(withId).min(1).max(2),
      known_generations: knownGenerations,
    });
    const { client_request_id: clientRequestId, image_model: model } = body;
    const leadIds = body.character_images.map(({ id }) => id);
    const { draft: shown } = await ownBranch(db, owner, body.project_id, body.branch_id);
    const pictures = await picturesFor(c, shown, leadIds);
    const { ref, storyboards } = await db.transaction(async (rows) => {
      const { ref, draft } = await ownBranch(rows, owner, body.project_id, body.branch_id);
      const isRepeated = draft.storyboardGenerationInput?.clientRequestId === clientRequestId;
      if (isRepeated && draft.storyboards.length > 0) return { ref, storyboards: draft.storyboards };
      // Another device has discarded what this order had brought, and a late repeat would charge it again.
      if (draft.discardedGenerations.includes(clientRequestId)) throw resultsChanged();
      if (draft.storyboards.length > 0)
        requireKnownResults(draft.storyboardGenerationInput, body.known_generations);
      requireKnownResults(draft.characterGenerationInput, body.known_generations);

      const leads = draft.characterImages.filter(({ id }) => leadIds.includes(id));
      // Another device has picked others from the vault, which belong to no generation.
      if (leads.length < leadIds.length) throw resultsChanged();
      const storyboards = designShots(randomUUID().slice(0, 4), draft, leads, body.language);
      const frames = storyboards.reduce((sum, shot) => sum + frameCountOf(shot), 0);
      await requirePoints(rows, owner.profileId, ACTION, frames * imageQueuePoints[model], c.get('now'));
      await updateDraft(rows, ref, {
        storyboards,
        storyboardGenerationInput: { clientRequestId, status: 'succeeded', batchId: clientRequestId },
        storyboardImageModel: model,
        selectedCharacters: leads.map(({ id }) => id),
        selectedStoryboards: storyboards.map(({ id }) => id),
      });
      for (const [index, shot] of storyboards.entries()) {
        const seconds = drawFrames.seconds + index * SECONDS_BETWEEN_SHOTS;
        const input = { ref, model, ...pictures, shouldFail: asksForFailure(shot) };
        await startFrames(c, shot, input, { rows, seconds });
      }
      return { ref, storyboards };
    });
    const project = await projectReply(db, ref.projectId);
    return c.json({ ok: true, storyboards, image_batch_id: clientRequestId, project });
  });

  routes.post(`${STORYBOARDS}/retry-image`, async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, { ...requestFields, storyboard: withId });
    const { ref, draft } = await ownBranch(db, owner, body.project_id, body.branch_id);
    const shot = storyboardOf(draft, body.storyboard.id);
    const pictures = await picturesFor(c, draft, draft.selectedCharacters);
    const job = await startFrames(
      c,
      shot,
      { ref, model: body.image_model, ...pictures, shouldFail: false },
      { requestId: body.client_request_id },
    );
    const storyboard = await jobs.resultOf(c, job);
    return c.json({ ok: true, storyboard, project: await projectReply(db, ref.projectId) });
  });

  routes.post(`${STORYBOARDS}/adjust`, async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, {
      ...requestFields,
      storyboard: withId,
      changed_fields: changedFields,
      replaced_texts: replacedTexts,
      regenerate_image: z.boolean(),
    });
    const { ref, draft } = await ownBranch(db, owner, body.project_id, body.branch_id);
    const stored = storyboardOf(draft, body.storyboard.id);
    const { id } = stored;
    const [sent] = normalizeStoryboards([body.storyboard]);
    if (!sent) throw new HttpError(422, '请填写分镜标题和完整分镜文字');
    const texts = buildStoryboardVersionSnapshot(sent);
    requireReplacedTexts(buildStoryboardVersionSnapshot(stored), texts, body.replaced_texts);
    const unchanged = Object.entries(stored).filter(
      ([name]) => name in texts && body.changed_fields?.includes(name) === false,
    );
    const edited = { ...sent, ...Object.fromEntries(unchanged) };
    // The user can't change timing, images and materials here.
    const changes = {
      ...buildStoryboardVersionSnapshot(edited),
      subshots: edited.subshots,
      ...(body.regenerate_image && withoutFrames(edited, 'pending')),
    };
    const leadIds = body.regenerate_image ? draft.selectedCharacters : [];
    const pictures = await picturesFor(c, draft, leadIds);
    const input = { ref, model: body.image_model, ...pictures, shouldFail: asksForFailure(edited) };
    const storyboard = await db.transaction(async (rows) => {
      if (body.regenerate_image) {
        const options = { rows, requestId: body.client_request_id };
        const { isRepeated } = await startFrames(c, edited, input, options);
        // Read again, since its frames may be finished already.
        if (isRepeated) return storyboardOf(await readDraft(rows, ref), id);
      }
      return updateStoryboard(rows, ref, id, () => changes);
    });
    return c.json({ ok: true, storyboard, project: await projectReply(db, ref.projectId) });
  });
};
