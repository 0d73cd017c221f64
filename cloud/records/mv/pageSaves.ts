import { z } from 'zod';
import { recordList } from '../../../src/services/mv/model/fields';
import {
  normalizeCharacterGenerationInput,
  normalizeScriptGenerationInput,
} from '../../../src/services/mv/model/generation/generationInput';
import { normalizeBeatSegmentPlan } from '../../../src/services/mv/model/plans/beatSegmentPlan';
import { isSameScenePlan, normalizeScenePlan } from '../../../src/services/mv/model/plans/scenePlan';
import { normalizeMvSong } from '../../../src/services/mv/model/song/song';
import { HttpError, type Queries } from '../../contract';
import { writeDraft } from './drafts';
import { branchesOf, type Draft, projectById, replaceBranches } from './projects';

/**
 * Identifies the stored draft that a save is based on by its `updatedAt`, which changes with every save, but
 * not with generated results.
 */
export const replacedDraftAt = z.string().optional();

export function requireReplacedDraft(stored: { updatedAt?: unknown }, replacedAt?: string): void {
  if (replacedAt === undefined || replacedAt === (stored.updatedAt ?? '')) return;
  throw new HttpError(409, { code: 'DRAFT_CHANGED', message: '项目已在别处修改' });
}

/** Whether the page has cleared the scripts, or is about to generate new ones. */
function discardsScripts(stored: Draft, draft: Draft): boolean {
  const [before, now] = [stored, draft].map((one) =>
    normalizeScriptGenerationInput(one.scriptGenerationInput),
  );
  const isNewRequest = now?.status === 'pending' && now.clientRequestId !== before?.clientRequestId;
  return isNewRequest || (Array.isArray(draft.generatedScripts) && draft.generatedScripts.length === 0);
}

/** An autosave that was sent before a confirmation can arrive after it, and must not undo it. */
function withNewerPlans(stored: Draft, draft: Draft): Draft {
  const [held, sent] = [stored, draft].map((one) => normalizeBeatSegmentPlan(one.beatSegmentPlan));
  // Segments without a description are dropped when they are read, so a shorter list would delete them for
  // good.
  const keepsHeld =
    held && (!sent || held.revision > sent.revision || held.segments.length > sent.segments.length);
  const { beatSegmentPlan, initialBeatSegmentPlan, branchProductionPlan } = stored;
  const heldScenes = normalizeScenePlan(stored.scenePlan);
  const scenePlan = normalizeScenePlan(draft.scenePlan);
  return {
    ...draft,
    ...(keepsHeld && {
      beatSegmentPlan,
      initialBeatSegmentPlan,
      branchProductionPlan,
    }),
    ...(scenePlan && { scenePlan: isSameScenePlan(heldScenes, scenePlan) ? heldScenes : scenePlan }),
  };
}

const ANALYSIS_KEYS = [
  'productionPlanContract',
  'audioAnalysis',
  'audioAnalysisTask',
  'musicReferencePlan',
  'musicDirectionPlan',
] as const;

/** The page also saves during the analysis of its song, and may not know yet that this has finished. */
function withFinishedAnalysis(stored: Draft, draft: Draft): Draft {
  const isSameSong = normalizeMvSong(stored.song)?.id === normalizeMvSong(draft.song)?.id;
  if (!isSameSong || !stored.audioAnalysis || draft.audioAnalysis) return draft;
  return { ...draft, ...Object.fromEntries(ANALYSIS_KEYS.map((key) => [key, stored[key]])) };
}

/** The same for images: if they were saved as pending again, they would never be finished. */
function withFinishedImages(stored: Draft, draft: Draft): Draft {
  const finished = { ...draft };
  for (const [images, request] of [
    ['storyboards', 'storyboardGenerationInput'],
    ['characterImages', 'characterGenerationInput'],
  ] as const) {
    const [before, now] = [stored, draft].map((one) => normalizeCharacterGenerationInput(one[request]));
    const isSameSet = now?.clientRequestId === before?.clientRequestId;
    const known = recordList(stored[images]);
    if (Array.isArray(draft[images]))
      finished[images] = recordList(draft[images]).map((image) => {
        const held = known.find(({ id }) => id === image.id);
        if (held && image.image_status === 'pending') return held;
        // A character that was drawn again keeps its new image; the page may only change its prompt.
        const isRedrawn = images === 'characterImages' && isSameSet && held?.image_url;
        return isRedrawn ? { ...held, prompt: image.prompt } : image;
      });
    if (now?.status === 'pending' && isSameSet) finished[request] = stored[request];
  }
  return finished;
}

/** Only requests change scripts, and an open page may still have the version before such a request. */
function withAdjustedScripts(stored: Draft, draft: Draft): Draft {
  const [before, now] = [stored, draft].map((one) =>
    normalizeScriptGenerationInput(one.scriptGenerationInput),
  );
  if (!now || now.clientRequestId !== before?.clientRequestId) return draft;
  const known = recordList(stored.generatedScripts);
  const generatedScripts = recordList(draft.generatedScripts).map(
    (script) => known.find(({ id }) => id === script.id) ?? script,
  );
  return { ...draft, generatedScripts };
}

/** The video editor saves these itself, maybe on another device. */
const EDITOR_KEYS = ['timeline', 'transitions', 'subtitles'];

function withEditorLists(stored: Draft, draft: Draft): Draft {
  const held = Object.entries(stored.videoGeneration ?? {}).filter(([key]) => EDITOR_KEYS.includes(key));
  return { ...draft, videoGeneration: Object.assign({}, draft.videoGeneration, Object.fromEntries(held)) };
}

/**
 * A save can arrive after the branch was switched, so the draft goes to the branch of the script that it
 * belongs to.
 */
export async function savePageDraft(rows: Queries, projectId: string, saved: Draft): Promise<void> {
  const project = await projectById(rows, projectId);
  if (discardsScripts(project.draft, saved)) await replaceBranches(rows, projectId, []);
  const draft = withAdjustedScripts(project.draft, withFinishedAnalysis(project.draft, saved));
  const branch = (await branchesOf(rows, [projectId])).find(
    ({ script_id }) => script_id === draft.selectedScript,
  );
  await writeDraft(
    rows,
    { projectId, branchId: branch?.id },
    branch
      ? withEditorLists(branch.draft, withNewerPlans(branch.draft, withFinishedImages(branch.draft, draft)))
      : draft,
  );
}
