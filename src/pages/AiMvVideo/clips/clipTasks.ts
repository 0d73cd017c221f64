import { startPoller } from '@/lib/async/poller';
import { onWake, PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { followJob } from '@/services/api/followJob';
import { isTaskActive, type MvClipTask } from '@/services/mv/model/clips/clipTask';
import { isStoryboardEdited } from '@/services/mv/model/generation/storyboardEdits';
import { fetchClipTasks, fetchVideoModels, type MvBranchRef } from '@/services/mv/videoGeneration';
import { NO_CLIP_TASKS } from '../store/clipState';
import { watchScope } from '../store/scope';
import { scopeKey } from '../store/selectors';
import { failureText } from '../store/texts';
import type { Workspace, WorkspaceRule } from '../store/workspace';
import { withVersionTexts } from '../versions/versionPages';
import { openBranch, settingFor, versionsOf } from './selectors';

const POLL_INTERVAL_MS = 2000;

function takeTasks(workspace: Workspace, loaded: Awaited<ReturnType<typeof fetchClipTasks>>): void {
  workspace.set((state) => ({
    clipTasks: loaded.tasks,
    selectedVersionIds: loaded.selectedVersionIds ?? state.selectedVersionIds,
    clipTaskScope: { scope: scopeKey(state), hasClipTasks: loaded.tasks.some(({ kind }) => kind === 'clip') },
  }));
}

/**
 * Adds tasks that the service has just accepted, so that they are followed even if the list can't be read
 * now.
 */
export const holdTasks = (workspace: Workspace, taken: MvClipTask[]): void =>
  workspace.set(({ clipTasks }) => ({
    clipTasks: [...taken, ...clipTasks.filter(({ id }) => !taken.some((task) => task.id === id))],
  }));

/** Never fails: the current list stays until a later load succeeds. */
export async function reloadTasks(workspace: Workspace): Promise<void> {
  const branch = openBranch(workspace.get());
  if (!branch) return;
  const isCurrent = watchScope(workspace, workspace.tokens.clipTasks.begin());
  const loaded = await fetchClipTasks(branch).catch(() => null);
  if (loaded && isCurrent()) takeTasks(workspace, loaded);
}

/**
 * If the page was left during the submission, the new version's draft is still stored. A draft that was changed
 * afterwards, on another device, becomes an edit of that version.
 */
const settleSubmittedDrafts = (workspace: Workspace): void =>
  workspace.set((state) => ({
    versionDrafts: Object.fromEntries(
      Object.entries(state.versionDrafts).flatMap(([id, draft]) => {
        const { storyboard, versionId: baseVersionId, versionNumber: baseVersionNumber } = draft;
        const submitted = versionsOf(state, id).find((version) => version.id === baseVersionId);
        if (draft.operation === 'replace' || !submitted) return [[id, draft]];
        const isChanged = isStoryboardEdited(storyboard, withVersionTexts(storyboard, submitted.snapshot));
        return isChanged ? [[id, { ...draft, operation: 'replace', baseVersionId, baseVersionNumber }]] : [];
      }),
    ),
  }));

/**
 * Retries until the tasks have arrived, since a branch without its tasks would look as if it had no videos.
 */
async function loadTasksAndModels(
  workspace: Workspace,
  branch: MvBranchRef,
  signal: AbortSignal,
): Promise<void> {
  const load = <Loaded>(ask: (asking: AbortSignal) => Promise<Loaded>) =>
    followJob({ ask, hasEnded: () => true, intervalMs: POLL_INTERVAL_MS, signal });
  workspace.set({ clipsLoading: true });
  try {
    const isNewest = workspace.tokens.clipTasks.begin();
    const loaded = await load((asking) => fetchClipTasks(branch, asking));
    if (isNewest()) {
      takeTasks(workspace, loaded);
      settleSubmittedDrafts(workspace);
    }
    const { models, defaultModel, configured } = await load(fetchVideoModels);
    workspace.set({
      videoModels: models,
      defaultVideoModel: defaultModel,
      videoServiceConfigured: configured,
    });
  } catch (error) {
    if (!signal.aborted) workspace.set({ clipError: failureText(error, 'video_models_load_failed') });
  }
  if (!signal.aborted) workspace.set({ clipsLoading: false });
}

/**
 * Waits for the full project: if that arrived later, it would overwrite the selected versions that come with
 * the tasks.
 */
export const loadClipsOfBranch: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [scopeKey(state), state.draftStatus],
    (state) => {
      const branch = openBranch(state);
      workspace.tokens.clipTasks.end();
      workspace.set({ ...NO_CLIP_TASKS, clipError: '' });
      if (!branch || state.draftStatus !== 'loaded') return;
      const controller = new AbortController();
      void loadTasksAndModels(workspace, branch, controller.signal);
      return () => controller.abort();
    },
  );

export const pollClipTasks: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [state.clipTasks.some(isTaskActive)],
    (state) => {
      if (!state.clipTasks.some(isTaskActive)) return;
      return startPoller(() => reloadTasks(workspace), { intervalMs: POLL_INTERVAL_MS }).stop;
    },
  );

/** Another device may have ordered, chosen or deleted versions. */
export const refreshTasksOnReturn: WorkspaceRule = (workspace) =>
  onWake([...PAGE_RETURN, 'online'], () => {
    if (!workspace.get().clipsLoading) void reloadTasks(workspace);
  });

/**
 * Makes sure that each storyboard has a setting that its model supports, and removes the settings of deleted
 * storyboards.
 */
export const keepClipSettingsResolved: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [state.videoModels, state.defaultVideoModel, state.storyboards, state.clipSettings],
    (state) => {
      if (state.videoModels.length === 0 || state.storyboards.length === 0) return;
      const entries = state.storyboards.map((shot) => [shot.id, settingFor(state, shot)]);
      workspace.set({ clipSettings: Object.fromEntries(entries) });
    },
  );
