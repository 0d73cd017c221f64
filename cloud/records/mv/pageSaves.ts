import { z } from 'zod';
import { GENERATED, type Generated } from '../../../src/services/mv/model/draft/generations';
import {
  recordList,
  recordOrNull,
  toTrimmedString,
  trimmedTextList,
} from '../../../src/services/mv/model/fields';
import { normalizeCharacterGenerationInput } from '../../../src/services/mv/model/generation/generationInput';
import {
  type BeatSegmentPlan,
  normalizeBeatSegmentPlan,
} from '../../../src/services/mv/model/plans/beatSegmentPlan';
import { sceneBasisOf } from '../../../src/services/mv/model/plans/scenePlan';
import { normalizeMvSong } from '../../../src/services/mv/model/song/song';
import { HttpError, type Queries } from '../../contract';
import { writeDraft } from './drafts';
import {
  branchesOf,
  type Draft,
  type ProjectRow,
  projectById,
  replaceBranches,
  updateProject,
} from './projects';

/**
 * Identifies the stored draft that a save is based on by its `updatedAt`, which changes with every save and
 * every generated result.
 */
export const replacedDraftAt = z.string().optional();

export function requireReplacedDraft(stored: { updatedAt?: unknown }, replacedAt?: string): void {
  if (replacedAt === undefined || replacedAt === (stored.updatedAt ?? '')) return;
  throw new HttpError(409, { code: 'DRAFT_CHANGED', message: '项目已在别处修改' });
}

/*
 * Only requests generate results, and a page may save before it has seen them. So a save changes the results of
 * a generation only if it names that generation, and empties them only if it lists it as discarded.
 */

const requestOf = (draft: Draft, { input }: Generated) => normalizeCharacterGenerationInput(draft[input]);

const hasDiscarded = (draft: Draft, requestId: string | undefined): boolean =>
  trimmedTextList(draft.discardedGenerations).includes(requestId ?? '');

/** The stored generation, if it has or awaits results that the save doesn't discard. */
function keptRequest(stored: Draft, saved: Draft, results: Generated): string | undefined {
  const request = requestOf(stored, results);
  const hasResults = request?.status !== 'failed' || recordList(stored[results.list]).length > 0;
  return hasResults && !hasDiscarded(saved, request?.clientRequestId) ? request?.clientRequestId : undefined;
}

/** Whether the save belongs to another generation than the stored one, which it must leave alone. */
function isOfOtherGeneration(stored: Draft, saved: Draft, results: Generated): boolean {
  const savedId = requestOf(saved, results)?.clientRequestId;
  const keptId = keptRequest(stored, saved, results);
  return hasDiscarded(stored, savedId) || (keptId !== undefined && keptId !== savedId);
}

/** `merge` is called for each result that both have. */
function withStoredResults(
  stored: Draft,
  saved: Draft,
  results: Generated,
  merge: (held: Draft, saved: Draft) => Draft = (held) => held,
): Draft {
  const { input, list, flags, choices } = results;
  if (isOfOtherGeneration(stored, saved, results)) {
    const fields = [input, list, ...flags, ...choices];
    return { ...saved, ...Object.fromEntries(fields.map((key) => [key, stored[key]])) };
  }
  const [before, now] = [stored, saved].map((draft) => requestOf(draft, results)?.clientRequestId);
  if (before !== now || hasDiscarded(saved, before) || (!before && !saved[list])) return saved;

  const [held, sent] = [recordList(stored[list]), recordList(saved[list])];
  const savedCopyOf = ({ id }: Draft) => sent.find((item) => item.id === id);
  const added = sent.filter(({ id }) => !held.some((item) => item.id === id));
  // What the user has picked, and no request has generated, can be removed without a word.
  const kept = before ? held : held.filter(savedCopyOf);
  return {
    ...saved,
    ...(before && { [input]: stored[input] }),
    [list]: [...kept.map((item) => merge(item, savedCopyOf(item) ?? item)), ...added],
  };
}

function withStoredImages(stored: Draft, saved: Draft): Draft {
  // Of a lead, the page itself changes only the prompt for drawing it again.
  const withLeads = withStoredResults(stored, saved, GENERATED.leads, (held, { prompt }) => ({
    ...held,
    prompt,
  }));
  return withStoredResults(stored, withLeads, GENERATED.storyboards);
}

