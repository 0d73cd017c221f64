import { storedRecord } from '@/lib/storage/storedRecord';
import { type MvWorkflowDraft, normalizeWorkflowDraft } from './model/draft/workflowDraft';
import { MAX_PROJECTS, type MvProject, normalizeMvProjects } from './model/project/project';

/* The device's copies of the project list and of the workflow drafts. Storage failures are ignored. */

export const mvProjectListKey = (userId?: string | null): string =>
  `vesaro:mv-video:projects:${userId || 'anonymous'}`;

const mvProjectDraftKey = (projectId: string, branchId = ''): string =>
  `vesaro:mv-video:project-draft:${projectId}${branchId ? `:${branchId}` : ''}`;

const storedProjects = (key: string) => storedRecord(key, normalizeMvProjects);

const storedDraft = (projectId: string, branchId?: string) =>
  storedRecord<MvWorkflowDraft & { cachedAt?: string }>(
    mvProjectDraftKey(projectId, branchId),
    normalizeWorkflowDraft,
  );

export const readCachedMvProjects = (key: string): MvProject[] => storedProjects(key).read() ?? [];

export function writeCachedMvProjects(key: string, projects: readonly MvProject[]): void {
  if (key) storedProjects(key).write(projects.slice(0, MAX_PROJECTS));
}

export const readCachedWorkflowDraft = (projectId: string, branchId?: string): MvWorkflowDraft | null =>
  storedDraft(projectId, branchId).read();

export function cacheWorkflowDraft(projectId: string, draft: MvWorkflowDraft, branchId?: string): void {
  storedDraft(projectId, branchId).write({ ...draft, cachedAt: new Date().toISOString() });
}

export function clearCachedWorkflowDrafts(projectId: string, branchIds: readonly string[] = []): void {
  for (const branchId of ['', ...branchIds]) storedDraft(projectId, branchId).remove();
}
