import { createStore } from 'zustand/vanilla';
import { latestOnly } from '@/lib/async/latestOnly';
import { type GameState, initialState } from './state';

export interface GameDependencies {
  audio: HTMLAudioElement;
  fromJourney: boolean;
  toast(message: string): void;
  showConfetti(): void;
  hideConfetti(): void;
}

/** One visit's state. Actions read the store, not React's copy, so that quick taps see each other. */
export function createGame(dependencies: GameDependencies) {
  const store = createStore<GameState>(() => initialState);
  const timers = new Set<ReturnType<typeof setTimeout>>();

  return {
    ...dependencies,
    store,
    get: store.getState,
    set: store.setState,
    recordRequests: latestOnly(),

    later(delayMs: number, callback: () => void): void {
      const timer = setTimeout(() => {
        timers.delete(timer);
        callback();
      }, delayMs);
      timers.add(timer);
    },

    clearTimers(): void {
      for (const timer of timers) clearTimeout(timer);
      timers.clear();
    },
  };
}

export type Game = ReturnType<typeof createGame>;
