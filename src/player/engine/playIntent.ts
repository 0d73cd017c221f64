import { isCurrentPlayRequest } from '../model/playbackRules';

const MAX_RECOVERIES = 3;
/** Engines may report that a song plays, just before it fails. */
const REALLY_PLAYS_AFTER_S = 1;

export type PlayIntent = ReturnType<typeof createPlayIntent>;

/** What the user last requested. Every asynchronous follow-up checks it before it changes the playback. */
export function createPlayIntent() {
  let sequence = 0;
  let wanted = false;
  let recoveries = 0;
  let recovering = false;
  /** Where the song has started or failed. */
  let startedAt = 0;

  /** Returns a function that tells whether no start or stop has happened since this call. */
  function guard(): () => boolean {
    const mine = sequence;
    return () => isCurrentPlayRequest(mine, sequence, wanted);
  }

  return {
    guard,
    isWanted: () => wanted,

    /** The user wants the loaded track to continue. This also resets the count of recoveries. */
    want(): void {
      wanted = true;
      recoveries = 0;
      recovering = false;
      startedAt = 0;
    },

    /** Returns whether the song really plays. Then its earlier failures no longer count. */
    playedTo(position: number): boolean {
      const reallyPlays = position > startedAt + REALLY_PLAYS_AFTER_S;
      if (reallyPlays) recoveries = 0;
      return reallyPlays;
    },

    /** Begins a new start, which invalidates the follow-ups of all earlier ones. */
    begin(): () => boolean {
      sequence += 1;
      wanted = true;
      recovering = false;
      return guard();
    },

    cancel(): void {
      sequence += 1;
      wanted = false;
    },

    /** An engine often reports one failure several times; only the first report starts a recovery. */
    claimRecovery(position: number): 'granted' | 'running' | 'exhausted' {
      if (recovering) return 'running';
      if (recoveries >= MAX_RECOVERIES) return 'exhausted';
      recoveries += 1;
      recovering = true;
      startedAt = position;
      return 'granted';
    },

    endRecovery(): void {
      recovering = false;
    },
  };
}
