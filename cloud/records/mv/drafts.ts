/**
 * The app uses a single workflow draft. It is stored in two parts: the song, the direction and the scripts
 * with the project, and everything that is derived from a script with that script's branch.
 */
import {
  type MvWorkflowDraft,
  normalizeWorkflowDraft,
} from '../../../src/services/mv/model/draft/workflowDraft';
import type { Queries } from '../../contract';
import {
  type BranchRow,
  branchOf,
  type Draft,
  type ProjectRow,
  projectById,
  updateBranch,
  updateProject,
} from './projects';

const BRANCH_KEYS: ReadonlySet<string> = new Set<keyof MvWorkflowDraft>([
  'selectedScript',
  'visualStylePlan',
  'beatSegmentPlan',
  'initialBeatSegmentPlan',
  'branchProductionPlan',
  'modeProfile',
  'materialManifests',
  'modelMatches',
  'characterMode',
  'characters',
  'characterRevision',
  'characterImages',
  'characterGenerationInput',
  'characterAssetsNeedReview',
  'selectedCharacter',
  'selectedCharacters',
  'scenePlan',
  'sceneAssetCandidates',
  'sceneAssetsNeedReview',
  'storyboards',
  'storyboardGenerationInput',
  'selectedStoryboard',
  'selectedStoryboards',
  'videoGeneration',
]);

/**
 * Identifies a draft. Without a branch, it is the draft that the project shows, which is the active branch's,
 * if any.
 */
export interface DraftRef {
  projectId: string;
  branchId?: string | null;
}

function splitDraft(draft: Draft): { shared: Draft; own: Draft } {
  const entries = Object.entries(draft);
  return {
    shared: Object.fromEntries(entries.filter(([key]) => !BRANCH_KEYS.has(key))),
    own: Object.fromEntries(entries.filter(([key]) => BRANCH_KEYS.has(key))),
  };
}

export function joinDraft(project: ProjectRow, branch: BranchRow | null | undefined): Draft {
  if (!branch) return project.draft;
  return { ...splitDraft(project.draft).shared, ...branch.draft, selectedScript: branch.script_id };
}

async function resolve(rows: Queries, { projectId, branchId }: DraftRef) {
  const project = await projectById(rows, projectId);
  const id = branchId ?? project.active_branch_id;
  return { project, branch: id ? await branchOf(rows, projectId, id) : null };
}

async function storedDraft(rows: Queries, ref: DraftRef): Promise<Draft> {
  const { project, branch } = await resolve(rows, ref);
  return joinDraft(project, branch);
}

/**
 * The draft as the app would read it. Like the functions below, it doesn't check the owner: call `ownProject`
 * first.
 */
export const readDraft = async (rows: Queries, ref: DraftRef): Promise<MvWorkflowDraft> =>
  normalizeWorkflowDraft(await storedDraft(rows, ref))!;

/** Replaces the whole draft. Run it in a transaction: it writes two rows. */
export async function writeDraft(rows: Queries, ref: DraftRef, draft: Draft): Promise<void> {
  const { project, branch } = await resolve(rows, ref);
  if (!branch) return updateProject(rows, project.id, { draft });
  const { shared, own } = splitDraft(draft);
  await updateProject(rows, project.id, { draft: shared });
  await updateBranch(rows, branch.id, { draft: own, revision: branch.revision + 1 });
}

/** Later than the former one, even if that comes from a device whose clock is ahead. */
const nextRevision = ({ updatedAt }: Draft): string =>
  new Date(Math.max(Date.now(), Date.parse(`${updatedAt}`) + 1 || 0)).toISOString();

/**
 * Replaces the given top-level fields and keeps the others. It counts as a new revision, so that a page which
 * hasn't seen the change can't save over it.
 */
export async function updateDraft(
  rows: Queries,
  ref: DraftRef,
  changes: Partial<Record<keyof MvWorkflowDraft, unknown>>,
): Promise<void> {
  const stored = await storedDraft(rows, ref);
  await writeDraft(rows, ref, { ...stored, updatedAt: nextRevision(stored), ...changes });
}
