const PLAY_COUNT_SHARE = 0.3;
const PLAY_COUNT_MIN_MS = 5000;

/** The position from which a song counts as played. */
export const playCountThresholdMs = (durationMs: number): number =>
  Math.max(PLAY_COUNT_MIN_MS, Math.round(PLAY_COUNT_SHARE * durationMs));

/**
 * Whether a follow-up of a start may still act: there was no other start or stop since, and
 * playback is still wanted.
 */
export const isCurrentPlayRequest = (sequence: number, latestSequence: number, wanted: boolean): boolean =>
  wanted && sequence === latestSequence;
