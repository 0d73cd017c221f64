import { onWake } from '@/lib/dom/wakeEvents';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { bffUrl } from '@/platform/urls';
import { notify } from './feedback';
import type { Game } from './game';

/** An audio element can't recover from a long loss of connection, so it is loaded again at its last time. */
function reviveAudio(game: Game): void {
  const { audio } = game;
  if (!audio.error || !audio.src) return;
  const { time } = game.get();
  audio.load();
  audio.currentTime = time;
}

/** If the browser refuses to play, the play button stays visible, which is enough. */
function play(game: Game): void {
  reviveAudio(game);
  game.audio.play().catch(() => {});
}

/** After an error the element isn't paused, though it is silent. */
export const togglePlay = (game: Game): void =>
  game.audio.paused || game.audio.error ? play(game) : game.audio.pause();

export function seek(game: Game, seconds: number): void {
  const time = Math.max(0, seconds);
  game.audio.currentTime = time;
  game.set({ time });
}

export function playFrom(game: Game, seconds: number): void {
  seek(game, seconds);
  play(game);
}

export function setSpeed(game: Game, speed: number): void {
  game.audio.playbackRate = speed;
  game.set({ speed });
}

function releaseSource({ audio }: Game): void {
  if (audio.src.startsWith('blob:')) URL.revokeObjectURL(audio.src);
}

function loadSource(game: Game, url: string, ownAudio: File | null): void {
  releaseSource(game);
  game.set({ sourceReady: false, playing: false, ownAudio });
  game.audio.src = url;
  game.audio.load();
}

/** An empty URL fails like a broken one, so that a song is never timed against the previous song's audio. */
export const loadAudioSource = (game: Game, url: string): void =>
  loadSource(game, url.startsWith('/api/') ? bffUrl(url) : url, null);

export const loadAudioFile = (game: Game, file: File): void =>
  loadSource(game, URL.createObjectURL(file), file);

/** Mirrors the audio element in the store. Returns a cleanup function that also releases the source. */
export function connectAudio(game: Game): () => void {
  const { audio, set } = game;
  const listening = new AbortController();
  const on = (type: keyof HTMLMediaElementEventMap, listener: () => void) =>
    audio.addEventListener(type, listener, { signal: listening.signal });

  audio.preload = 'auto';
  on('timeupdate', () => set({ time: audio.currentTime }));
  on('durationchange', () => set({ duration: Number.isFinite(audio.duration) ? audio.duration : 0 }));
  on('loadedmetadata', () => set({ sourceReady: true }));
  on('play', () => {
    takeAudioFocus(audio);
    set({ playing: true });
  });
  on('pause', () => set({ playing: false }));
  on('ended', () => {
    set({ playing: false });
    // The last line's loop may reach past the end of the song.
    const { loop } = game.get();
    if (loop) playFrom(game, loop.start);
  });
  on('error', () => {
    const { ownAudio, sourceReady } = game.get();
    set({ sourceReady: false, playing: false });
    // A file that can't be decoded never will be, unlike a song whose connection was lost.
    if (ownAudio && !sourceReady) {
      releaseSource(game);
      audio.removeAttribute('src');
      set({ ownAudio: null });
    }
    notify(game, 'audio_load_failed');
  });

  const stopWaking = onWake(['online', 'visible'], () => reviveAudio(game));

  return () => {
    stopWaking();
    listening.abort();
    audio.pause();
    releaseSource(game);
    audio.removeAttribute('src');
    audio.load();
  };
}
