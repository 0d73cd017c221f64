import { startPoller } from '@/lib/async/poller';
import { isTaskActive } from '@/services/mv/model/clips/clipTask';
import { fetchClipTasks, fetchVideoModels } from '@/services/mv/videoGeneration';
import { NO_CLIP_TASKS } from '../store/clipState';
import { type IsCurrent, watchScope } from '../store/scope';
import { scopeKey } from '../store/selectors';
import { failureText } from '../store/texts';
import type { Workspace, WorkspaceRule } from '../store/workspace';
import { openBranch, settingFor } from './selectors';

const POLL_INTERVAL_MS = 2000;

/** Never fails: the list that is held stays until a later load succeeds. */
export async function reloadTasks(workspace: Workspace): Promise<void> {
  const branch = openBranch(workspace.get());
  if (!branch) return;
  const isCurrent = watchScope(workspace, workspace.tokens.clipTasks.begin());
  const loaded = await fetchClipTasks(branch).catch(() => null);
  if (!loaded || !isCurrent()) return;
  workspace.set((state) => ({
    clipTasks: loaded.tasks,
    selectedVersionIds: loaded.selectedVersionIds ?? state.selectedVersionIds,
    clipTaskScope: { scope: scopeKey(state), hasClipTasks: loaded.tasks.some(({ kind }) => kind === 'clip') },
  }));
}

async function loadTasksAndModels(workspace: Workspace, isCurrent: IsCurrent): Promise<void> {
  workspace.set({ clipsLoading: true });
  await reloadTasks(workspace);
  if (!isCurrent()) return;
  const changes = await fetchVideoModels().then(
    ({ models, defaultModel, configured }) => ({
      videoModels: models,
      defaultVideoModel: defaultModel,
      videoServiceConfigured: configured,
    }),
    (error) => ({ clipError: failureText(error, 'video_models_load_failed') }),
  );
  if (isCurrent()) workspace.set({ ...changes, clipsLoading: false });
}

/** Waits for the full project, which would replace the selected versions that come with the tasks. */
export const loadClipsOfBranch: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [scopeKey(state), state.draftStatus],
    (state) => {
      const isCurrent = workspace.tokens.clipOpening.begin();
      workspace.tokens.clipTasks.end();
      workspace.set({ ...NO_CLIP_TASKS, clipError: '' });
      if (openBranch(state) && state.draftStatus === 'loaded') void loadTasksAndModels(workspace, isCurrent);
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

/** Every storyboard, and no other, carries a setting that its models can serve. */
export const keepClipSettingsResolved: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [state.videoModels, state.defaultVideoModel, state.storyboards, state.clipSettings],
    (state) => {
      if (state.videoModels.length === 0 || state.storyboards.length === 0) return;
      const entries = state.storyboards.map((shot) => [shot.id, settingFor(state, shot)]);
      workspace.set({ clipSettings: Object.fromEntries(entries) });
    },
  );
