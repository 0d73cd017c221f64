import { storedRecord } from '@/lib/storage/storedRecord';
import { type MvProject, normalizeMvProjects } from './model/project/project';

/* The device's copy of the project list. Storage failures are ignored. */

const MAX_PROJECTS = 40;

export const mvProjectListKey = (userId?: string | null): string =>
  `vesaro:mv-video:projects:${userId || 'anonymous'}`;

const storedProjects = (key: string) => storedRecord(key, normalizeMvProjects);

export const readCachedMvProjects = (key: string): MvProject[] => storedProjects(key).read() ?? [];

/** Written without the drafts, which are large; their unsent changes are stored separately. */
export function writeCachedMvProjects(key: string, projects: readonly MvProject[]): void {
  if (key)
    storedProjects(key).write(projects.slice(0, MAX_PROJECTS).map((entry) => ({ ...entry, metadata: {} })));
}
