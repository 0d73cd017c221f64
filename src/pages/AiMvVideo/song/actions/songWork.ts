import { userStore } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { accountScopeId } from '@/platform/storedSession';
import type { Workspace, WorkspaceRule } from '../../store/workspace';

type RunningCell = 'uploading' | 'lyricsRecognizing' | 'analysisLoading';

interface SongWork {
  /** The cell that is true while this runs. */
  cell: RunningCell;
  projectId: string;
  /** The song that was chosen when the work began. */
  songId: string;
  /** Applies the result, as soon as the project is shown. */
  settle?(workspace: Workspace): void;
}

/** Work on a project's song, which continues when the project or the page is left. */
const songWorkOf = userStore<{ works: SongWork[] }>(() => ({ works: [] }));

interface SongRequest {
  cell: RunningCell;
  send(): Promise<JsonRecord>;
  /**
   * Both are called with the workspace that shows the project at that time. Throwing makes the reply a
   * failure.
   */
  onSuccess(workspace: Workspace, reply: JsonRecord): void;
  onFailure(workspace: Workspace, error: unknown): void;
}

export async function runSongWork(workspace: Workspace, request: SongRequest): Promise<void> {
  const { project, song } = workspace.get();
  if (!project) return;
  const { cell, onSuccess, onFailure } = request;
  const store = songWorkOf(accountScopeId());
  const work: SongWork = { cell, projectId: project.id, songId: song?.id ?? '' };
  store.setState(({ works }) => ({
    works: [...works.filter((other) => other.cell !== cell || other.projectId !== project.id), work],
  }));
  const end = (settle: SongWork['settle']) =>
    store.setState(({ works }) => ({
      works: works.map((other) => (other === work ? { ...work, settle } : other)),
    }));
  try {
    const reply = await request.send();
    end((shown) => {
      try {
        onSuccess(shown, reply);
      } catch (error) {
        onFailure(shown, error);
      }
    });
  } catch (error) {
    end((shown) => onFailure(shown, error));
  }
}

/** Call it when another song is chosen: the results mustn't come back with the former one. */
export function dropSongWork({ get }: Workspace): void {
  const { project } = get();
  songWorkOf(accountScopeId()).setState(({ works }) => ({
    works: works.filter(({ projectId }) => projectId !== project?.id),
  }));
}

/** Shows the running work on the open project's song, and applies finished results. */
export const followSongWork: WorkspaceRule = (workspace) => {
  const store = songWorkOf(accountScopeId());
  function show(): void {
    const { project, song, draftStatus } = workspace.get();
    if (!project || draftStatus !== 'loaded') return;
    const own = store
      .getState()
      .works.filter(({ projectId, songId }) => projectId === project.id && songId === (song?.id ?? ''));
    const isRunning = (cell: RunningCell) => own.some((work) => work.cell === cell && !work.settle);
    workspace.set({
      uploading: isRunning('uploading'),
      lyricsRecognizing: isRunning('lyricsRecognizing'),
      analysisLoading: isRunning('analysisLoading'),
    });
    const ended = own.filter(({ settle }) => settle);
    if (ended.length === 0) return;
    store.setState(({ works }) => ({ works: works.filter((work) => !ended.includes(work)) }));
    // A finished upload replaces the song that the others belong to.
    for (const { songId, settle } of ended)
      if (songId === (workspace.get().song?.id ?? '')) settle?.(workspace);
  }
  const cleanups = [
    store.subscribe(show),
    workspace.watch((state) => [state.hydrations, state.project?.id, state.song?.id], show),
  ];
  return () => {
    for (const cleanup of cleanups) cleanup();
  };
};
