import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { startPoller } from '@/lib/async/poller';
import { ChangedElsewhereError } from '@/lib/state/recordSaver';
import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
import { watchStore } from '@/lib/state/watchStore';
import { readText, removeStored, writeText } from '@/lib/storage/storedRecord';
import { accountScopeId } from '@/platform/storedSession';
import { followJob } from '@/services/api/followJob';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { isTaskActive, type MvClipTask } from '@/services/mv/model/clips/clipTask';
import { type MvTimelineClip, repairLegacyTimeline } from '@/services/mv/model/timeline/timeline';
import { isDraftOutdated } from '@/services/mv/projectReads';
import { fetchClipTasks } from '@/services/mv/videoGeneration';
import { branchOf, editorText, failureMessage, requestExport } from '../editorApi';
import type { EditorState } from '../model/editorState';
import { exportableClips, keepPreviewUrls, latestExportOf, uncoverNextShots } from '../model/placement';
import { saveMontageNow } from './autosave';
import type { EditorStore } from './editorStore';

const POLL_INTERVAL_MS = 2000;
/** Preview URLs are signed, and have to be renewed before they expire. */
const URL_RENEWAL_INTERVAL_MS = 20 * 60_000;

/** Stands for an export that was ordered after this one, and may never have arrived. */
const successorOf = (latest: MvClipTask | undefined): string => `after ${latest?.id}`;

/** Follows the branch's clip and export tasks, and starts exports. */
export function createClipTasks(store: EditorStore) {
  const { project } = store.get();
  let lifetime = new AbortController();
  let isLegacyRepaired = false;
  /** Stored on the device, so that a user who leaves during an export sees its result at the next visit. */
  const awaitedExportKey = `vesaro:mv-editor:awaited-export:${accountScopeId()}:${project.id}:${project.branchId}`;

  function exportNotice(tasks: MvClipTask[]): Partial<EditorState> {
    const latest = latestExportOf(tasks);
    if (latest && isTaskActive(latest)) writeText(awaitedExportKey, latest.id);
    const awaited = readText(awaitedExportKey);
    if (!latest || isTaskActive(latest) || awaited === null || awaited === successorOf(latest)) return {};
    removeStored(awaitedExportKey);
    if (latest.status === 'succeeded') return { exported: true };
    return { error: friendlyErrorMessage(latest.error_message, editorText('video_export_failed')) };
  }

  function repairClips(clips: MvTimelineClip[], tasks: MvClipTask[]): MvTimelineClip[] {
    const placed = repairLegacyTimeline(clips, tasks).timeline;
    return reuseUnchanged(clips, uncoverNextShots(placed, tasks, project.storyboards));
  }

  async function loadClipTasks(signal: AbortSignal, { fresh = false } = {}): Promise<void> {
    const reply = await fetchClipTasks(branchOf(project), signal);
    if (signal.aborted) return;
    const state = store.get();
    const tasks = reuseUnchanged(
      state.tasks,
      fresh ? reply.tasks : keepPreviewUrls(state.tasks, reply.tasks),
    );
    store.set({
      tasks,
      selectedVersionIds: reuseUnchanged(
        state.selectedVersionIds,
        reply.selectedVersionIds ?? project.selectedVersionIds,
      ),
      clips: isLegacyRepaired ? state.clips : repairClips(state.clips, tasks),
      tasksLoading: false,
      ...exportNotice(tasks),
    });
    isLegacyRepaired ||= tasks.length > 0;
  }

  /**
   * Repeats the request until the service answers: without the tasks, neither the preview nor an export
   * works.
   */
  async function requireClipTasks(): Promise<void> {
    const { signal } = lifetime;
    try {
      await followJob({
        ask: loadClipTasks,
        hasEnded: () => true,
        intervalMs: POLL_INTERVAL_MS,
        signal,
      });
    } catch (error) {
      if (signal.aborted) return;
      store.set({ tasksLoading: false, error: failureMessage(error, 'video_task_failed') });
    }
  }

  async function exportMv(): Promise<void> {
    const state = store.get();
    const clips = exportableClips(state);
    if (clips.length === 0) return;
    store.set({ exporting: true, error: '', exported: false });
    // The user may leave before the answer, and return when the export has ended.
    writeText(awaitedExportKey, successorOf(latestExportOf(state.tasks)));
    try {
      const order = async () => requestExport(project, { ...state, clips }, await saveMontageNow(store));
      // Between the two calls, a result may have changed the draft.
      await order().catch((error) => (isDraftOutdated(error) ? order() : Promise.reject(error)));
      // Set before the tasks are read: if the request had to be repeated, the export may already have ended.
      writeText(awaitedExportKey, 'sent');
      await requireClipTasks();
    } catch (error) {
      // The page shows the newer cut, for the user to look at before it is exported.
      if (error instanceof ChangedElsewhereError) showPassingTip(editorText('newer_cut_shown'));
      // A failed save has its own message, which goes when the repeated one succeeds.
      else if (!store.get().saveError) store.set({ error: failureMessage(error, 'video_export_failed') });
    } finally {
      store.set({ exporting: false });
    }
  }

  function start(): () => void {
    lifetime = new AbortController();
    void requireClipTasks();
    const stopPolling = watchStore(
      store.api,
      ({ tasks }) => [tasks.some(isTaskActive)],
      ({ tasks }) => {
        if (!tasks.some(isTaskActive)) return;
        return startPoller(({ signal }) => loadClipTasks(signal), { intervalMs: POLL_INTERVAL_MS }).stop;
      },
    );
    const stopRenewing = watchStore(
      store.api,
      ({ playing }) => [playing],
      ({ playing }) => {
        if (playing) return;
        return startPoller(({ signal }) => loadClipTasks(signal, { fresh: true }), {
          intervalMs: URL_RENEWAL_INTERVAL_MS,
        }).stop;
      },
    );
    return () => {
      lifetime.abort();
      stopPolling();
      stopRenewing();
    };
  }

  return { start, exportMv };
}
