import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
import { buildMvProjectPatch } from '@/services/mv/model/project/patch';
import { type MvProject, normalizeMvProject } from '@/services/mv/model/project/project';
import { mvProjectPath, mvRequest } from '@/services/mv/mvRequest';
import { cacheWorkflowDraft } from '@/services/mv/projectCache';
import { draftOfMetadata } from '@/services/mv/projectDraft';
import { fetchMvProject } from '@/services/mv/projectReads';
import { hydrateWorkflowFromProject } from './hydrate';
import { type IsCurrent, watchScope } from './scope';
import { resultsOf } from './serverResults';
import { failureText, type MvTextKey } from './texts';
import type { Changes, Workspace } from './workspace';

/* Keeps the open project, the list and the device's copy in step with the server. */

/** What a reply leaves unchanged stays the open project's own, so that its draft is not read or compared again. */
const recordOfReply = (workspace: Workspace, value: unknown): MvProject | null =>
  reuseUnchanged(workspace.get().project, normalizeMvProject(value));

/** Some replies leave the branches out. */
const withHeldBranches = (record: MvProject, held: MvProject | undefined): MvProject => ({
  ...record,
  activeBranchId: record.activeBranchId ?? held?.activeBranchId,
  branches: record.branches.length > 0 ? record.branches : (held?.branches ?? []),
});

/** Such a record holds another branch's draft. A branch that a new generation has deleted is no longer in the way. */
function showsOtherBranch(record: MvProject, open: MvProject): boolean {
  const isOpenBranchKept = record.branches.some(({ id }) => id === open.activeBranchId);
  return isOpenBranchKept && record.activeBranchId !== open.activeBranchId;
}

/** The open project as the record updates it; null when the record is not about what is open. */
function updatedOpenProject(open: MvProject | null, record: MvProject): MvProject | null {
  if (open?.id !== record.id) return null;
  const updated = withHeldBranches(record, open);
  return showsOtherBranch(updated, open) ? null : updated;
}

/** Takes a record into the open project and the cells, if it is about what is open. */
function openProjectChanges(workspace: Workspace, record: MvProject, isCurrent: IsCurrent): Changes {
  const state = workspace.get();
  const project = isCurrent() ? updatedOpenProject(state.project, record) : null;
  return project ? { ...resultsOf(state, record), project } : {};
}

const replaceListEntry = (projects: MvProject[], project: MvProject): MvProject[] =>
  projects.map((entry) => (entry.id === project.id ? project : entry));

/**
 * Takes a project from a reply and returns it as now held. The open project changes only while `isCurrent` holds,
 * and never to another branch: switching is `hydrateWorkflowFromProject` with the returned project.
 */
export function applyServerProject(
  workspace: Workspace,
  value: unknown,
  isCurrent: IsCurrent = () => true,
): MvProject | null {
  const record = recordOfReply(workspace, value);
  if (!record) return null;
  const { project, projects } = workspace.get();
  const listed = withHeldBranches(
    record,
    projects.find(({ id }) => id === record.id),
  );
  const changes = openProjectChanges(workspace, record, isCurrent);
  workspace.set({ ...changes, projects: [listed, ...projects.filter(({ id }) => id !== record.id)] });
  // Most polls bring nothing new, and writing a full draft blocks the page.
  const draft = record === project ? null : draftOfMetadata(record.metadata);
  if (draft) cacheWorkflowDraft(record.id, draft, record.activeBranchId);
  return changes.project ? workspace.get().project : listed;
}

/**
 * Reads a project; with `hydrate` the page is filled from it. Null when the read failed, and when the project or
 * branch that it shows is no longer the open one.
 */
export async function reloadProject(
  workspace: Workspace,
  projectId: string,
  { hydrate = false } = {},
): Promise<MvProject | null> {
  const isSameOpening = workspace.tokens.opening.watch();
  const isCurrent = hydrate ? isSameOpening : watchScope(workspace);
  try {
    const reply = await fetchMvProject(projectId);
    const wasCurrent = isCurrent();
    const project = applyServerProject(workspace, reply.project, isCurrent);
    if (!wasCurrent) return null;
    if (!project) throw new Error('The reply holds no project.');
    workspace.set({ pageError: '' });
    if (hydrate) hydrateWorkflowFromProject(workspace, project);
    return updatedOpenProject(workspace.get().project, project);
  } catch (error) {
    if (!isCurrent()) return null;
    workspace.set(({ draftStatus }) => ({
      pageError: failureText(error, 'project_load_error'),
      draftStatus: hydrate && draftStatus === 'loading' ? 'loadFailed' : draftStatus,
    }));
    return null;
  }
}

/** Saves the given fields; false when that failed, which the page's error line then tells. */
export async function patchProject(
  workspace: Workspace,
  projectId: string,
  changes: Partial<MvProject>,
  errorKey: MvTextKey = 'project_update_error',
): Promise<boolean> {
  const patch = buildMvProjectPatch(changes);
  if (Object.keys(patch).length === 0) return true;
  const { project: open, draftStatus } = workspace.get();
  // A change made on a list entry would discard work that the page hasn't seen.
  if (open?.id === projectId && draftStatus !== 'loaded') return false;
  const isCurrent = watchScope(workspace);
  try {
    const reply = await mvRequest(mvProjectPath(projectId), { method: 'PATCH', json: patch });
    const record = recordOfReply(workspace, reply.project);
    workspace.set(({ projects }) => ({
      pageError: '',
      ...(record && {
        ...openProjectChanges(workspace, record, isCurrent),
        projects: replaceListEntry(projects, record),
      }),
    }));
    return true;
  } catch (error) {
    workspace.set({ pageError: failureText(error, errorKey) });
    return false;
  }
}

/** Changes the open project and its list entry on the page alone. */
export function changeOpenProject(workspace: Workspace, changes: Partial<MvProject>): void {
  const { project, projects } = workspace.get();
  if (!project) return;
  const changed = { ...project, ...changes, updatedAt: new Date().toISOString() };
  workspace.set({ project: changed, projects: replaceListEntry(projects, changed) });
}

/** Shows the changes at once and saves them. A failed save is not rolled back. */
export async function updateOpenProject(workspace: Workspace, changes: Partial<MvProject>): Promise<boolean> {
  const { project, draftStatus } = workspace.get();
  if (!project || draftStatus !== 'loaded') return false;
  changeOpenProject(workspace, changes);
  return patchProject(workspace, project.id, changes);
}
