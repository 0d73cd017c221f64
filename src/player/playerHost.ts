import { createStore } from 'zustand/vanilla';
import { inertPlayerCommands } from '@/state/playerControls';
import type { Player } from './core/createPlayer';
import { INITIAL_CLOCK, INITIAL_PLAYER_STATE, type PlayerCommands } from './model/playerState';

const failToStart = () => Promise.reject(new Error('播放失败'));

/** Used when the player's code can't be fetched; the next command tries again. */
const unavailable: PlayerCommands = { ...inertPlayerCommands, play: failToStart, playPlaylist: failToStart };

/**
 * The part of the player that ships with the start-up bundle: its stores, and commands that forward to the
 * current account's player. The player itself is loaded at sign-in, before the first tap: autoplay rules
 * demand that a tap reaches the audio element synchronously.
 */
export function createPlayerHost() {
  const stores = {
    state: createStore(() => INITIAL_PLAYER_STATE),
    clock: createStore(() => INITIAL_CLOCK),
  };
  let userId: string | null = null;
  let heldBack = true;
  let player: Player | null = null;

  async function loadCommands(): Promise<PlayerCommands> {
    const requestedFor = userId;
    try {
      const { createPlayer } = await import('./core/createPlayer');
      if (requestedFor && requestedFor !== userId) return inertPlayerCommands;
      player ??= createPlayer({ stores, userId, heldBack });
      return player.commands;
    } catch (error) {
      console.error('[MusicPlayer] failed to load:', error);
      return unavailable;
    }
  }

  const forward =
    (name: keyof PlayerCommands) =>
    (...args: unknown[]) => {
      const run = (commands: PlayerCommands) => Reflect.apply(commands[name], undefined, args);
      return player ? run(player.commands) : loadCommands().then(run);
    };
  const names = Object.keys(inertPlayerCommands) as (keyof PlayerCommands)[];

  return {
    ...stores,
    commands: Object.fromEntries(names.map((name) => [name, forward(name)])) as unknown as PlayerCommands,

    /** Returns a cleanup function that stops the playback and clears this account's data. */
    openFor(id: string | null): () => void {
      userId = id;
      if (id) void loadCommands();
      return () => {
        player?.dispose();
        player = null;
        userId = null;
      };
    },

    setHeldBack(value: boolean): void {
      heldBack = value;
      player?.setHeldBack(value);
    },
  };
}
