import type { JsonRecord } from '@/lib/values';
import { mvBranchPath, mvProjectPath, mvRequest } from './mvRequest';

/*
 * A page sends its last save while the next page already reads the project. Drafts carry no revision, so a read that
 * overtook that save would have the next autosave put the older draft back.
 */

const partingSaves = new Map<string, Promise<unknown>>();

/** Makes reads of the project wait until `save` has ended, whether or not it succeeds. */
export function holdProjectReads(projectId: string, save: Promise<unknown>): void {
  const saves = Promise.allSettled([partingSaves.get(projectId), save]).then(() => {
    if (partingSaves.get(projectId) === saves) partingSaves.delete(projectId);
  });
  partingSaves.set(projectId, saves);
}

async function readAfterSaves(projectId: string, path: string, signal?: AbortSignal): Promise<JsonRecord> {
  if (partingSaves.has(projectId)) await partingSaves.get(projectId);
  return mvRequest(path, { signal });
}

export const fetchMvProject = (projectId: string, signal?: AbortSignal): Promise<JsonRecord> =>
  readAfterSaves(projectId, mvProjectPath(projectId), signal);

export const fetchMvBranch = (
  projectId: string,
  branchId: string,
  signal?: AbortSignal,
): Promise<JsonRecord> => readAfterSaves(projectId, mvBranchPath(projectId, branchId), signal);
