/*
 * Turns the flat task list of the video service into numbered versions for each storyboard. Tasks
 * are grouped by storyboard and then by version id, and each group becomes one version with its
 * number, newest task, video and snapshot. Grouping keeps the order of the list, so the first task
 * of a group is the latest only if the input comes newest first. Selection works on the finished
 * groups and falls back to version 1.
 */
import { asRecord, isRecord, type JsonRecord } from '@/lib/values';
import { toNumber, toTrimmedString, trimmedTextMap } from '../fields';
import type { MvClipTask } from './clipTask';

/** One rendering of a storyboard. The server sends only tasks; versions are derived from them. */
export interface MvStoryboardVersion {
  id: string;
  number: number;
  storyboardId: string;
  tasks: MvClipTask[];
  /**
   * Can differ from the task with the video: after a failed new attempt the earlier video is still
   * available.
   */
  latestTask: MvClipTask;
  /** The task that holds the version's video. */
  succeededTask?: MvClipTask;
  /** The storyboard texts that the version was made from. */
  snapshot: JsonRecord;
}

/** Storyboard id to version id. */
export type SelectedVersionIds = Record<string, string>;

export const normalizeSelectedVersionIds = (value: unknown): SelectedVersionIds => trimmedTextMap(value);

/**
 * The id is built from the storyboard alone, so tasks and drafts without a version id arrive at
 * the same version.
 */
export const defaultStoryboardVersionId = (storyboardId: string): string => `${storyboardId}:version:1`;

/**
 * The task's own field goes before the original request; a task with neither belongs to the
 * default version.
 */
export const taskStoryboardVersionId = (task: MvClipTask): string =>
  toTrimmedString(task.storyboard_version_id) ||
  toTrimmedString(task.request_payload?.storyboard_version_id) ||
  defaultStoryboardVersionId(task.storyboard_id ?? '');

/**
 * Groups appear in the order of their first task. The tuple type records that a group is never
 * empty, which lets callers read its first task without a check.
 */
function groupTasks(tasks: readonly MvClipTask[], keyOf: (task: MvClipTask) => string) {
  const groups = new Map<string, [MvClipTask, ...MvClipTask[]]>();
  for (const task of tasks) {
    const group = groups.get(keyOf(task));
    if (group) group.push(task);
    else groups.set(keyOf(task), [task]);
  }
  return groups;
}

function clipTasksByStoryboard(tasks: readonly MvClipTask[]): Map<string, MvClipTask[]> {
  // Exports and tasks without a storyboard are removed here, which the non-null assertion below
  // relies on.
  const clipTasks = tasks.filter((task) => task.kind === 'clip' && task.storyboard_id);
  return groupTasks(clipTasks, (task) => task.storyboard_id!);
}

/**
 * The latest task counts whatever its status, so it may be running or failed.
 */
export const latestClipTaskByStoryboard = (tasks: readonly MvClipTask[]): Map<string, MvClipTask> =>
  new Map([...clipTasksByStoryboard(tasks)].map(([storyboardId, group]) => [storyboardId, group[0]!]));

/**
 * The default version is 1 wherever it stands. Others keep a stated whole number above 1, and the
 * rest are numbered by position.
 */
function versionNumber(latestTask: MvClipTask, position: number, defaultPosition: number): number {
  if (position === defaultPosition) return 1;
  const stated = toNumber(
    latestTask.storyboard_version_number || latestTask.request_payload?.storyboard_version_number,
  );
  if (Number.isInteger(stated) && stated > 1) return stated;
  // The number 1 is reserved for the default version.
  return position + (position < defaultPosition ? 2 : 1);
}

/**
 * A snapshot in the task's own field wins, even over a newer task that has one only in its
 * request. Within each source the newest comes first.
 */
const snapshotOf = (tasks: MvClipTask[]): JsonRecord =>
  asRecord(
    tasks.map((task) => task.storyboard_version_snapshot).find(Boolean) ??
      tasks.map((task) => task.request_payload?.storyboard_version_snapshot).find(isRecord),
  );

function versionsOf(storyboardId: string, storyboardTasks: MvClipTask[]): MvStoryboardVersion[] {
  const groups = [...groupTasks(storyboardTasks, taskStoryboardVersionId)];
  // This is -1 when no task belongs to the default version.
  const defaultPosition = groups.findIndex(([id]) => id === defaultStoryboardVersionId(storyboardId));
  return groups
    .map(([id, tasks], position) => ({
      id,
      number: versionNumber(tasks[0], position, defaultPosition),
      storyboardId,
      tasks,
      latestTask: tasks[0],
      succeededTask: tasks.find((task) => task.status === 'succeeded' && task.output_url),
      snapshot: snapshotOf(tasks),
    }))
    .sort((a, b) => a.number - b.number);
}

export const groupStoryboardVersions = (tasks: readonly MvClipTask[]): Map<string, MvStoryboardVersion[]> =>
  new Map([...clipTasksByStoryboard(tasks)].map(([id, group]) => [id, versionsOf(id, group)]));

/** The selected one of a storyboard's versions; the first one if the selection doesn't match any. */
export const selectedVersionOf = (
  versions: readonly MvStoryboardVersion[],
  selectedIds: SelectedVersionIds,
) =>
  versions.find(({ id, storyboardId }) => id === selectedIds[storyboardId]) ??
  versions.find(({ number }) => number === 1);

/** The finished task of each storyboard's selected version. An unfinished version gives none. */
export function selectVersionTasks(
  versionsByStoryboard: ReadonlyMap<string, readonly MvStoryboardVersion[]>,
  selectedIds: SelectedVersionIds,
): Map<string, MvClipTask> {
  const selected = new Map<string, MvClipTask>();
  for (const [storyboardId, versions] of versionsByStoryboard) {
    const version = selectedVersionOf(versions, selectedIds);
    // Storyboards without a finished video are left out of the map, so a lookup gives undefined.
    if (version?.succeededTask) selected.set(storyboardId, version.succeededTask);
  }
  return selected;
}
