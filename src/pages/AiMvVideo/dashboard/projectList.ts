import { debouncedSave } from '@/lib/async/debouncedSave';
import { userStore } from '@/lib/state/userStore';
import { asRecord } from '@/lib/values';
import { accountScopeId } from '@/platform/storedSession';
import { ignoreMissing, isUndecided, repeatIfCut } from '@/services/api/failures';
import { ApiError } from '@/services/api/replies';
import { isServerProjectNewer } from '@/services/mv/model/project/progress';
import { type MvProject, normalizeMvProject, normalizeMvProjects } from '@/services/mv/model/project/project';
import { MV_PROJECTS_PATH, mvProjectPath, mvRequest } from '@/services/mv/mvRequest';
import { mvProjectListKey, readCachedMvProjects, writeCachedMvProjects } from '@/services/mv/projectCache';
import { hydrateWorkflowFromProject, leaveProject, reloadProject, retryOpening } from '../store/hydrate';
import { discardUnsentDraft } from '../store/projectSaver';
import { patchProject } from '../store/projectSync';
import { failureText, mvText } from '../store/texts';
import type { Workspace, WorkspaceRule } from '../store/workspace';

/** Editing the open project changes its list entry several times in a row, which should be one write. */
const LIST_COPY_DELAY_MS = 100;

/**
 * The last list, including the drafts of projects that were opened, so that later visits can show them before
 * the server answers.
 */
const lastListOf = userStore(() => ({ projects: [] as MvProject[] }));

function readLastList(userId: string): MvProject[] {
  const { projects } = lastListOf(userId).getState();
  return projects.length > 0 ? projects : readCachedMvProjects(mvProjectListKey(userId));
}

export async function loadProjects(workspace: Workspace): Promise<void> {
  const isLatest = workspace.tokens.projectList.begin();
  const cached = readLastList(accountScopeId());
  workspace.set(cached.length > 0 ? { projects: cached, projectsLoading: false } : { projectsLoading: true });
  try {
    const reply = await mvRequest(`${MV_PROJECTS_PATH}?summary=true`);
    if (!isLatest()) return;
    const summaries = normalizeMvProjects(reply.projects);
    const { project } = workspace.get();
    // Keep the draft of the open project, so that the next visit can show it before the server answers.
    const projects = summaries.map((entry) =>
      entry.id === project?.id && entry.updatedAt === project.updatedAt ? project : entry,
    );
    workspace.set({ projects, projectsLoading: false, projectsFailed: false, pageError: '' });
    refreshOpenProject(workspace, summaries);
  } catch (error) {
    if (!isLatest()) return;
    // Without an older list, the failure is shown in place of the list.
    const projectsFailed = workspace.get().projects.length === 0;
    const pageError = projectsFailed ? '' : failureText(error, 'project_load_error');
    workspace.set({ projectsLoading: false, projectsFailed, pageError });
  }
}

/** A list entry may lack the draft, so it only shows whether there is something new to read. */
function refreshOpenProject(workspace: Workspace, summaries: MvProject[]): void {
  const { project, draftStatus } = workspace.get();
  if (!project || draftStatus === 'loading') return;
  if (draftStatus === 'loadFailed') retryOpening(workspace);
  else if (summaries.some((entry) => isServerProjectNewer(project, entry)))
    void reloadProject(workspace, project.id, { hydrate: true });
}

/**
 * Loads the list, again when the language changes, and stores a copy on the device for the next first paint.
 */
export const followProjectList: WorkspaceRule = (workspace) => {
  const userId = accountScopeId();
  const cacheKey = mvProjectListKey(userId);
  const lastList = lastListOf(userId);
  const deviceCopy = debouncedSave(
    (projects: MvProject[]) => writeCachedMvProjects(cacheKey, projects),
    LIST_COPY_DELAY_MS,
  );
  const stopLoading = workspace.watch(
    (state) => [state.language],
    () => {
      // Written first, because the load begins by reading the copy.
      void deviceCopy.flush();
      void loadProjects(workspace);
    },
  );
  const stopCaching = workspace.store.subscribe(({ projects }, previous) => {
    if (projects === previous.projects) return;
    lastList.setState({ projects });
    deviceCopy.schedule(projects);
  });
  return () => {
    stopLoading();
    stopCaching();
    void deviceCopy.flush();
  };
};

