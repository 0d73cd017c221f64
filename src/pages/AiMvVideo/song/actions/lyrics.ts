import { asList, type JsonRecord } from '@/lib/values';
import type { MvLyricsSnapshot } from '@/services/mv/model/draft/workflowDraft';
import { roundedNumber, toText, toTrimmedString } from '@/services/mv/model/fields';
import type { MvMusicMode } from '@/services/mv/model/plans/productionOptions';
import { resolveSongDurationMs } from '@/services/mv/model/song/duration';
import { hasTimedLyrics, MAX_LYRICS_LENGTH, normalizeLyricsText } from '@/services/mv/model/song/lyrics';
import { vaultItemIdOf } from '@/services/mv/model/song/song';
import { extractLyrics } from '@/services/mv/model/song/timedLyrics';
import { mvRequest } from '@/services/mv/mvRequest';
import { ask } from '../../store/question';
import { songPageLocked } from '../../store/selectors';
import type { WorkspaceState } from '../../store/state';
import { failureText, mvText } from '../../store/texts';
import type { Changes, Workspace } from '../../store/workspace';
import { invalidateScriptWork } from './scriptWork';
import { runSongWork } from './songWork';

const NO_LYRICS: MvLyricsSnapshot = { lyrics: '', source: '', recognition: null };

const showing = ({ lyrics, source, recognition }: MvLyricsSnapshot): Changes => ({
  songLyrics: lyrics,
  songLyricsSource: source,
  lyricsRecognition: recognition,
  lyricsError: '',
});

export const withVocalLyrics = (lyrics: MvLyricsSnapshot): Changes => ({
  ...showing(lyrics),
  vocalLyricsSnapshot: lyrics,
});

function changeLyrics(workspace: Workspace, changes: Changes): void {
  const { segmentPlan } = workspace.get();
  invalidateScriptWork(workspace, {
    ...changes,
    segmentPlan: segmentPlan && { ...segmentPlan, confirmed: false },
  });
}

/** The lyrics that were kept when the mode was switched, or else those of the vault item. */
function vocalLyricsOf({ song, vocalLyricsSnapshot: kept }: WorkspaceState): MvLyricsSnapshot {
  const lyrics =
    kept.lyrics || (song?.sourceLabelKey === 'source_music_vault' ? extractLyrics(song.metadata) : '');
  return { ...kept, lyrics, source: kept.source || (lyrics ? 'music_vault' : '') };
}

export function changeMusicMode(workspace: Workspace, musicMode: MvMusicMode): void {
  const state = workspace.get();
  if (musicMode === state.musicMode) return;
  const shown = {
    lyrics: state.songLyrics,
    source: state.songLyricsSource,
    recognition: state.lyricsRecognition,
  };
  const lyrics =
    musicMode === 'vocal'
      ? showing(vocalLyricsOf(state))
      : { ...showing(NO_LYRICS), vocalLyricsSnapshot: shown };
  changeLyrics(workspace, { ...lyrics, musicMode });
}

export function editSongLyrics(workspace: Workspace, text: string): void {
  const lyrics = text.slice(0, MAX_LYRICS_LENGTH);
  changeLyrics(
    workspace,
    withVocalLyrics({ lyrics, source: lyrics.trim() ? 'manual' : '', recognition: null }),
  );
}

const recognitionOf = (reply: JsonRecord, sent: JsonRecord): JsonRecord => ({
  trace_id: toText(reply.trace_id),
  duration_ms: roundedNumber(reply.duration_ms),
  sections_count: asList(reply.lyrics_sections).length,
  recognized_at: toText(reply.lyrics_recognized_at) || new Date().toISOString(),
  source_vault_item_id: toText(reply.source_vault_item_id || sent.source_vault_item_id),
  music_library_id: toText(reply.music_library_id || sent.music_library_id),
  vault_updated: Boolean(reply.vault_updated),
  music_library_updated: Boolean(reply.music_library_updated),
});

function takeRecognition(workspace: Workspace, reply: JsonRecord, sent: JsonRecord, replaced: string): void {
  const lyrics = normalizeLyricsText(reply.lyrics);
  const recognized: MvLyricsSnapshot = {
    lyrics,
    source: 'recognized',
    recognition: recognitionOf(reply, sent),
  };
  const { musicMode, songLyrics, songLyricsSource, vocalLyricsSnapshot } = workspace.get();
  const current =
    musicMode === 'vocal' ? { lyrics: songLyrics, source: songLyricsSource } : vocalLyricsSnapshot;
  if (!hasTimedLyrics(lyrics))
    workspace.set({ lyricsError: mvText(lyrics ? 'err_lyrics_timestamp_missing' : 'err_lyrics_empty') });
  else if (current.source === 'manual' || current.lyrics !== replaced) {
    workspace.set({ offeredLyrics: recognized });
    // A dialog would interrupt somebody who is still writing.
    if (musicMode === 'vocal' && current.lyrics === replaced) askToTakeLyrics(workspace);
  } else takeLyrics(workspace, recognized);
}

function takeLyrics(workspace: Workspace, recognized: MvLyricsSnapshot): void {
  // In instrumental mode, the lyrics are kept for switching back.
  if (workspace.get().musicMode === 'vocal') changeLyrics(workspace, withVocalLyrics(recognized));
  else workspace.set({ vocalLyricsSnapshot: recognized });
  workspace.set({ offeredLyrics: null });
}

/** The offer is made because the user has written something. */
export function askToTakeLyrics(workspace: Workspace): void {
  const { offeredLyrics, songLyrics } = workspace.get();
  if (!offeredLyrics) return;
  const proceed = () => takeLyrics(workspace, offeredLyrics);
  if (songLyrics.trim()) {
    ask(workspace, {
      title: mvText('lyrics_replace_title'),
      message: mvText('lyrics_replace_message'),
      proceed,
    });
  } else proceed();
}

export async function recognizeLyrics(workspace: Workspace): Promise<void> {
  const { song, songLyrics, lyricsRecognition } = workspace.get();
  if (!song?.audioUrl) return;
  const json = {
    url: song.audioUrl,
    title: song.title,
    duration_ms: resolveSongDurationMs(song, lyricsRecognition),
    source_vault_item_id: vaultItemIdOf(song),
    music_library_id:
      toTrimmedString(song.metadata.library_id) || toTrimmedString(song.metadata.music_library_id),
  };
  workspace.set({ lyricsError: '', offeredLyrics: null });
  await runSongWork(workspace, {
    cell: 'lyricsRecognizing',
    send: () => mvRequest('/api/mureka/analyze/recognize', { json }),
    onSuccess(shown, reply) {
      if (!songPageLocked(shown.get())) takeRecognition(shown, reply, json, songLyrics);
    },
    onFailure: (shown, error) =>
      shown.set({ lyricsError: failureText(error, 'err_lyrics_recognize_failed') }),
  });
}
