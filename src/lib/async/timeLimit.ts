import { onWake, type WakeEvent } from '../dom/wakeEvents';

export const wait = (ms: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms));

/** The promise's result, or `onTimeout()`'s (which may throw) when it takes longer than `limitMs`. */
export async function within<Value, Late>(
  limitMs: number,
  work: Promise<Value>,
  onTimeout: () => Late,
): Promise<Value | Late> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<Late>((resolve, reject) => {
    timer = setTimeout(() => {
      try {
        resolve(onTimeout());
      } catch (error) {
        reject(error);
      }
    }, limitMs);
  });
  try {
    return await Promise.race([work, limit]);
  } finally {
    clearTimeout(timer);
  }
}

/** The work's result, or the signal's reason as soon as it is aborted. */
export function untilAborted<Value>(signal: AbortSignal, work: Promise<Value>): Promise<Value> {
  return new Promise((resolve, reject) => {
    const abort = () => reject(signal.reason);
    if (signal.aborted) abort();
    signal.addEventListener('abort', abort);
    work.then(resolve, reject).finally(() => signal.removeEventListener('abort', abort));
  });
}

/** Rejects with the signal's reason when it is aborted, else resolves after the pause or at an earlier event. */
export function pause(
  ms: number,
  signal?: AbortSignal | null,
  wakeOn: readonly WakeEvent[] = [],
): Promise<void> {
  return new Promise((resolve, reject) => {
    const end = () => {
      clearTimeout(timer);
      stopWaking();
      signal?.removeEventListener('abort', end);
      if (signal?.aborted) reject(signal.reason);
      else resolve();
    };
    const timer = setTimeout(end, ms);
    const stopWaking = onWake(wakeOn, end);
    if (signal?.aborted) end();
    else signal?.addEventListener('abort', end);
  });
}

export const isTimeout = (error: unknown): boolean =>
  error instanceof DOMException && error.name === 'TimeoutError';

/**
 * Aborts `work` after `limitMs`, if there is a limit, and throws a "TimeoutError". The caller's `signal` stays
 * connected after `work` has settled, so that it can still end a response that is being streamed.
 */
export function withTimeout<Value>(
  limitMs: number | undefined,
  signal: AbortSignal | null | undefined,
  work: (signal: AbortSignal) => Promise<Value>,
): Promise<Value> {
  const controller = new AbortController();
  if (signal?.aborted) controller.abort(signal.reason);
  signal?.addEventListener('abort', () => controller.abort(signal.reason), { once: true });
  const running = work(controller.signal);
  if (limitMs === undefined) return running;
  return within(limitMs, running, () => {
    const error = new DOMException('The request timed out.', 'TimeoutError');
    controller.abort(error);
    throw error;
  });
}
