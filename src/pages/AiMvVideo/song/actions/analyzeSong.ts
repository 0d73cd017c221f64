import { resolveSongDurationMs } from '@/services/mv/model/song/duration';
import { vaultItemIdOf } from '@/services/mv/model/song/song';
import { normalizeSongAnalysis } from '@/services/mv/model/song/songAnalysis';
import { paidMvRequest } from '@/services/mv/mvRequest';
import { failureText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { runSongWork } from './songWork';

/** The paid description of the song: genre, instruments and mood. The former one stays until it is replaced. */
export async function analyzeSong(workspace: Workspace): Promise<void> {
  const { song, lyricsRecognition, language } = workspace.get();
  if (!song) return;
  const json = {
    url: song.audioUrl,
    source_vault_item_id: vaultItemIdOf(song),
    language,
    duration_ms: resolveSongDurationMs(song, lyricsRecognition),
  };
  workspace.set({ analysisError: '' });
  await runSongWork(workspace, {
    cell: 'analysisLoading',
    send: () => paidMvRequest('/api/mureka/analyze/describe', json, json),
    onSuccess: (shown, reply) => shown.set({ analysis: normalizeSongAnalysis(reply) }),
    onFailure: (shown, error) => shown.set({ analysisError: failureText(error, 'err_analysis_retry') }),
  });
}
