import { listenerList } from '@/lib/async/listeners';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { clamp } from '@/lib/numbers';
import { watchStore } from '@/lib/state/watchStore';
import { editorText } from '../editorApi';
import type { EditorState } from '../model/editorState';
import type { EditorStore } from './editorStore';
import { createSongAudio, isInterruption } from './songAudio';

const SHOWN_PLAYHEAD_INTERVAL_MS = 50;

const isRunning = ({ playing, buffering }: EditorState): boolean => playing && !buffering;

/** The editor's playback clock. It follows the song while that plays, and otherwise the system's clock. */
export function createPlayback(store: EditorStore) {
  const { durationSeconds, audioUrl } = store.get().project;
  const song = createSongAudio();
  /** The precise playhead. It changes with every frame, without causing a render. */
  const playheadRef = { current: 0 };
  const followers = listenerList();
  let movedAtMs = 0;
  let shownAtMs = 0;

  function setPlayhead(time: number, { force = true, scroll = true } = {}): void {
    const playhead = clamp(time, 0, durationSeconds);
    playheadRef.current = playhead;
    movedAtMs = performance.now();
    if (scroll) followers.notify();
    if (!force && movedAtMs - shownAtMs < SHOWN_PLAYHEAD_INTERVAL_MS) return;
    shownAtMs = movedAtMs;
    store.set({ playhead });
  }

  function seekTo(time: number, scroll = true): void {
    setPlayhead(time, { scroll });
    song.alignTo(playheadRef.current);
  }

  const stop = (): void => store.set({ playing: false, buffering: false, playhead: playheadRef.current });

  function fail(error?: unknown): void {
    if (isInterruption(error)) return;
    stop();
    store.set({ error: editorText('preview_play_failed') });
  }

  const startSong = (): void => void song.playFrom(playheadRef.current).catch(fail);

  function togglePlay(): void {
    if (store.get().playing) {
      stop();
      return;
    }
    store.set({ playing: true, error: '', exported: false });
    // Phones allow sound only if it is started in the tap's event handler.
    song.connectOutput().catch(fail);
    startSong();
  }

  function runClock(): () => void {
    movedAtMs = performance.now();
    const releaseFocus = takeAudioFocus({ pause: stop });
    startSong();
    let frame = requestAnimationFrame(function tick() {
      const time = song.position() ?? playheadRef.current + (performance.now() - movedAtMs) / 1000;
      const hasEnded = time >= durationSeconds;
      setPlayhead(time, { force: hasEnded });
      if (hasEnded) stop();
      else frame = requestAnimationFrame(tick);
    });
    return () => {
      cancelAnimationFrame(frame);
      song.pause();
      releaseFocus();
    };
  }

  function start(): () => void {
    const joinPlayback = () => isRunning(store.get()) && startSong();
    const unloadSong = audioUrl ? song.load(audioUrl, joinPlayback) : undefined;
    const stopClock = watchStore(
      store.api,
      (state) => [isRunning(state)],
      (state) => (isRunning(state) ? runClock() : undefined),
    );
    return () => {
      stopClock();
      unloadSong?.();
    };
  }

  return { playheadRef, seekTo, togglePlay, stop, fail, start, onScrollToPlayhead: followers.subscribe };
}
