/*
 * Derives what the clip code needs from the workspace state: the open branch, the versions and
 * latest task of a storyboard, and its resolved setting. Versions and latest tasks are both
 * computed from `clipTasks` and cached by the identity of that array, so a change to the tasks has
 * to put a new array into the state, not alter the old one.
 */
import { cachedByIdentity } from '@/lib/state/cachedByIdentity';
import { type MvClipSetting, resolveClipSetting } from '@/services/mv/model/clips/clipSettings';
import { isTaskActive, type MvClipTask } from '@/services/mv/model/clips/clipTask';
import {
  groupStoryboardVersions,
  latestClipTaskByStoryboard,
  type MvStoryboardVersion,
} from '@/services/mv/model/clips/versions';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import type { MvBranchRef } from '@/services/mv/videoGeneration';
import type { WorkspaceState as State } from '../store/state';

/**
 * Shared, so that a storyboard without versions gets the same array on each call and doesn't look
 * changed to code that compares by identity.
 */
const NO_VERSIONS: MvStoryboardVersion[] = [];

const versionsOfTasks = cachedByIdentity((tasks: MvClipTask[]) => groupStoryboardVersions(tasks));
const latestOfTasks = cachedByIdentity((tasks: MvClipTask[]) => latestClipTaskByStoryboard(tasks));

export const openBranch = ({ project }: State): MvBranchRef | null =>
  project?.activeBranchId ? { projectId: project.id, branchId: project.activeBranchId } : null;

export const versionHistory = (state: State) => versionsOfTasks(state.clipTasks);
export const latestTasks = (state: State) => latestOfTasks(state.clipTasks);

export const versionsOf = (state: State, storyboardId: string): MvStoryboardVersion[] =>
  versionHistory(state).get(storyboardId) ?? NO_VERSIONS;

/**
 * An earlier success counts even if a later rendering failed.
 */
export const hasVideo = (state: State, storyboardId: string): boolean =>
  versionsOf(state, storyboardId).some((version) => version.succeededTask);

/**
 * Looks at the latest clip task alone; a storyboard without one isn't rendering.
 */
export function isRendering(state: State, storyboardId: string): boolean {
  const task = latestTasks(state).get(storyboardId);
  return task !== undefined && isTaskActive(task);
}

export const settingFor = (state: State, shot: MvStoryboard): MvClipSetting =>
  resolveClipSetting(shot, state.clipSettings[shot.id], state.videoModels, state.defaultVideoModel);

export const videoModelOf = ({ videoModels }: Pick<State, 'videoModels'>, setting: MvClipSetting) =>
  videoModels.find(({ id }) => id === setting.model);
