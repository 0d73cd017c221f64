const PLAY_COUNT_SHARE = 0.3;
const PLAY_COUNT_MIN_MS = 5000;

/** The position from which a song counts as played. */
export const playCountThresholdMs = (durationMs: number): number =>
  Math.max(PLAY_COUNT_MIN_MS, Math.round(PLAY_COUNT_SHARE * durationMs));

/** Where playback ends early to leave out the AI marker at the end of the file, in seconds. */
export function skipTailCutoff(duration: number, skipSeconds = 0): number | null {
  const applies = Number.isFinite(duration) && skipSeconds > 0 && duration > skipSeconds;
  return applies ? duration - skipSeconds : null;
}

/** Whether a follow-up of a start may still act: no start or stop came since, and playback is still wanted. */
export const isCurrentPlayRequest = (sequence: number, latestSequence: number, wanted: boolean): boolean =>
  wanted && sequence === latestSequence;
