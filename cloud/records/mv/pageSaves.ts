import { recordList } from '../../../src/services/mv/model/fields';
import { normalizeScriptGenerationInput } from '../../../src/services/mv/model/generation/generationInput';
import { normalizeStoryboards } from '../../../src/services/mv/model/generation/storyboard';
import { normalizeBeatSegmentPlan } from '../../../src/services/mv/model/plans/beatSegmentPlan';
import {
  mergeConfirmedSceneStates,
  normalizeScenePlan,
} from '../../../src/services/mv/model/plans/scenePlan';
import type { Queries } from '../../contract';
import { writeDraft } from './drafts';
import { branchesOf, type Draft, projectById, replaceBranches } from './projects';

/** The page has emptied the scripts, or announces a new set. */
function discardsScripts(stored: Draft, draft: Draft): boolean {
  const [before, now] = [stored, draft].map((one) =>
    normalizeScriptGenerationInput(one.scriptGenerationInput),
  );
  const isNewRequest = now?.status === 'pending' && now.clientRequestId !== before?.clientRequestId;
  return isNewRequest || (Array.isArray(draft.generatedScripts) && draft.generatedScripts.length === 0);
}

/** An autosave can cross a confirmation on its way, and must not take it back. */
function withNewerPlans(stored: Draft, draft: Draft): Draft {
  const [held, sent] = [stored, draft].map((one) => normalizeBeatSegmentPlan(one.beatSegmentPlan));
  // A segment whose description is empty just now would be lost for good.
  const keepsHeld =
    held && (!sent || held.revision > sent.revision || held.segments.length > sent.segments.length);
  const { beatSegmentPlan, initialBeatSegmentPlan, branchProductionPlan } = stored;
  const scenePlan = normalizeScenePlan(draft.scenePlan);
  return {
    ...draft,
    ...(keepsHeld && {
      beatSegmentPlan,
      initialBeatSegmentPlan,
      branchProductionPlan,
    }),
    ...(scenePlan && {
      scenePlan: mergeConfirmedSceneStates(normalizeScenePlan(stored.scenePlan), scenePlan),
    }),
  };
}

/** The page may not have seen a frame finish yet; saved as pending again, it would stay so for ever. */
function withFinishedFrames(stored: Draft, draft: Draft): Draft {
  if (!Array.isArray(draft.storyboards)) return draft;
  const known = normalizeStoryboards(stored.storyboards);
  const storyboards = recordList(draft.storyboards).map(
    (shot) => (shot.image_status === 'pending' && known.find(({ id }) => id === shot.id)) || shot,
  );
  return { ...draft, storyboards };
}

/** A save can arrive after a branch switch, so the draft goes to the branch of the script that it was made for. */
export async function savePageDraft(rows: Queries, projectId: string, draft: Draft): Promise<void> {
  const project = await projectById(rows, projectId);
  if (discardsScripts(project.draft, draft)) await replaceBranches(rows, projectId, []);
  const branch = (await branchesOf(rows, [projectId])).find(
    ({ script_id }) => script_id === draft.selectedScript,
  );
  await writeDraft(
    rows,
    { projectId, branchId: branch?.id },
    branch ? withNewerPlans(branch.draft, withFinishedFrames(branch.draft, draft)) : draft,
  );
}
