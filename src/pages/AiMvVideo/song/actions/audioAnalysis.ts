import { isTimeout } from '@/lib/async/timeLimit';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { ChangedElsewhereError } from '@/lib/state/recordSaver';
import type { JsonRecord } from '@/lib/values';
import { repeatIfCut } from '@/services/api/failures';
import { followJob } from '@/services/api/followJob';
import { normalizeAudioAnalysis, normalizeAudioAnalysisTask } from '@/services/mv/model/song/audioAnalysis';
import { mvRequest } from '@/services/mv/mvRequest';
import { analysisWithPlans } from '../../store/analysisPlans';
import { draftCellValues } from '../../store/draftCells';
import { reloadProject } from '../../store/hydrate';
import { saveDraft } from '../../store/projectSaver';
import { NO_PRODUCTION_PLANS } from '../../store/resets';
import { watchScope } from '../../store/scope';
import { songPageLocked } from '../../store/selectors';
import type { WorkspaceState } from '../../store/state';
import { failureText, mvText } from '../../store/texts';
import type { Changes, Workspace, WorkspaceRule } from '../../store/workspace';

const TASKS_PATH = '/api/mv-video/audio-analysis/tasks';
const AUTO_START_DELAY_MS = 900;
const POLL_INTERVAL_MS = 1000;
/** The limit counts answers and not time, because the phone may sleep meanwhile. */
const MAX_ANSWERS = 190;

function fail(workspace: Workspace, text: string, changes: Changes = {}): void {
  workspace.set(({ audioAnalysisTask: task }) => ({
    ...changes,
    audioAnalysisTask: task && { ...task, status: 'failed', error_message: text },
    audioAnalysisError: text,
  }));
}

const canStart = (state: WorkspaceState): boolean =>
  state.draftStatus === 'loaded' &&
  !state.unsentWork &&
  !state.audioAnalysisStarting &&
  !songPageLocked(state);

/**
 * Starts the server's analysis of beats, sections and energy. `pollAudioAnalysisTask` then follows the task.
 */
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
  });

  try {
    // The server reads the song from the draft.
    const failure = await saveDraft(workspace);
    if (!isCurrent()) return;
    if (failure) throw failure;
    const json = { project_id: project.id, song_id: song.id, client_request_id: randomUuid() };
    const reply = await repeatIfCut(() => mvRequest(TASKS_PATH, { json }));
    if (!isCurrent()) return;
    const task = normalizeAudioAnalysisTask(reply);
    if (!task || task.status === 'failed') throw reply;
    // Even a finished task counts as running until its result has been read.
    const status = task.status === 'queued' ? 'queued' : 'running';
    workspace.set({ audioAnalysisTask: { ...task, status }, audioAnalysisStarting: false });
  } catch (error) {
    if (!isCurrent()) return;
    if (!(error instanceof ChangedElsewhereError))
      return fail(workspace, failureText(error, 'audio_analysis_failed'), { audioAnalysisStarting: false });
    // Without a task it starts again by itself.
    workspace.set(({ audioAnalysisTask: task }) => ({
      audioAnalysisStarting: false,
      audioAnalysisTask: task?.status === 'failed' ? null : task,
    }));
  }
}

/** Starts the analysis of a song that has none, as soon as the user pauses. */
export const autoStartAudioAnalysis: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [
      state.project?.id,
      state.draftStatus,
      state.unsentWork,
      songPageLocked(state),
      // Choosing the same song again cancels a start or clears its failure, without changing any cell.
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

const hasEnded = ({ status }: JsonRecord): boolean => status === 'succeeded' || status === 'failed';

async function followAnalysis(
  workspace: Workspace,
  projectId: string,
  taskId: string,
  signal: AbortSignal,
): Promise<void> {
  let answers = 0;
  const reply = await followJob({
    ask: (asking) => mvRequest(`${TASKS_PATH}/${encodeURIComponent(taskId)}`, { signal: asking }),
    hasEnded: (task) => hasEnded(task) || answers === MAX_ANSWERS,
    onUpdate(task) {
      answers += 1;
      // For the page, the task ends only when its result has been read.
      if (!hasEnded(task))
        workspace.set((state) => ({
          audioAnalysisTask: normalizeAudioAnalysisTask(task) ?? state.audioAnalysisTask,
        }));
    },
    intervalMs: POLL_INTERVAL_MS,
    signal,
  });
  if (!hasEnded(reply)) throw new DOMException('The analysis is still running.', 'TimeoutError');
  const analysis = normalizeAudioAnalysis(reply.audio_analysis);
  if (!analysis) throw reply;
  const project = await followJob({
    ask: () => reloadProject(workspace, projectId),
    hasEnded: (read) => read !== null,
    intervalMs: POLL_INTERVAL_MS,
    signal,
  });
  if (!project) return;
  workspace.set(({ scriptError }) => ({
    ...analysisWithPlans(analysis, project),
    scriptError: scriptError === mvText('err_music_reference_required') ? '' : scriptError,
  }));
}

/** The id of the task whose result hasn't arrived yet. */
function awaitedTaskId({ audioAnalysisTask: task, audioAnalysis, song }: WorkspaceState): string {
  if (!task || task.status === 'failed' || (task.status === 'succeeded' && audioAnalysis)) return '';
  return !task.song_id || task.song_id === song?.id ? task.task_id : '';
}

/** Polls the current task, whether it was just started or restored with a draft. */
export const pollAudioAnalysisTask: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [state.project?.id, awaitedTaskId(state)],
    (state) => {
      const { project } = state;
      const taskId = awaitedTaskId(state);
      if (!project || !taskId) return;
      const controller = new AbortController();
      const { signal } = controller;
      followAnalysis(workspace, project.id, taskId, signal).catch((error) => {
        if (signal.aborted) return;
        const text = isTimeout(error)
          ? mvText('audio_analysis_timeout')
          : failureText(error, 'audio_analysis_failed');
        fail(workspace, text);
      });
      return () => controller.abort();
    },
  );
