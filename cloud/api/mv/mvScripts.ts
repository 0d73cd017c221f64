import type { Context } from 'hono';
import { z } from 'zod';
import type { MvWorkflowDraft } from '../../../src/services/mv/model/draft/workflowDraft';
import {
  type MvScript,
  normalizeScript,
  SCRIPT_COUNT,
} from '../../../src/services/mv/model/generation/script';
import { withSegmentEdits } from '../../../src/services/mv/model/plans/beatSegmentPlan';
import { normalizeMusicDirectionPlan } from '../../../src/services/mv/model/plans/musicDirectionPlan';
import { MAX_SELECTED_STYLES } from '../../../src/services/mv/model/visualStyles';
import { type CloudEnv, HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { readText, thingsAmong } from '../../media/painting/vocabulary';
import { imageUrl } from '../../media/urls';
import { parseLrc } from '../../records/lyricTiming';
import {
  changedFields,
  generationFields,
  imageCharge,
  knownGenerations,
  replacedTexts,
  requireKnownResults,
  requireReplacedTexts,
} from '../../records/mv/branchRequests';
import { readDraft, updateDraft } from '../../records/mv/drafts';
import {
  branchesOf,
  generationsOf,
  ownProject,
  projectById,
  replaceBranches,
  updateBranch,
  updateProject,
} from '../../records/mv/projects';
import { projectReply } from '../../records/mv/replies';
import { withoutStoryboards } from '../../records/mv/storyboards';
import { spendPoints } from '../../records/points';
import { requireProfile } from '../../requests';
import { planMusic } from './songAnalysis/plans';
import type { SongStructure } from './songAnalysis/structure';
import { retold } from './story/changedScripts';
import { renewLeadPrompts } from './story/leadPrompts';
import { firstCut, renewScenes } from './story/plans';
import { writeScripts } from './story/scripts';
import { sceneIn, styledSeed } from './story/visualStyles';

const SCRIPTS = '/api/mv-video/scripts';
const SECONDS_PER_SCRIPT = 1.3;
const STILL_SECONDS = 2.5;
const ADJUST_SECONDS = 1;
const EDITABLE_FIELDS = [
  'title',
  'body',
  'tags',
  'scenes',
  'duration_fit',
  'protagonist_1_description',
  'protagonist_2_description',
] as const;

const requestFields = {
  ...generationFields,
  project_id: field.key,
  aspect_ratio: z.enum(['16:9', '9:16']),
};

const briefFields = {
  ...requestFields,
  mv_type: z.object({ id: field.key, title: field.text(200) }),
  creative_brief: field.requiredText('创意描述', 500),
  song_title: field.text(300),
  protagonist_count: z.literal([1, 2]),
  user_selected_style_ids: z.array(field.key).max(MAX_SELECTED_STYLES).default([]),
  single_visual_style: z.boolean().default(false),
  started_at: z.iso.datetime().optional(),
  known_generations: knownGenerations,
};

const editedScript = z.looseObject({
  id: field.key,
  title: field.requiredText('剧本标题', 120),
  body: field.requiredText('剧本内容', 4000),
  protagonist_1_description: field.requiredText('主角描述', 1200),
});

interface Generation {
  projectId: string;
  requestId: string;
  scripts: MvScript[];
}

interface Still {
  projectId: string;
  /** Script ids repeat between generations, but branch ids don't. */
  branchId: string;
  ratio: string;
  model: string;
}

const failureMark = (brief: string) => /#fail(-image)?/.exec(brief)?.[0];

export const mvScripts: RouteModule = (routes, { db, jobs }) => {
  const writeTexts = jobs.kind<Generation & { fails?: boolean }, MvScript[]>('mv-scripts', {
    seconds: SECONDS_PER_SCRIPT * SCRIPT_COUNT,
    async finish(rows, { input: { projectId, requestId, scripts, fails } }) {
      const { scriptGenerationInput: input } = await readDraft(rows, { projectId });
      if (input?.clientRequestId !== requestId) throw new HttpError(409, '剧本已重新生成');
      if (fails) throw new HttpError(502, '剧本生成失败');
      for (const script of scripts) {
        const branch = await branchOfScript(rows, projectId, script.id);
        if (!branch.script.title) await saveScript(rows, projectId, script);
      }
      if (scripts.length === SCRIPT_COUNT) {
        await updateDraft(rows, { projectId }, { scriptGenerationInput: { ...input, status: 'succeeded' } });
      }
      return scripts;
    },
  });

  const drawStill = jobs.kind<Still & { fails?: boolean }, Partial<MvScript>>('mv-script-still', {
    seconds: STILL_SECONDS,
    async finish(rows, { id, input }) {
      const script = await writtenScript(rows, input);
      const { creativeBrief } = await readDraft(rows, input);
      const image = input.fails
        ? { image_status: 'failed' as const }
        : stillOf(script, creativeBrief, input, id);
      await saveScript(rows, input.projectId, { ...script, ...image });
      return image;
    },
  });

  interface Adjustment extends Still {
    edited: MvScript;
    changed?: string[];
    redraws: boolean;
    /** On the page that adjusts the script; another device may have switched to another one meanwhile. */
    isOpen: boolean;
  }
  const adjust = jobs.kind<Adjustment, MvScript>('mv-script-adjust', {
    seconds: ADJUST_SECONDS,
    async finish(rows, { id, input }) {
      const changed = EDITABLE_FIELDS.filter((name) => input.changed?.includes(name) ?? true);
      const texts = Object.fromEntries(changed.map((name) => [name, input.edited[name]]));
      const former = await writtenScript(rows, input);
      const { creativeBrief } = await readDraft(rows, input);
      const adjusted = retold({ ...former, ...texts }, former, creativeBrief);
      const script = { ...adjusted, ...(input.redraws && stillOf(adjusted, creativeBrief, input, id)) };
      await saveScript(rows, input.projectId, script);
      if (input.isOpen) await restartBranch(rows, input, former, script);
      return script;
    },
  });

  /** The scripts arrive in the draft one by one, each followed by its still. */
  async function scheduleParts(
    c: Context<CloudEnv>,
    rows: Queries,
    generation: Generation,
    still: Omit<Still, 'branchId'> & { fails: boolean },
  ) {
    const { projectId, requestId, scripts } = generation;
    for (const [index, branch] of (await branchesOf(rows, [projectId])).entries()) {
      const seconds = SECONDS_PER_SCRIPT * (index + 1);
      const options = { rows, requestId: `${requestId}:${index}`, seconds };
      if (index < SCRIPT_COUNT - 1)
        await writeTexts(c, { ...generation, scripts: scripts.slice(0, index + 1) }, options);
      await drawStill(c, { ...still, branchId: branch.id }, { ...options, seconds: seconds + STILL_SECONDS });
    }
  }

  routes.post(`${SCRIPTS}/generate`, async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, briefFields);
    const { id: projectId } = await ownProject(db, owner, body.project_id);
    const draft = withCurrentLyrics(await readDraft(db, { projectId }));
    const { musicDirectionPlan } = draft;

    const requestId = body.client_request_id;
    const earlierSets = await countWrittenSets(db, owner.profileId, projectId);
    const generation = { projectId, requestId, scripts: writeScripts(body, draft, earlierSets) };
    const input = { clientRequestId: requestId, status: 'pending', startedAt: body.started_at };
    const mark = failureMark(body.creative_brief);
    const job = await db.transaction(async (rows) => {
      const { scriptGenerationInput: former, generatedScripts } = await readDraft(rows, { projectId });
      const derived = (await branchesOf(rows, [projectId])).flatMap(generationsOf);
      const action = generatedScripts.length === 0 ? 'mv.script.generate' : 'mv.script.regenerate';
      const started = await writeTexts(
        c,
        { ...generation, fails: mark === '#fail' },
        {
          rows,
          requestId,
          charge() {
            for (const replaced of [former, ...derived])
              requireKnownResults(replaced, body.known_generations);
            return spendPoints(rows, owner.profileId, action, 1, c.get('now'));
          },
        },
      );
      if (started.isRepeated) {
        requireKnownResults(former, [requestId]);
        return started;
      }

      await replaceBranches(
        rows,
        projectId,
        generation.scripts.map(({ id }) => ({ id })),
      );
      await updateDraft(
        rows,
        { projectId },
        { scriptGenerationInput: input, generatedScripts: [], musicDirectionPlan },
      );
      await updateProject(rows, projectId, { current_step: 2 });
      if (mark !== '#fail') {
        const still = { projectId, ratio: body.aspect_ratio, model: body.image_model, fails: Boolean(mark) };
        await scheduleParts(c, rows, generation, still);
      }
      return started;
    });

    const scripts = await jobs.resultOf(c, job).catch(async (error) => {
      await db.transaction((rows) => recordFailure(rows, generation));
      throw error;
    });
    return c.json({ ok: true, scripts, project: await projectReply(db, projectId) });
  });

  async function requestedStill(
    c: Context<CloudEnv>,
    body: z.infer<z.ZodObject<typeof requestFields>>,
    scriptId: string,
  ) {
    const { id: projectId } = await ownProject(db, requireProfile(c), body.project_id);
    const { id: branchId, script } = await branchOfScript(db, projectId, scriptId);
    const still: Still = { projectId, branchId, ratio: body.aspect_ratio, model: body.image_model };
    // The first image is included in the price of the scripts.
    const charge =
      normalizeScript(script).image_status === 'failed'
        ? undefined
        : imageCharge(c, 'image.develop.generate', body.image_model);
    return { still, charge };
  }

  routes.post(`${SCRIPTS}/retry-image`, async (c) => {
    requireProfile(c);
    const body = await readBody(c, { ...requestFields, script: z.object({ id: field.key }) });
    const { still, charge } = await requestedStill(c, body, body.script.id);
    const image = await jobs.resultOf(
      c,
      await drawStill(c, still, { requestId: body.client_request_id, charge }),
    );
    return c.json({ ok: true, ...image, project: await projectReply(db, still.projectId) });
  });

  routes.post(`${SCRIPTS}/adjust`, async (c) => {
    requireProfile(c);
    const body = await readBody(c, {
      ...requestFields,
      branch_id: field.key.nullable(),
      script: editedScript,
      changed_fields: changedFields,
      replaced_texts: replacedTexts,
      regenerate_image: z.boolean(),
      known_generations: knownGenerations,
    });
    const { still, charge } = await requestedStill(c, body, body.script.id);
    const redraws = body.regenerate_image;
    const isOpen = body.branch_id === still.branchId;
    if (isOpen)
      requireKnownResults((await readDraft(db, still)).storyboardGenerationInput, body.known_generations);
    const edited = normalizeScript(body.script);
    requireReplacedTexts(await writtenScript(db, still), edited, body.replaced_texts);
    const job = await adjust(
      c,
      { ...still, edited, changed: body.changed_fields, redraws, isOpen },
      {
        requestId: body.client_request_id,
        ...(redraws && { seconds: STILL_SECONDS, charge }),
      },
    );
    const script = await jobs.resultOf(c, job);
    const project = await projectReply(db, still.projectId);
    return c.json({ ok: true, script, project, selected_target: isOpen });
  });
};

