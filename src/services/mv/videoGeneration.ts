import { asText, isRecord, type JsonRecord } from '@/lib/values';
import { ApiError } from '@/services/api/replies';
import { type ClipRequest, DEFAULT_VIDEO_MODEL } from './model/clips/clipRequest';
import type { MvClipTask } from './model/clips/clipTask';
import { normalizeSelectedVersionIds, type SelectedVersionIds } from './model/clips/versions';
import type { MvVideoModel } from './model/clips/videoModel';
import { recordList } from './model/fields';
import { mvRequest, paidMvRequest } from './mvRequest';

/* The calls of the video generation service. Like `mvRequest`, they throw an `ApiError` for a failed reply. */

export const VIDEO_GENERATION_PATH = '/api/mv-video-generation';

export interface MvBranchRef {
  projectId: string;
  branchId: string;
}

export const branchFields = ({ projectId, branchId }: MvBranchRef) => ({
  project_id: projectId,
  branch_id: branchId,
});

const branchQuery = (branch: MvBranchRef) => new URLSearchParams(branchFields(branch));

const storyboardPath = (storyboardId: string): string =>
  `${VIDEO_GENERATION_PATH}/mv/storyboards/${encodeURIComponent(storyboardId)}`;

const tasksOf = (reply: JsonRecord) => recordList(reply.tasks) as MvClipTask[];

const selectionOf = ({ selected_version_ids: ids }: JsonRecord): SelectedVersionIds | null =>
  isRecord(ids) ? normalizeSelectedVersionIds(ids) : null;

export async function fetchVideoModels() {
  const reply = await mvRequest(`${VIDEO_GENERATION_PATH}/models`);
  return {
    models: recordList(reply.models) as unknown as MvVideoModel[],
    defaultModel: asText(reply.default_model) || DEFAULT_VIDEO_MODEL,
    configured: Boolean(reply.configured),
  };
}

/**
 * A branch's clip and export tasks, newest first. `selectedVersionIds` is null if the reply contains none.
 */
export async function fetchClipTasks(branch: MvBranchRef, signal?: AbortSignal) {
  const reply = await mvRequest(`${VIDEO_GENERATION_PATH}/mv/tasks?${branchQuery(branch)}`, { signal });
  return { tasks: tasksOf(reply), selectedVersionIds: selectionOf(reply) };
}

export async function generateClips(branch: MvBranchRef, clips: ClipRequest[]): Promise<MvClipTask[]> {
  const json = { ...branchFields(branch), clips };
  return tasksOf(await paidMvRequest(`${VIDEO_GENERATION_PATH}/mv/generate`, json, json));
}

export async function retryClipTask(taskId: string): Promise<void> {
  await mvRequest(`${VIDEO_GENERATION_PATH}/mv/tasks/${encodeURIComponent(taskId)}/retry`, {
    method: 'POST',
  });
}

/** The editor's lists, not yet normalised, after a version was selected or deleted. */
export interface VersionChange {
  timeline: unknown;
  transitions: unknown;
  subtitles: unknown;
  selectedVersionIds: SelectedVersionIds | null;
  /** The storyboard's clips were removed from the timeline. */
  reset: boolean;
  storyboardSequence: number;
}

/**
 * A missing list counts as empty. A reply without any list is refused, because it would clear the timeline.
 */
function versionChangeOf(reply: JsonRecord): VersionChange {
  const { timeline, transitions, subtitles, selected_version_ids } = reply;
  if (![timeline, transitions, subtitles, selected_version_ids].some(Boolean)) {
    throw new ApiError('The reply holds no version change.', 200, reply);
  }
  return {
    timeline,
    transitions,
    subtitles,
    selectedVersionIds: selectionOf(reply),
    reset: reply.reset === true,
    storyboardSequence: Number(reply.storyboard_sequence) || 0,
  };
}

export async function selectClipVersion(branch: MvBranchRef, storyboardId: string, versionId: string) {
  const json = { ...branchFields(branch), version_id: versionId };
  const path = `${storyboardPath(storyboardId)}/selected-version`;
  return versionChangeOf(await mvRequest(path, { method: 'PUT', json }));
}

export async function deleteClipVersion(branch: MvBranchRef, storyboardId: string, versionId: string) {
  const path = `${storyboardPath(storyboardId)}/versions/${encodeURIComponent(versionId)}`;
  return versionChangeOf(await mvRequest(`${path}?${branchQuery(branch)}`, { method: 'DELETE' }));
}
