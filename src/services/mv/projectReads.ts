import { afterSaves } from '@/lib/async/recordSaves';
import type { JsonRecord } from '@/lib/values';
import { failureOf } from '@/services/api/failures';
import { mvBranchPath, mvProjectPath, mvRequest } from './mvRequest';

const SAVES_LIMIT_MS = 8000;

/** The `record` name for savers of the project's content: reads wait for their saves. */
export const mvProjectRecord = (projectId: string): string => `mv-project:${projectId}`;

/** A read that overtakes a save would continue from the older draft. */
export const afterProjectSaves = (projectId: string): Promise<void> =>
  afterSaves(mvProjectRecord(projectId), SAVES_LIMIT_MS);

/** Refuses a save whose `replaced_draft_at` isn't the `updatedAt` of the stored draft. */
export const isDraftOutdated = (error: unknown): boolean => failureOf(error).code === 'DRAFT_CHANGED';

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
