import { afterSaves } from '@/lib/async/recordSaves';
import type { JsonRecord } from '@/lib/values';
import { mvBranchPath, mvProjectPath, mvRequest } from './mvRequest';

const SAVES_LIMIT_MS = 8000;

/** The `record` of savers whose content the project's next reader must find. */
export const mvProjectRecord = (projectId: string): string => `mv-project:${projectId}`;

/** Drafts carry no revision: after a read that overtook a save, the next autosave would put the older draft back. */
export const afterProjectSaves = (projectId: string): Promise<void> =>
  afterSaves(mvProjectRecord(projectId), SAVES_LIMIT_MS);

async function readAfterSaves(projectId: string, path: string, signal?: AbortSignal): Promise<JsonRecord> {
  await afterProjectSaves(projectId);
  return mvRequest(path, { signal });
}

export const fetchMvProject = (projectId: string, signal?: AbortSignal): Promise<JsonRecord> =>
  readAfterSaves(projectId, mvProjectPath(projectId), signal);

export const fetchMvBranch = (
  projectId: string,
  branchId: string,
  signal?: AbortSignal,
): Promise<JsonRecord> => readAfterSaves(projectId, mvBranchPath(projectId, branchId), signal);