/** Shows the list entry at once, and the full project when it has arrived. */
export async function openProject(workspace: Workspace, entry: MvProject): Promise<void> {
  hydrateWorkflowFromProject(workspace, entry, 'loading');
  await reloadProject(workspace, entry.id, { hydrate: true });
}

export const openLinkedProject: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [state.linkedProjectId, state.projects, state.projectsLoading, state.project?.id],
    ({ linkedProjectId, projects, projectsLoading, project }) => {
      const entry = projects.find(({ id }) => id === linkedProjectId);
      if (!entry || projectsLoading || project?.id === entry.id) return;
      if (project) leaveProject(workspace);
      void openProject(workspace, entry);
    },
  );

const isDuplicateName = (error: unknown): boolean =>
  error instanceof ApiError &&
  error.status === 409 &&
  asRecord(error.body.detail).code === 'PROJECT_NAME_DUPLICATE';

/** Creates the project and opens it. Resolves to an error text, or to an empty text on success. */
export async function createProject(
  workspace: Workspace,
  form: { name: string; description: string },
): Promise<string> {
  const name = form.name.trim();
  const description = form.description.trim();
  if (!name || !description) return mvText('project_form_required');
  const isTaken = workspace
    .get()
    .projects.some((entry) => entry.name.toLocaleLowerCase() === name.toLocaleLowerCase());
  if (isTaken) return mvText('project_name_duplicate');

  try {
    const reply = await mvRequest(MV_PROJECTS_PATH, { json: { name, description } });
    const project = normalizeMvProject(reply.project);
    if (!project) return mvText('project_create_error');
    workspace.set(({ projects }) => ({
      projects: [project, ...projects.filter(({ id }) => id !== project.id)],
      pageError: '',
    }));
    // The user may have closed the dialog and opened another project meanwhile.
    if (!workspace.get().project) hydrateWorkflowFromProject(workspace, project);
    return '';
  } catch (error) {
    if (!isUndecided(error) && !isDuplicateName(error)) return failureText(error, 'project_create_error');
    // The project may exist anyway: from this request, or from an earlier one that got no answer.
    await loadProjects(workspace);
    if (isDuplicateName(error)) return mvText('project_name_duplicate');
    const created = workspace.get().projects.find((entry) => entry.name === name);
    if (!created) return mvText('project_create_error');
    void openProject(workspace, created);
    return '';
  }
}

export async function publishProject(
  workspace: Workspace,
  { id, status, updatedAt }: MvProject,
): Promise<void> {
  const changeEntry = (changes: Partial<MvProject>) =>
    workspace.set(({ projects }) => ({
      projects: projects.map((entry) => (entry.id === id ? { ...entry, ...changes } : entry)),
    }));
  changeEntry({ status: 'published', updatedAt: new Date().toISOString() });
  const isSaved = await patchProject(workspace, id, { status: 'published' }, 'project_publish_error');
  if (!isSaved) changeEntry({ status, updatedAt });
}

/**
 * Removes the project from the list at once. If the server couldn't delete it, the next load shows it again.
 */
export async function deleteProject(workspace: Workspace, project: MvProject): Promise<void> {
  const { id, branches } = project;
  if (workspace.get().project?.id === id) leaveProject(workspace);
  workspace.set(({ projects }) => ({ projects: projects.filter((entry) => entry.id !== id) }));
  for (const activeBranchId of ['', ...branches.map((branch) => branch.id)])
    discardUnsentDraft({ ...project, activeBranchId });
  try {
    const remove = () => mvRequest(mvProjectPath(id), { method: 'DELETE' }, { strict: false });
    await repeatIfCut(remove).catch(ignoreMissing);
    workspace.set({ pageError: '' });
  } catch (error) {
    workspace.set({ pageError: failureText(error, 'project_delete_error') });
  }
}
