import { type PollRun, startPoller } from '@/lib/async/poller';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { normalizeAudioAnalysis, normalizeAudioAnalysisTask } from '@/services/mv/model/song/audioAnalysis';
import { mvProjectPath, mvRequest } from '@/services/mv/mvRequest';
import { analysisWithPlans } from '../../store/analysisPlans';
import { metadataWithDraft } from '../../store/draft';
import { draftCellValues } from '../../store/draftCells';
import { applyServerProject, reloadProject } from '../../store/projectSync';
import { NO_PRODUCTION_PLANS } from '../../store/resets';
import { watchScope } from '../../store/scope';
import { songPageLocked } from '../../store/selectors';
import type { WorkspaceState } from '../../store/state';
import { failureText, mvText } from '../../store/texts';
import type { Changes, Workspace, WorkspaceRule } from '../../store/workspace';

const TASKS_PATH = '/api/mv-video/audio-analysis/tasks';
const AUTO_START_DELAY_MS = 900;
const POLL_INTERVAL_MS = 1000;
const MAX_POLL_ROUNDS = 190;

function fail(workspace: Workspace, text: string, changes: Changes = {}): void {
  workspace.set(({ audioAnalysisTask: task }) => ({
    ...changes,
    audioAnalysisTask: task && { ...task, status: 'failed', error_message: text },
    audioAnalysisError: text,
  }));
}

const canStart = (state: WorkspaceState): boolean =>
  state.draftStatus === 'loaded' && !state.audioAnalysisStarting && !songPageLocked(state);

/** Has the server measure beats, sections and energy. `pollAudioAnalysisTask` takes the task from here. */
export async function startAudioAnalysis(workspace: Workspace): Promise<void> {
  const state = workspace.get();
  const { project, song } = state;
  if (!project || !song || !canStart(state)) return;
  const isCurrent = watchScope(workspace, workspace.tokens.audioAnalysis.begin());
  workspace.set({
    ...NO_PRODUCTION_PLANS,
    audioAnalysis: null,
    audioAnalysisStarting: true,
    audioAnalysisError: '',
    analysisAwaitingPlans: null,
  });

  try {
    // The server finds the song in the draft.
    const metadata = metadataWithDraft(state);
    const saved = await mvRequest(mvProjectPath(project.id), { method: 'PATCH', json: { metadata } });
    applyServerProject(workspace, saved.project, isCurrent);
    if (!isCurrent()) return;
    const json = { project_id: project.id, song_id: song.id, client_request_id: randomUuid() };
    const reply = await mvRequest(TASKS_PATH, { json });
    if (!isCurrent()) return;
    const task = normalizeAudioAnalysisTask(reply);
    if (!task || task.status === 'failed') throw reply;
    // Even a finished task holds the saves back until its result has been read.
    const status = task.status === 'queued' ? 'queued' : 'running';
    workspace.set({ audioAnalysisTask: { ...task, status }, audioAnalysisStarting: false });
  } catch (error) {
    if (isCurrent())
      fail(workspace, failureText(error, 'audio_analysis_failed'), { audioAnalysisStarting: false });
  }
}

/** A song without an analysis gets one when the user pauses. */
export const autoStartAudioAnalysis: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [
      state.project?.id,
      state.draftStatus,
      songPageLocked(state),
      // Choosing the same song again abandons a start or clears its failure, and may change no cell.
      state.audioAnalysisStarting || Boolean(state.audioAnalysisError),
      ...draftCellValues(state),
    ],
    (state) => {
      if (!state.project || !state.song || state.audioAnalysis || state.audioAnalysisTask || !canStart(state))
        return;
      const timer = setTimeout(() => void startAudioAnalysis(workspace), AUTO_START_DELAY_MS);
      return () => clearTimeout(timer);
    },
  );

async function readTask(
  workspace: Workspace,
  projectId: string,
  taskId: string,
  { signal }: PollRun,
): Promise<void> {
  const reply = await mvRequest(`${TASKS_PATH}/${encodeURIComponent(taskId)}`, { signal });
  if (signal.aborted) return;
  if (reply.status === 'failed') throw reply;
  if (reply.status !== 'succeeded') {
    workspace.set((state) => ({
      audioAnalysisTask: normalizeAudioAnalysisTask(reply) ?? state.audioAnalysisTask,
    }));
    return;
  }

  const analysis = normalizeAudioAnalysis(reply.audio_analysis);
  if (!analysis) throw new Error('The task has no usable result.');
  // The held task is still running, which keeps the autosave from erasing the plans before they are here.
  const project = await reloadProject(workspace, projectId);
  if (signal.aborted) return;
  if (project) workspace.set(analysisWithPlans(analysis, project));
  else fail(workspace, mvText('audio_analysis_failed'), { analysisAwaitingPlans: analysis });
}

/** The id of the task whose result is still to come. */
function awaitedTaskId({ audioAnalysisTask: task, audioAnalysis, song }: WorkspaceState): string {
  if (!task || task.status === 'failed' || (task.status === 'succeeded' && audioAnalysis)) return '';
  return !task.song_id || task.song_id === song?.id ? task.task_id : '';
}

/** Polls the held task, whether it was just started or restored with a draft. */
export const pollAudioAnalysisTask: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [state.project?.id, awaitedTaskId(state)],
    (state) => {
      const { project } = state;
      const taskId = awaitedTaskId(state);
      if (!project || !taskId) return;
      let rounds = 0;
      const poller = startPoller(
        (run) => {
          rounds += 1;
          if (rounds > MAX_POLL_ROUNDS) return fail(workspace, mvText('audio_analysis_timeout'));
          return readTask(workspace, project.id, taskId, run);
        },
        {
          firstDelayMs: 0,
          intervalMs: POLL_INTERVAL_MS,
          onError: (error) => fail(workspace, failureText(error, 'audio_analysis_failed')),
        },
      );
      return poller.stop;
    },
  );
