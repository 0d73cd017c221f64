export interface RetryOptions {
  /** The pause after the first, second, … failure. The failure after the last pause is final. */
  delaysMs: readonly number[];
  /** Cancels a pending attempt. */
  signal: AbortSignal;
  onFirstFailure?: (error: unknown) => void;
}

/** Resolves to false when cancelled first. */
function pause(ms: number, signal: AbortSignal): Promise<boolean> {
  return new Promise((resolve) => {
    const finish = () => {
      clearTimeout(timer);
      signal.removeEventListener('abort', finish);
      resolve(!signal.aborted);
    };
    const timer = setTimeout(finish, ms);
    signal.addEventListener('abort', finish);
  });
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
      if (!(await pause(delayMs, signal))) throw error;
    }
  }
}
