/*
 * Sends the orders for video clips and keeps the workspace in line with the answers. The public
 * functions check their conditions first and then run through request, which clears the error
 * line, does the work, and deals with failures and lost answers. Work that succeeds calls refresh,
 * which applies the answer and reloads the tasks. What belongs to a branch that is no longer open
 * does not touch the workspace.
 */
import { isUndecided } from '@/services/api/failures';
import {
  CLIP_BATCH_SIZE,
  clipRequest,
  needsFirstVideo,
  type VersionTarget,
  versionClipRequest,
} from '@/services/mv/model/clips/clipRequest';
import {
  type MvClipSetting,
  resolveClipSetting,
  withSettingChange,
} from '@/services/mv/model/clips/clipSettings';
import type { MvClipTask } from '@/services/mv/model/clips/clipTask';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import {
  deleteClipVersion,
  generateClips,
  type MvBranchRef,
  retryClipTask,
  selectClipVersion,
  type VersionChange,
} from '@/services/mv/videoGeneration';
import { markBusy } from '../store/busyIds';
import { reloadProject } from '../store/hydrate';
import { watchScope } from '../store/scope';
import type { WorkspaceState } from '../store/state';
import { failureText, type MvTextKey, mvText } from '../store/texts';
import type { Workspace } from '../store/workspace';
import { holdTasks, reloadTasks } from './clipTasks';
import { isRendering, openBranch, settingFor, versionsOf } from './selectors';

/*
 * Each request shows its failure on the clip error line, and all but the retry also throw an error with that
 * text.
 */

function requireService(workspace: Workspace): MvBranchRef {
  const state = workspace.get();
  const branch = openBranch(state);
  // A branch alone is not enough: without a configured service nothing may be ordered.
  if (branch && state.videoServiceConfigured) return branch;
  const clipError = mvText('video_service_unavailable');
  workspace.set({ clipError });
  throw new Error(clipError);
}

/**
 * Applies an answer and then reloads the tasks, unless another branch has been opened meanwhile. The answer
 * has to be applied first: an autosave during the reload would otherwise send the outdated timeline.
 */
type Refresh = (takeAnswer?: () => void) => Promise<void>;
/**
 * Runs while the answer is applied, so before the tasks are reloaded, and not at all once another
 * branch is open.
 */
type OnVersionChange = (change: VersionChange) => void;

interface ClipAction {
  /**
   * True for work that shows the whole step as submitting. Selecting and retrying leave that flag
   * alone.
   */
  submits: boolean;
  failureKey?: MvTextKey;
  /** Whether the action has succeeded. Checked after a reload when the request got no answer. */
  isDone?(state: WorkspaceState): boolean;
}

/**
 * Gives undefined when the answer was lost but isDone finds the action carried out. Callers that
 * return a list turn this into an empty one.
 */
async function request<Result>(
  workspace: Workspace,
  { submits, failureKey = 'video_task_failed', isDone }: ClipAction,
  work: (refresh: Refresh) => Promise<Result>,
): Promise<Result | undefined> {
  // Taken before the first wait, so that it remembers the branch for which the action was started.
  const isCurrent = watchScope(workspace);
  async function refresh(takeAnswer?: () => void): Promise<void> {
    if (!isCurrent()) return;
    takeAnswer?.();
    await reloadTasks(workspace);
  }
  workspace.set({ clipError: '', ...(submits && { clipsSubmitting: true }) });
  try {
    // The await is needed here. Without it a rejection would pass by the catch, and the flag would
    // be cleared while the work still runs.
    return await work(refresh);
  } catch (error) {
    const { project } = workspace.get();
    // Only a failure that leaves the outcome open is worth a reload. Actions without isDone, such
    // as ordering new clips, are reported as failed at once.
    if (isDone && project && isCurrent() && isUndecided(error)) {
      // The project contains the server's changes to the editor's lists.
      await Promise.all([reloadProject(workspace, project.id), refresh()]);
      // The reload takes time, so the branch is checked again before its state is trusted as the
      // proof.
      if (isCurrent() && isDone(workspace.get())) return;
    }
    const clipError = failureText(error, failureKey);
    // The caller gets the error in either case, but a branch that was opened meanwhile does not
    // show it.
    if (isCurrent()) workspace.set({ clipError });
    throw new Error(clipError, { cause: error });
  } finally {
    // After a change of branch the flag belongs to the new one and is left as it is.
    if (submits && isCurrent()) workspace.set({ clipsSubmitting: false });
  }
}

export function updateSetting(
  workspace: Workspace,
  storyboardId: string,
  change: Partial<MvClipSetting>,
): void {
  const { storyboards, videoModels, defaultVideoModel, clipSettings } = workspace.get();
  const shot = storyboards.find(({ id }) => id === storyboardId);
  if (!shot || videoModels.length === 0) return;
  // The change is laid over the stored setting and then resolved against the available models, so
  // what is stored is the resolved setting and not the raw wish.
  const wanted = withSettingChange(clipSettings[storyboardId] ?? {}, change);
  const setting = resolveClipSetting(shot, wanted, videoModels, defaultVideoModel);
  workspace.set({ clipSettings: { ...clipSettings, [storyboardId]: setting }, clipError: '' });
}

