import { randomUuid } from '@/lib/crypto/randomUuid';
import { resolveSongDurationMs } from '@/services/mv/model/song/duration';
import { vaultItemIdOf } from '@/services/mv/model/song/song';
import { normalizeSongAnalysis } from '@/services/mv/model/song/songAnalysis';
import { mvRequest } from '@/services/mv/mvRequest';
import { scopedRequest } from '../../store/scopedRequest';
import { failureText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';

/** The paid description of the song: genre, instruments and mood. */
export async function analyzeSong(workspace: Workspace): Promise<void> {
  const { song, lyricsRecognition, language } = workspace.get();
  if (!song) return;
  const json = {
    url: song.audioUrl,
    source_vault_item_id: vaultItemIdOf(song),
    language,
    duration_ms: resolveSongDurationMs(song, lyricsRecognition),
    client_request_id: randomUuid(),
  };
  workspace.set({ analysis: null, analysisLoading: true, analysisError: '' });
  await scopedRequest(workspace, {
    token: workspace.tokens.analysisRequest.begin(),
    send: () => mvRequest('/api/mureka/analyze/describe', { json }),
    onSuccess: (reply) => workspace.set({ analysis: normalizeSongAnalysis(reply) }),
    onFailure: (error) => workspace.set({ analysisError: failureText(error, 'err_analysis_retry') }),
    onSettled: () => workspace.set({ analysisLoading: false }),
  });
}
