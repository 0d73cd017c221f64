import { onWake } from '@/lib/dom/wakeEvents';
import { isLyric, parseBeatLines } from '../model/lines';
import { notify } from './feedback';
import type { Game } from './game';
import { loadAudioFile, loadAudioSource } from './playback';
import { fetchDemoLyrics, type PlatformSong, PRACTICE_TRACKS } from './requests';
import type { GameState } from './state';

export function selectPracticeTrack(game: Game, index: number): void {
  const lines = parseBeatLines(game.get().practiceLyrics);
  game.set({ practiceIndex: index, platformSong: null, usesOwnLyrics: false, lines });
  loadAudioSource(game, PRACTICE_TRACKS[index]!.audioUrl);
}

export function selectPlatformSong(game: Game, song: PlatformSong): void {
  const lines = parseBeatLines(song.lyrics);
  game.set({ practiceIndex: -1, platformSong: song, usesOwnLyrics: false, lines });
  loadAudioSource(game, song.audio_url);
}

export function selectOwnAudio(game: Game, file: File): void {
  const { ownLyrics } = game.get();
  const lines = parseBeatLines(ownLyrics);
  game.set({ practiceIndex: -1, platformSong: null, usesOwnLyrics: ownLyrics !== '', lines });
  loadAudioFile(game, file);
}

export function saveOwnLyrics(game: Game, lyrics: string): void {
  game.set({ ownLyrics: lyrics, usesOwnLyrics: true, lines: parseBeatLines(lyrics) });
  notify(game, 'toast_lyrics_saved');
}

/** Loads again when the device is online: without its lyrics the song can't be played. */
export function keepPracticeTrack(game: Game, signal: AbortSignal): void {
  void loadPracticeTrack(game, signal);
  const stop = onWake(['online'], () => {
    if (!game.get().practiceLyrics) void loadPracticeTrack(game, signal);
  });
  signal.addEventListener('abort', stop);
}

async function loadPracticeTrack(game: Game, signal: AbortSignal): Promise<void> {
  try {
    game.set({ practiceLyrics: await fetchDemoLyrics(PRACTICE_TRACKS[0].lyricsUrl, signal) });
    const { practiceIndex, usesOwnLyrics } = game.get();
    if (!signal.aborted && practiceIndex === 0 && !usesOwnLyrics) selectPracticeTrack(game, 0);
  } catch (error) {
    if (signal.aborted) return;
    console.warn('[BeatCatcher] Failed to load demo lyrics:', error);
    notify(game, 'audio_load_failed');
  }
}

/** Own audio and own lyrics can only be used together: which of them is missing. */
export function missingHalf({ ownAudio, usesOwnLyrics }: GameState): 'needs_audio' | 'needs_lyrics' | null {
  if (Boolean(ownAudio) === usesOwnLyrics) return null;
  return usesOwnLyrics ? 'needs_audio' : 'needs_lyrics';
}

export const canStart = (state: GameState): boolean =>
  state.sourceReady && state.lines.some(isLyric) && !missingHalf(state);

export function displayTitle({ platformSong, practiceIndex, ownAudio }: GameState): string {
  if (ownAudio) return ownAudio.name.replace(/\.[^.]*$/, '') || 'My Track';
  return platformSong?.title || PRACTICE_TRACKS[practiceIndex]?.name || 'Unknown';
}
