import { cutText } from '@/lib/cutText';
import { withoutExtension } from '@/lib/media/fileNames';
import { toTrimmedString } from '@/services/mv/model/fields';
import { resolveSongDurationMs } from '@/services/mv/model/song/duration';
import { MAX_SONG_TITLE_LENGTH, type MvSong } from '@/services/mv/model/song/song';
import { mvRequest } from '@/services/mv/mvRequest';
import { NO_PRODUCTION_PLANS, NO_SCRIPT_WORK } from '../../store/resets';
import { songPageLocked } from '../../store/selectors';
import { failureText, mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { editSongLyrics, withVocalLyrics } from './lyrics';
import { invalidateScriptWork, saveSongStep } from './scriptWork';
import { checkSongDurationAdvice } from './songDuration';
import { dropSongWork, runSongWork } from './songWork';

/**
 * Replaces the song, and discards everything that was derived from the former one. The creative choices stay.
 */
export function chooseSong(workspace: Workspace, song: MvSong, vaultLyrics = ''): void {
  workspace.endRequests(['songChoice', 'audioAnalysis']);
  dropSongWork(workspace);
  workspace.set({
    ...NO_PRODUCTION_PLANS,
    ...NO_SCRIPT_WORK,
    ...withVocalLyrics({ lyrics: vaultLyrics, source: vaultLyrics ? 'music_vault' : '', recognition: null }),
    song,
    scriptGenerationInput: null,
    songError: '',
    lyricsRecognizing: false,
    offeredLyrics: null,
    analysis: null,
    analysisLoading: false,
    analysisError: '',
    audioAnalysis: null,
    audioAnalysisTask: null,
    audioAnalysisStarting: false,
    audioAnalysisError: '',
    audioTimelineZoom: 1,
    songDurationAdviceDue: true,
    songDurationAdviceOpen: false,
  });
  saveSongStep(workspace, { songTitle: song.title });
  void checkSongDurationAdvice(workspace, resolveSongDurationMs(song));
}

/** Uploads a song. It is ignored if scripts have been generated from the former one before it arrives. */
export async function uploadLocalSong(workspace: Workspace, file: File): Promise<void> {
  const body = new FormData();
  body.append('file', file);
  const formerLyrics = workspace.get().songLyrics;
  workspace.set({ songError: '' });
  await runSongWork(workspace, {
    cell: 'uploading',
    send: () => mvRequest('/api/role/music/upload-audio', { method: 'POST', body }, { ok: 'true' }),
    onSuccess(shown, reply) {
      const audioUrl = toTrimmedString(reply.audio_url);
      if (!audioUrl) throw new Error('The reply holds no audio URL.');
      const state = shown.get();
      if (songPageLocked(state)) return;
      chooseSong(shown, {
        id: `local-${Date.now()}`,
        title: withoutExtension(file.name).trim() || mvText('local_audio_fallback'),
        sourceLabelKey: 'source_local_upload',
        audioUrl,
        metadata: { size_bytes: reply.size_bytes, status: 'temp' },
      });
      // Lyrics that were typed during the upload belong to the uploaded song.
      if (state.songLyricsSource === 'manual' && state.songLyrics !== formerLyrics)
        editSongLyrics(shown, state.songLyrics);
    },
    onFailure: (shown, error) => shown.set({ songError: failureText(error, 'err_upload_failed') }),
  });
}

export function changeLocalSongTitle(workspace: Workspace, title: string): void {
  const { song } = workspace.get();
  if (song?.sourceLabelKey !== 'source_local_upload') return;
  invalidateScriptWork(workspace, { song: { ...song, title: cutText(title, MAX_SONG_TITLE_LENGTH) } });
}

export function commitLocalSongTitle(workspace: Workspace): void {
  const { song } = workspace.get();
  if (song?.sourceLabelKey !== 'source_local_upload') return;
  const title = song.title.trim() || mvText('local_audio_fallback');
  workspace.set({ song: { ...song, title } });
  saveSongStep(workspace, { songTitle: title });
}