/** A segment without a text would vanish when it is read, and with it a piece of the song. */
function withSegmentTexts(held: BeatSegmentPlan, sent: unknown): BeatSegmentPlan | null {
  const plan = recordOrNull(sent);
  const edited = recordList(plan?.segments);
  const segments = held.segments.map((segment) => {
    const edit = edited.find(({ segment_id }) => segment_id === segment.segment_id) ?? segment;
    const visual_description = toTrimmedString(edit.visual_description) || segment.visual_description;
    return { ...edit, visual_description };
  });
  return normalizeBeatSegmentPlan({ ...plan, segments });
}

const plannedFrom = (plan: BeatSegmentPlan | null, { selectedCharacters }: Draft): string =>
  sceneBasisOf(plan, trimmedTextList(selectedCharacters));

/**
 * An autosave that was sent before a confirmation can arrive after it, and must not undo it. The page can't plan
 * scenes itself; it drops them when it changes the segments or leads that they were planned from.
 */
function withNewerPlans(stored: Draft, saved: Draft): Draft {
  const held = normalizeBeatSegmentPlan(stored.beatSegmentPlan);
  const sent = held ? withSegmentTexts(held, saved.beatSegmentPlan) : null;
  const isOlder = held && (!saved.beatSegmentPlan || !sent || held.revision > sent.revision);
  const { beatSegmentPlan, initialBeatSegmentPlan, branchProductionPlan, scenePlan, sceneAssetCandidates } =
    stored;
  const dropsScenes = !saved.scenePlan && !isOlder && plannedFrom(sent, saved) !== plannedFrom(held, stored);
  return {
    ...saved,
    ...(held && { beatSegmentPlan: sent }),
    ...(isOlder && { beatSegmentPlan, initialBeatSegmentPlan, branchProductionPlan }),
    ...(!dropsScenes && { scenePlan, sceneAssetCandidates }),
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

/** The video editor saves these itself, maybe on another device. */
const EDITOR_KEYS = ['timeline', 'transitions', 'subtitles'];

function withEditorLists(stored: Draft, draft: Draft): Draft {
  const held = Object.entries(stored.videoGeneration ?? {}).filter(([key]) => EDITOR_KEYS.includes(key));
  return { ...draft, videoGeneration: Object.assign({}, draft.videoGeneration, Object.fromEntries(held)) };
}

/**
 * The scripts lock the song and the choices that they were written from. A page that still changes these has
 * not seen the scripts, so only what was typed there is kept.
 */
export function withoutLockedFields<Fields extends Partial<ProjectRow>>(
  stored: Draft,
  saved: Draft,
  { song_title, ratio, mv_type_id, script_id, current_step, ...others }: Fields,
): Partial<ProjectRow> {
  if (!keptRequest(stored, saved, GENERATED.scripts))
    return { song_title, ratio, mv_type_id, script_id, current_step, ...others };
  return { ...others, ...(script_id && { script_id }), ...(current_step !== 1 && { current_step }) };
}

/**
 * A save can arrive after the branch was switched, so the draft goes to the branch of the script that it
 * belongs to.
 */
export async function savePageDraft(rows: Queries, projectId: string, saved: Draft): Promise<void> {
  const { draft: stored, active_branch_id } = await projectById(rows, projectId);
  if (isOfOtherGeneration(stored, saved, GENERATED.scripts)) {
    const { updatedAt } = saved;
    const creativeBrief = toTrimmedString(saved.creativeBrief) ? saved.creativeBrief : stored.creativeBrief;
    return updateProject(rows, projectId, { draft: { ...stored, creativeBrief, updatedAt } });
  }
  if (hasDiscarded(saved, requestOf(stored, GENERATED.scripts)?.clientRequestId))
    await replaceBranches(rows, projectId, []);

  const discarded = [stored, saved].flatMap((draft) => trimmedTextList(draft.discardedGenerations));
  const draft: Draft = {
    ...withStoredResults(stored, withFinishedAnalysis(stored, saved), GENERATED.scripts),
    ...(discarded.length > 0 && { discardedGenerations: [...new Set(discarded)] }),
  };
  const branches = await branchesOf(rows, [projectId]);
  const branch = branches.find(({ script_id }) => script_id === draft.selectedScript);
  if (!branch) {
    const active = branches.find(({ id }) => id === active_branch_id);
    return writeDraft(rows, { projectId }, { ...draft, ...active?.draft });
  }
  const known = { ...branch.draft, discardedGenerations: stored.discardedGenerations };
  const own = withEditorLists(known, withNewerPlans(known, withStoredImages(known, draft)));
  await writeDraft(rows, { projectId, branchId: branch.id }, own);
}
