import { createStore, type StoreApi } from 'zustand/vanilla';
import type { PlayerClock, PlayerState } from '../model/playerState';

type PlayerLoadStage = 'deferred' | 'critical' | 'catalog' | 'ready';

/** State that the player's modules share and react to, but that no view shows. */
export interface PlayerStatus {
  /** The app's first screens still have priority: see `useHeldBack`. */
  heldBack: boolean;
  stage: PlayerLoadStage;
  /** The player was closed: no queue is shown until the user plays something. */
  closed: boolean;
  /** The user has used the player since signing in. */
  interacted: boolean;
  trialListLoaded: boolean;
  hotQueueLoaded: boolean;
  initialSelectionDone: boolean;
  /** The hot queue is selected, but nothing was started yet. */
  hotPreselected: boolean;
  likedPlaylistId: string | null;
  /** Incremented by every change that must be synced to the server's copy of the queues. */
  revision: number;
}

export interface SessionOptions {
  stores: { state: StoreApi<PlayerState>; clock: StoreApi<PlayerClock> };
  userId: string | null;
  heldBack: boolean;
}

type Cleanup = () => void;

export type PlayerSession = ReturnType<typeof createSession>;

/**
 * One account's session with the player. Ending it runs every cleanup and ignores all later writes, so that a
 * late reply can never reach the next account.
 */
export function createSession({ stores, userId, heldBack }: SessionOptions) {
  const lifetime = new AbortController();
  const { signal } = lifetime;
  const status = createStore<PlayerStatus>(() => ({
    heldBack,
    stage: 'deferred',
    closed: false,
    interacted: false,
    trialListLoaded: false,
    hotQueueLoaded: false,
    initialSelectionDone: false,
    hotPreselected: false,
    likedPlaylistId: null,
    revision: 0,
  }));

  const onEnd = (cleanup: Cleanup): void => signal.addEventListener('abort', cleanup);

  /** Skips patches that change nothing: the engines report the same state again and again. */
  const writerOf =
    <State extends object>(store: StoreApi<State>) =>
    (patch: Partial<State>): void => {
      const current = store.getState();
      const keys = Object.keys(patch) as (keyof State)[];
      if (!signal.aborted && keys.some((key) => patch[key] !== current[key])) store.setState(patch);
    };

  /**
   * Runs `effect` soon, and again whenever one of its dependencies has changed, after calling the cleanup
   * function that it returned. Changes are checked in a microtask, so an effect never sees a
   * half-finished command.
   */
  function watch(dependencies: () => unknown[], effect: () => Cleanup | unknown): void {
    let seen: unknown[] | undefined;
    let cleanup: unknown;
    const cleanUp = () => typeof cleanup === 'function' && cleanup();
    const check = () => {
      const current = dependencies();
      if (signal.aborted || seen?.every((value, index) => value === current[index])) return;
      seen = current;
      cleanUp();
      cleanup = effect();
    };
    const schedule = () => queueMicrotask(check);
    onEnd(stores.state.subscribe(schedule));
    onEnd(status.subscribe(schedule));
    onEnd(cleanUp);
    schedule();
  }

  return {
    userId,
    signal,
    state: stores.state.getState,
    setState: writerOf(stores.state),
    clock: stores.clock.getState,
    setClock: writerOf(stores.clock),
    status: status.getState,
    setStatus: writerOf(status),
    watch,
    onEnd,
    end: (): void => lifetime.abort(),
  };
}
