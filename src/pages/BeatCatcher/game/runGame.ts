import { everyFrame } from '@/lib/async/frames';
import { watchStore } from '@/lib/state/watchStore';
import { litLineAt } from '../model/lrc';
import { catchLine } from './catching';
import type { Game } from './game';
import { connectAudio, seek, togglePlay } from './playback';
import { lockLine } from './polishing';
import { keepPracticeTrack } from './sources';

const TICK_MS = 100;
const ENERGY_DECAY_PER_TICK = 0.45;

function everyTick(callback: () => void): () => void {
  const timer = setInterval(callback, TICK_MS);
  return () => clearInterval(timer);
}

/**
 * Updates what depends on the playing song: the energy's decay, the polish loop, the rehearsal's
 * highlighted line.
 */
function followPlayback(game: Game): () => void {
  const { audio, set } = game;
  return watchStore(
    game.store,
    ({ playing, scene, act, loop }) => [playing, scene, act, loop],
    ({ playing, scene, act, loop }) => {
      if (!playing) return;
      if (loop) return everyFrame(() => audio.currentTime >= loop.end && seek(game, loop.start));
      if (scene === 'showtime')
        return everyTick(() => set(({ lines }) => ({ litLine: litLineAt(lines, audio.currentTime) })));
      if (scene === 'catch' && !act)
        return everyTick(() =>
          set(({ energy }) => ({ energy: Math.max(0, energy - ENERGY_DECAY_PER_TICK) })),
        );
    },
  );
}

/** A button that was reached with the Tab key is pressed by the same keys that play the game. */
const OWN_KEYS = 'input, textarea, [role$="dialog"], button:focus-visible';

function handleKey(game: Game, event: KeyboardEvent): void {
  if (event.target instanceof Element && event.target.closest(OWN_KEYS)) return;
  const { scene } = game.get();
  if (event.code === 'Space') {
    event.preventDefault();
    if (scene === 'catch') catchLine(game);
    else togglePlay(game);
  } else if (event.key === 'Enter' && scene === 'tune') {
    event.preventDefault();
    lockLine(game);
  }
}

/** Starts everything that runs while the page is shown. Returns a cleanup function. */
export function runGame(game: Game): () => void {
  const running = new AbortController();
  const { signal } = running;
  const cleanups = [connectAudio(game), followPlayback(game), game.clearTimers, game.recordRequests.end];
  window.addEventListener('keydown', (event) => handleKey(game, event), { signal });
  keepPracticeTrack(game, signal);
  return () => {
    running.abort();
    for (const cleanup of cleanups) cleanup();
  };
}