async function countWrittenSets(rows: Queries, profileId: string, projectId: string): Promise<number> {
  const sets = await rows.query(
    `select from jobs where user_id = $1 and kind = 'mv-scripts' and status = 'succeeded'
      and input ->> 'projectId' = $2 and jsonb_array_length(input -> 'scripts') = $3`,
    [profileId, projectId, SCRIPT_COUNT],
  );
  return sets.length;
}

async function branchOfScript(rows: Queries, projectId: string, scriptId: string) {
  const branch = (await branchesOf(rows, [projectId])).find(({ script_id }) => script_id === scriptId);
  if (!branch) throw new HttpError(404, '剧本不存在');
  return branch;
}

async function writtenScript(rows: Queries, { projectId, branchId }: Still): Promise<MvScript> {
  const branch = (await branchesOf(rows, [projectId])).find(({ id }) => id === branchId);
  if (!branch?.script.title) throw new HttpError(404, '剧本不存在');
  return normalizeScript(branch.script);
}

/** A script is stored twice: in the draft, and as its branch's snapshot. */
async function saveScript(rows: Queries, projectId: string, script: MvScript) {
  const others = (await readDraft(rows, { projectId })).generatedScripts.filter(({ id }) => id !== script.id);
  const generatedScripts = [...others, script].sort((a, b) => a.id.localeCompare(b.id));
  await updateDraft(rows, { projectId }, { generatedScripts });
  await updateBranch(rows, (await branchOfScript(rows, projectId, script.id)).id, { script });
}

