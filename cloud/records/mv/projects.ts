import {
  normalizeCharacterGenerationInput,
  normalizeStoryboardGenerationInput,
} from '../../../src/services/mv/model/generation/generationInput';
import { HttpError, type Queries } from '../../contract';
import { requireOwnedRow } from '../requireOwnedRow';

export type Draft = Record<string, unknown>;

export interface ProjectRow {
  id: string;
  user_id: string;
  name: string;
  description: string;
  status: 'draft' | 'published';
  current_step: number;
  song_title: string | null;
  ratio: string | null;
  mv_type_id: string | null;
  script_id: string | null;
  active_branch_id: string | null;
  metadata: Record<string, unknown>;
  /** Only the shared part: use `readDraft` for the whole draft. */
  draft: Draft;
  created_at: Date;
  updated_at: Date;
}

export interface BranchRow {
  id: string;
  project_id: string;
  ordinal: number;
  script_id: string;
  script: Record<string, unknown>;
  current_step: number;
  status: 'draft' | 'in_progress' | 'completed' | 'published' | 'archived';
  revision: number;
  /** Only the branch's own part: use `readDraft` for the whole draft. */
  draft: Draft;
  updated_at: Date;
}

type ProjectChanges = Partial<Omit<ProjectRow, 'id' | 'user_id' | 'created_at' | 'updated_at'>>;
type BranchChanges = Partial<Pick<BranchRow, 'script' | 'current_step' | 'status' | 'revision' | 'draft'>>;

const PROJECT_MISSING = 'MV项目不存在';

export const ownProject = (rows: Queries, owner: Parameters<typeof requireOwnedRow>[2], id: string) =>
  requireOwnedRow<ProjectRow>(rows, 'mv_projects', owner, id, PROJECT_MISSING);

/** For jobs, whose owner was checked when they started. If the project was deleted since, the job fails. */
export async function projectById(rows: Queries, id: string): Promise<ProjectRow> {
  const project = await rows.one<ProjectRow>('select * from mv_projects where id = $1', [id]);
  if (!project) throw new HttpError(404, PROJECT_MISSING);
  return project;
}

export const branchesOf = (rows: Queries, projectIds: string[]) =>
  rows.query<BranchRow>('select * from mv_branches where project_id = any ($1) order by ordinal', [
    projectIds,
  ]);

export async function branchOf(rows: Queries, projectId: string, branchId: string): Promise<BranchRow> {
  const branch = await rows.one<BranchRow>(
    'select * from mv_branches where project_id = $1 and id::text = $2',
    [projectId, branchId],
  );
  if (!branch) throw new HttpError(404, '剧本分支不存在');
  return branch;
}

/** The requests for the leads and storyboards that were made from the branch's script. */
export const generationsOf = ({ draft }: Pick<BranchRow, 'draft'>) => [
  normalizeCharacterGenerationInput(draft.characterGenerationInput),
  normalizeStoryboardGenerationInput(draft.storyboardGenerationInput),
];

/** Column names come only from the two typed callers below, never from a request. */
async function updateRow(rows: Queries, table: string, id: string, changes: object) {
  const given = Object.entries(changes).filter(([, value]) => value !== undefined);
  const assignments = given.map(([column], index) => `${column} = $${index + 2}, `).join('');
  const values = given.map(([, value]) =>
    value && typeof value === 'object' ? JSON.stringify(value) : value,
  );
  // The app distinguishes versions by this time, so no two updates may have the same millisecond.
  await rows.query(
    `update ${table} set ${assignments} updated_at = greatest(now(), updated_at + interval '1 millisecond')
      where id = $1`,
    [id, ...values],
  );
}

export const updateProject = (rows: Queries, id: string, changes: ProjectChanges) =>
  updateRow(rows, 'mv_projects', id, changes);

export const updateBranch = (rows: Queries, id: string, changes: BranchChanges) =>
  updateRow(rows, 'mv_branches', id, changes);

/**
 * Deletes the project's branches with all their work, and creates one for each script. None is active
 * afterwards.
 */
export async function replaceBranches(rows: Queries, projectId: string, scripts: { id: string }[]) {
  await rows.query('delete from mv_branches where project_id = $1', [projectId]);
  for (const [index, script] of scripts.entries()) {
    await rows.query(
      'insert into mv_branches (project_id, ordinal, script_id, script) values ($1, $2, $3, $4)',
      [projectId, index + 1, script.id, JSON.stringify(script)],
    );
  }
  await updateProject(rows, projectId, { script_id: null });
}