/** Renders the first version of those storyboards that lack one. */
export async function generateFirstClips(
  workspace: Workspace,
  storyboards: MvStoryboard[],
): Promise<MvClipTask[]> {
  const branch = requireService(workspace);
  const state = workspace.get();
  const clips = storyboards
    .filter(({ id }) => needsFirstVideo(versionsOf(state, id)))
    .map((shot) => clipRequest(shot.id, settingFor(state, shot)));
  // Returns before request, so that the submitting flag does not flicker for nothing.
  if (clips.length === 0) return [];

  const submitted = await request(workspace, { submits: true }, async (refresh) => {
    const tasks: MvClipTask[] = [];
    // The batches go one after another. If the size were 4, ten clips would go as 4, 4 and 2. When
    // a later batch fails, the tasks of the earlier ones are already held in the workspace,
    // although the call throws.
    for (let start = 0; start < clips.length; start += CLIP_BATCH_SIZE) {
      const batch = await generateClips(branch, clips.slice(start, start + CLIP_BATCH_SIZE));
      tasks.push(...batch);
      await refresh(() => holdTasks(workspace, batch));
    }
    return tasks;
  });
  return submitted ?? [];
}

/** Resolves to an empty list while another task of the storyboard is running. */
export async function generateVersion(
  workspace: Workspace,
  edited: MvStoryboard,
  setting: MvClipSetting,
  target: VersionTarget,
): Promise<MvClipTask[]> {
  const branch = requireService(workspace);
  const state = workspace.get();
  // A storyboard that was removed while it was being edited also gives an empty list.
  if (!state.storyboards.some(({ id }) => id === edited.id) || isRendering(state, edited.id)) return [];
  const submitted = await request(workspace, { submits: true }, async (refresh) => {
    // Built from the edited storyboard that was passed in, not from the stored one, which may
    // still have the old text.
    const tasks = await generateClips(branch, [versionClipRequest(edited, setting, target)]);
    await refresh(() => holdTasks(workspace, tasks));
    return tasks;
  });
  return submitted ?? [];
}

export async function selectVersion(
  workspace: Workspace,
  storyboardId: string,
  versionId: string,
  onChange: OnVersionChange,
): Promise<void> {
  // Selecting needs only a branch, so it works without a configured service. requireService is
  // reached when there is no branch, and then throws.
  const branch = openBranch(workspace.get()) ?? requireService(workspace);
  return request(
    workspace,
    {
      submits: false,
      failureKey: 'video_version_select_failed',
      isDone: (state) => state.selectedVersionIds[storyboardId] === versionId,
    },
    async (refresh) => {
      const change = await selectClipVersion(branch, storyboardId, versionId);
      // Read after the answer, so that selections made for other storyboards meanwhile are kept.
      // Used only if the answer brings no list of its own.
      const ownSelection = { ...workspace.get().selectedVersionIds, [storyboardId]: versionId };
      await refresh(() => {
        workspace.set({ selectedVersionIds: change.selectedVersionIds ?? ownSelection });
        onChange(change);
      });
    },
  );
}

export async function deleteVersion(
  workspace: Workspace,
  storyboardId: string,
  versionId: string,
  onChange: OnVersionChange,
): Promise<void> {
  const branch = requireService(workspace);
  return request(
    workspace,
    {
      submits: true,
      failureKey: 'storyboard_version_delete_failed',
      // A version that is gone from the list counts as deleted, even though the answer was lost.
      isDone: (state) => !versionsOf(state, storyboardId).some(({ id }) => id === versionId),
    },
    async (refresh) => {
      const change = await deleteClipVersion(branch, storyboardId, versionId);
      await refresh(() => {
        // Without a list in the answer the current selection stays.
        if (change.selectedVersionIds) workspace.set({ selectedVersionIds: change.selectedVersionIds });
        onChange(change);
      });
    },
  );
}

export async function retryTask(workspace: Workspace, taskId: string): Promise<void> {
  // A second press for the same task does nothing while the first is running.
  if (workspace.get().retryingTaskIds.includes(taskId)) return;
  const unmark = markBusy(workspace, 'retryingTaskIds', taskId);
  // A task that is missing from the list does not count as retried.
  const isDone = ({ clipTasks }: WorkspaceState) =>
    clipTasks.some((task) => task.id === taskId && task.status !== 'failed');
  await request(workspace, { submits: false, isDone }, async (refresh) => {
    await retryClipTask(taskId);
    // Looked up after the answer, to build on the task as it is now. If it is gone, nothing is
    // held and only the reload follows.
    const retried = workspace.get().clipTasks.filter(({ id }) => id === taskId);
    await refresh(() =>
      holdTasks(
        workspace,
        retried.map((task) => ({ ...task, status: 'queued', error_message: '' })),
      ),
    );
  }).catch(() => null);
  // Reached after a failure too, because the catch above ends the error. The user still sees it on
  // the error line.
  unmark();
}