function stillOf(script: MvScript, brief: string, { ratio, model }: Still, seed: string) {
  const { title, scenes, summary, visualStylePlan } = script;
  const scene = sceneIn([title, scenes[0]?.title, summary].join('。'), brief);
  const leads = [script.protagonist_1_description, script.protagonist_2_description];
  const figures = [...leads.flatMap((lead) => readText(lead).figures), ...thingsAmong(scene.figures)];
  return {
    image_status: 'ready' as const,
    image_url: imageUrl(styledSeed({ ...scene, figures }, seed, visualStylePlan), ratio),
    image_prompt: summary,
    image_model: model,
  };
}

/** The lyrics may have been recognized or typed after the song was analysed. */
function withCurrentLyrics(draft: MvWorkflowDraft): MvWorkflowDraft {
  const { audioAnalysis, musicReferencePlan, songLyrics, musicMode } = draft;
  if (!audioAnalysis || !musicReferencePlan) throw new HttpError(409, '音频结构计划尚未就绪');
  const lyrics = parseLrc(songLyrics, audioAnalysis.duration_ms);
  const plans = planMusic(audioAnalysis as SongStructure, lyrics, musicMode);
  return { ...draft, musicDirectionPlan: normalizeMusicDirectionPlan(plans.musicDirectionPlan) };
}

