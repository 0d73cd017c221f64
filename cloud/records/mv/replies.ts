import type { Queries } from '../../contract';
import { joinDraft } from './drafts';
import { type BranchRow, branchesOf, generationsOf, type ProjectRow, projectById } from './projects';

const lengthOf = (list: unknown): number => (Array.isArray(list) ? list.length : 0);

export const branchSummary = ({ draft, ...branch }: BranchRow) => ({
  ...branch,
  generation_ids: generationsOf({ draft }).flatMap((input) => input?.clientRequestId ?? []),
  character_count: lengthOf(draft.characterImages),
  storyboard_count: lengthOf(draft.storyboards),
  selected_storyboard_count: lengthOf(draft.selectedStoryboards),
});

/** A project for lists: without its draft, which can be hundreds of kilobytes. */
export const projectSummary = ({ draft, user_id, ...project }: ProjectRow, branches: BranchRow[]) => ({
  ...project,
  branches: branches.map(branchSummary),
});

export function fullProject(project: ProjectRow, branches: BranchRow[]) {
  const active = branches.find(({ id }) => id === project.active_branch_id);
  const workflowDraft = joinDraft(project, active);
  const hasDraft = Object.keys(workflowDraft).length > 0;
  return {
    ...projectSummary(project, branches),
    metadata: { ...project.metadata, ...(hasDraft && { workflowDraft }) },
  };
}

/** The `project` in the response of every call that changes one. Doesn't check the owner. */
export const projectReply = async (rows: Queries, projectId: string) =>
  fullProject(await projectById(rows, projectId), await branchesOf(rows, [projectId]));
