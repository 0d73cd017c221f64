const CALL_LIMIT_MS = 60_000;
const UPLOAD_LIMIT_MS = 10 * CALL_LIMIT_MS;

/** How long to wait for the answer to a request of unknown kind. */
export const requestLimitMs = (body: unknown): number =>
  body instanceof FormData || body instanceof Blob || body instanceof ArrayBuffer
    ? UPLOAD_LIMIT_MS
    : CALL_LIMIT_MS;