/**
 * Discards what was derived from the open script's former text, except for what the user has edited; characters and
 * scenes are kept, marked for review. Other scripts keep their work, which the user doesn't see while changing a text.
 */
async function restartBranch(rows: Queries, ref: Still, former: MvScript, script: MvScript) {
  const draft = await readDraft(rows, ref);
  const plans = firstCut(ref.branchId, script, draft);
  await updateDraft(rows, ref, {
    ...plans,
    beatSegmentPlan: withSegmentEdits(
      plans.beatSegmentPlan,
      draft.beatSegmentPlan,
      draft.initialBeatSegmentPlan,
    ),
    characterImages: renewLeadPrompts(draft.characterImages, former, script),
    characterAssetsNeedReview: draft.characterImages.length > 0,
    scenePlan: draft.scenePlan && renewScenes(draft.scenePlan, script, plans.beatSegmentPlan.revision),
    sceneAssetsNeedReview: draft.scenePlan !== null,
    ...withoutStoryboards(draft),
  });
  await updateBranch(rows, ref.branchId, { current_step: 2 });
  const project = await projectById(rows, ref.projectId);
  if (project.active_branch_id === ref.branchId)
    await updateProject(rows, ref.projectId, { current_step: 2 });
}

/** Stores the failure in the draft, for a page that is no longer waiting for the answer. */
async function recordFailure(rows: Queries, { projectId, requestId }: Generation) {
  const { scriptGenerationInput: input } = await readDraft(rows, { projectId });
  if (input?.clientRequestId !== requestId) return;
  await replaceBranches(rows, projectId, []);
  await updateDraft(
    rows,
    { projectId },
    { generatedScripts: [], scriptGenerationInput: { ...input, status: 'failed' } },
  );
  await updateProject(rows, projectId, { current_step: 1 });
}
