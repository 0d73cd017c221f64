/** Keeps the timeline consistent with the video versions that are selected on the server. */
import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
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
import { clipsMeet } from '@/services/mv/model/timeline/transitions';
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

/** A shorter video is shown to its end, for as long as it lasts. */
export function withVideo(clip: MvTimelineClip, task: MvClipTask): MvTimelineClip {
  const available = toFiniteNumber(task.duration_seconds) || clip.trim_out;
  const length = Math.min(clip.trim_out - clip.trim_in, available);
  const trim_in = Math.min(clip.trim_in, available - length);
  return { ...clip, task_id: task.id, trim_in, trim_out: trim_in + length };
}

/**
 * Another version of a shot takes the place of the one before, with its trims, speed and transitions. Until
 * its video is finished, the clip of the one before keeps the place free.
 */
export function withSelectedVersions({ clips, tasks, selectedVersionIds }: Placement): MvTimelineClip[] {
  const visible = new Set(visibleTasks({ tasks, selectedVersionIds }));
  const hiddenIds = new Set(tasks.filter((task) => !visible.has(task)).map(({ id }) => id));
  const chosenTasks = selectVersionTasks(groupStoryboardVersions(tasks), selectedVersionIds);
  const current = clips.map((clip) => {
    const chosen = hiddenIds.has(clip.task_id) && chosenTasks.get(clip.storyboard_id);
    return chosen ? withVideo(clip, chosen) : clip;
  });
  return reuseUnchanged(clips, current);
}

/** Clips that only meet may overlap a little, because lengths are rounded. */
const clipsOverlap = (one: MvTimelineClip, other: MvTimelineClip): boolean =>
  one.start < clipEndTime(other) &&
  other.start < clipEndTime(one) &&
  !clipsMeet(one, other) &&
  !clipsMeet(other, one);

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

/** Clips of discarded shots stay, so that the film doesn't get holes, until new shots lie at their place. */
export function withoutReplacedShots(
  clips: MvTimelineClip[],
  storyboards: readonly EditorStoryboard[],
): MvTimelineClip[] {
  const isOfShot = (clip: MvTimelineClip) => storyboards.some(({ id }) => id === clip.storyboard_id);
  const current = clips.filter(isOfShot);
  return reuseUnchanged(
    clips,
    clips.filter(
      (clip) => !clip.storyboard_id || isOfShot(clip) || !current.some((other) => clipsOverlap(clip, other)),
    ),
  );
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
