import { randomUuid } from '@/lib/crypto/randomUuid';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { isUndecided } from '@/services/api/failures';
import { resolveSongDurationMs } from '@/services/mv/model/song/duration';
import { vaultItemIdOf } from '@/services/mv/model/song/song';
import { normalizeSongAnalysis } from '@/services/mv/model/song/songAnalysis';
import { paidMvRequest } from '@/services/mv/mvRequest';
import type { WorkspaceState } from '../../store/state';
import { failureText } from '../../store/texts';
import type { Workspace, WorkspaceRule } from '../../store/workspace';
import { runSongWork } from './songWork';

/** For this long the service remembers a request, and returns its result without another charge. */
const ANALYSIS_LIFETIME_MS = 24 * 60 * 60_000;

interface OpenAnalysis {
  songId: string;
  requestId: string;
  sentAt: number;
  /**
   * The user was told that the analysis failed, although it may have arrived: only their next press sends it
   * again.
   */
  isGivenUp: boolean;
}

/**
 * Paid analyses that aren't in their project yet, by project. They are stored, since the app may be closed
 * before that.
 */
const openAnalyses = userRecord<Record<string, OpenAnalysis | undefined>>({
  key: (authUid) => `vesaro:mv-video:song-analyses:${authUid}`,
  parse: (json) => asRecord(json) as Record<string, OpenAnalysis>,
});

function openAnalysisOf({ project, song }: WorkspaceState): OpenAnalysis | undefined {
  const open = openAnalyses.read(getAuthUid())?.[project?.id ?? ''];
  const isKnown = open?.songId === song?.id && Date.now() - (open?.sentAt ?? 0) < ANALYSIS_LIFETIME_MS;
  return isKnown ? open : undefined;
}

const keepOpen = (projectId = '', open?: OpenAnalysis): boolean =>
  openAnalyses.update(getAuthUid(), (stored) => ({ ...stored, [projectId]: open }));

/**
 * Requests the paid description of the song: genre, instruments and mood. The former one stays until the new
 * one arrives.
 */
export async function analyzeSong(workspace: Workspace): Promise<void> {
  const state = workspace.get();
  const { project, song, lyricsRecognition, language } = state;
  if (!project || !song) return;
  const open: OpenAnalysis = {
    ...(openAnalysisOf(state) ?? { songId: song.id, requestId: randomUuid(), sentAt: Date.now() }),
    isGivenUp: false,
  };
  keepOpen(project.id, open);
  const json = {
    url: song.audioUrl,
    source_vault_item_id: vaultItemIdOf(song),
    language,
    duration_ms: resolveSongDurationMs(song, lyricsRecognition),
  };
  workspace.set({ analysisError: '' });
  await runSongWork(workspace, {
    cell: 'analysisLoading',
    send: () => paidMvRequest('/api/mureka/analyze/describe', json, json, { requestId: open.requestId }),
    onSuccess(shown, reply) {
      shown.set({ analysis: normalizeSongAnalysis(reply) });
      keepOpen(project.id);
    },
    onFailure(shown, error) {
      shown.set({ analysisError: failureText(error, 'err_analysis_retry') });
      keepOpen(project.id, isUndecided(error) ? { ...open, isGivenUp: true } : undefined);
    },
  });
}

/** Requests the result of an analysis during which the app was closed. */
export const resumeSongAnalysis: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [state.project?.id, state.draftStatus, state.song?.id],
    (state) => {
      if (state.draftStatus !== 'loaded' || state.analysisLoading) return;
      if (openAnalysisOf(state)?.isGivenUp === false) void analyzeSong(workspace);
    },
  );
