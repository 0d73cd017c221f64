import { pause } from './timeLimit';

export interface RetryOptions {
  /** The pause after the first, second, … failure. The failure after the last pause is final. */
  delaysMs: readonly number[];
  /** Cancels a pending attempt. */
  signal: AbortSignal;
  onFirstFailure?: (error: unknown) => void;
}

/** Repeats `attempt` until it succeeds. Rejects with the last error after the final failure or a cancellation. */
export async function retry<Result>(
  attempt: () => Promise<Result>,
  { delaysMs, signal, onFirstFailure }: RetryOptions,
): Promise<Result> {
  for (let failures = 0; ; failures += 1) {
    try {
      return await attempt();
    } catch (error) {
      const delayMs = delaysMs[failures];
      if (signal.aborted || delayMs === undefined) throw error;
      if (failures === 0) onFirstFailure?.(error);
      await pause(delayMs, signal).catch(() => {
        throw error;
      });
    }
  }
}
