/** The calls of the start wait for a slow line, but not for ever: others have something to fall back on. */
export const START_CALL_LIMIT_MS = 20_000;
