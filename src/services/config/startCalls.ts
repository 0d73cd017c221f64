/** How long a call at the start may take. After that its fallback is used. */
export const START_CALL_LIMIT_MS = 20_000;
