/** Keeps the timeline consistent with the video versions that are selected on the server. */
import { isTaskActive, type MvClipTask } from '@/services/mv/model/clips/clipTask';
import {
  groupStoryboardVersions,
  type SelectedVersionIds,
  selectedVersionOf,
  selectVersionTasks,
  taskStoryboardVersionId,
} from '@/services/mv/model/clips/versions';
import { toFiniteNumber } from '@/services/mv/model/fields';
import { clipEndTime, type MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import { clipsMeet, type MvTransition } from '@/services/mv/model/timeline/transitions';
import type { EditorStoryboard } from './editorProject';

interface Versions {
  tasks: MvClipTask[];
  selectedVersionIds: SelectedVersionIds;
}

type Placement = Versions & { clips: MvTimelineClip[] };

/** All tasks except those of versions that aren't selected. */
export function visibleTasks({ tasks, selectedVersionIds }: Versions): MvClipTask[] {
  const versions = groupStoryboardVersions(tasks);
  return tasks.filter((task) => {
    if (task.kind === 'export' || !task.storyboard_id) return true;
    const selected = selectedVersionOf(versions.get(task.storyboard_id) ?? [], selectedVersionIds);
    return taskStoryboardVersionId(task) === selected?.id;
  });
}

export function removeUnselectedVersions(state: Placement & { transitions: MvTransition[] }) {
  const visible = visibleTasks(state);
  const hiddenTaskIds = new Set(state.tasks.filter((task) => !visible.includes(task)).map(({ id }) => id));
  const removed = new Set(
    state.clips.filter((clip) => hiddenTaskIds.has(clip.task_id)).map((clip) => clip.clip_id),
  );
  if (removed.size === 0) return {};
  return {
    clips: state.clips.filter((clip) => !removed.has(clip.clip_id)),
    transitions: state.transitions.filter(
      ({ from_clip_id, to_clip_id }) => !removed.has(from_clip_id) && !removed.has(to_clip_id),
    ),
  };
}

/**
 * The length of a newly placed clip. Videos may be longer than their shot, so they are cut to meet the next
 * one. Infinite if no length is known.
 */
const placedLength = (task: MvClipTask, shot: EditorStoryboard): number => {
  const lengths = [toFiniteNumber(task.duration_seconds), shot.end_second - shot.start_second];
  return Math.min(...lengths.filter((seconds) => seconds > 0));
};

/**
 * Adds a clip for each finished storyboard that has none, on alternating tracks. Returns the same list if
 * nothing is missing.
 */
export function placeNewClips(
  { clips, tasks, selectedVersionIds }: Placement,
  storyboards: readonly EditorStoryboard[],
  newId: () => string,
): MvTimelineClip[] {
  const chosenTasks = selectVersionTasks(groupStoryboardVersions(tasks), selectedVersionIds);
  const added = storyboards.flatMap((shot): MvTimelineClip[] => {
    const task = chosenTasks.get(shot.id);
    if (!task || clips.some((clip) => clip.storyboard_id === shot.id)) return [];
    const length = placedLength(task, shot);
    if (!Number.isFinite(length)) return [];
    return [
      {
        clip_id: newId(),
        task_id: task.id,
        storyboard_id: shot.id,
        start: shot.start_second,
        track: shot.sequence % 2 === 0 ? 1 : 0,
        trim_in: 0,
        trim_out: length,
        playback_rate: 1,
      },
    ];
  });
  return added.length > 0 ? [...clips, ...added].sort((a, b) => a.start - b.start) : clips;
}

/**
 * Older versions of the editor placed videos at full length, so that each covered the beginning of the next
 * shot, and no tool can shorten them. This cuts those that the user hasn't changed to the length of their
 * shots.
 */
export const uncoverNextShots = (
  clips: readonly MvTimelineClip[],
  tasks: readonly MvClipTask[],
  storyboards: readonly EditorStoryboard[],
): MvTimelineClip[] =>
  clips.map((clip) => {
    const task = tasks.find(({ id }) => id === clip.task_id);
    const shot = storyboards.find(({ id }) => id === clip.storyboard_id);
    const isWhole =
      clip.trim_in === 0 &&
      clip.trim_out === toFiniteNumber(task?.duration_seconds) &&
      clip.playback_rate === 1;
    if (!task || !shot || !isWhole || clip.start !== shot.start_second) return clip;
    const cut = { ...clip, trim_out: placedLength(task, shot) };
    const isCovering = clips.some((next) => clipsMeet(cut, next) && next.start < clipEndTime(clip));
    return isCovering ? cut : clip;
  });

export function exportableClips(state: Placement): MvTimelineClip[] {
  const finished = visibleTasks(state).filter(({ status }) => status === 'succeeded');
  return state.clips.filter((clip) => finished.some(({ id }) => id === clip.task_id));
}

export const latestExportOf = (tasks: readonly MvClipTask[]) => tasks.find(({ kind }) => kind === 'export');

export function isExportUnderWay(tasks: readonly MvClipTask[]): boolean {
  const latest = latestExportOf(tasks);
  return latest !== undefined && isTaskActive(latest);
}

/**
 * Keeps the known preview URLs: each reply contains newly signed ones, and a changed URL would reload a
 * playing video.
 */
export const keepPreviewUrls = (earlier: readonly MvClipTask[], tasks: MvClipTask[]): MvClipTask[] =>
  tasks.map((task) => {
    const known = earlier.find(({ id }) => id === task.id);
    const keepsUrl = task.status === 'succeeded' && known?.status === 'succeeded' && known.preview_url;
    return keepsUrl ? { ...task, preview_url: known.preview_url } : task;
  });
