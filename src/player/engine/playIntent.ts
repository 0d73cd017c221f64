import { isCurrentPlayRequest } from '../model/playbackRules';

const MAX_RECOVERIES = 3;

export type PlayIntent = ReturnType<typeof createPlayIntent>;

/** What the user last requested. Every asynchronous follow-up checks it before it changes the playback. */
export function createPlayIntent() {
  let sequence = 0;
  let wanted = false;
  let recoveries = 0;
  let recovering = false;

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
    claimRecovery(): 'granted' | 'running' | 'exhausted' {
      if (recovering) return 'running';
      if (recoveries >= MAX_RECOVERIES) return 'exhausted';
      recoveries += 1;
      recovering = true;
      return 'granted';
    },

    endRecovery(): void {
      recovering = false;
    },
  };
}
