import { asList } from '@/lib/values';
import {
  EXPERIENCED_ITEM_COUNT,
  needsSongDurationAdvice,
  resolveSongDurationMs,
} from '@/services/mv/model/song/duration';
import { mvRequest } from '@/services/mv/mvRequest';
import { songPageLocked } from '../../store/selectors';
import type { Workspace } from '../../store/workspace';
import { invalidateScriptWork } from './scriptWork';

const DURATION_TOLERANCE_MS = 1000;

async function countVaultItems(category: string): Promise<number> {
  const query = `category=${category}&page=1&page_size=${EXPERIENCED_ITEM_COUNT}`;
  return asList((await mvRequest(`/api/mv-video-generation/vault?${query}`)).items).length;
}

/** Advises new users to begin with a short song, once for each time a song is chosen. */
export async function checkSongDurationAdvice(workspace: Workspace, durationMs: number): Promise<void> {
  const isLong = needsSongDurationAdvice(durationMs, 0, 0);
  if (!isLong || !workspace.get().songDurationAdviceDue) return;
  workspace.set({ songDurationAdviceDue: false });
  const isSameSong = workspace.tokens.songChoice.watch();
  const counts = await Promise.all([countVaultItems('mv_materials'), countVaultItems('mv_works')]).catch(
    () => null,
  );
  if (counts && isSameSong() && needsSongDurationAdvice(durationMs, ...counts)) {
    workspace.set({ songDurationAdviceOpen: true });
  }
}

/** Replaces the song's stated length by that of the decoded audio, if they differ. */
export function applySongDuration(workspace: Workspace, seconds: number): void {
  const state = workspace.get();
  const durationMs = Math.round(seconds * 1000);
  if (!state.song || !Number.isFinite(durationMs) || durationMs <= 0) return;
  const knownMs = resolveSongDurationMs(state.song, state.lyricsRecognition);
  if (knownMs && Math.abs(knownMs - durationMs) <= DURATION_TOLERANCE_MS) return;

  workspace.set({ song: { ...state.song, metadata: { ...state.song.metadata, duration_ms: durationMs } } });
  // Opening the step must never discard the user's scripts.
  const hasLeftovers = !songPageLocked(state) && state.characterImages.length + state.storyboards.length > 0;
  if (knownMs && hasLeftovers) invalidateScriptWork(workspace);
  void checkSongDurationAdvice(workspace, durationMs);
}

/** Makes the waveform play a range. */
export function previewAudioRange(workspace: Workspace, segment: { start_ms: number; end_ms: number }): void {
  workspace.set({
    audioPreviewRange: { startMs: segment.start_ms, endMs: segment.end_ms, requestId: Date.now() },
  });
}
