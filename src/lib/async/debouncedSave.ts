export interface DebouncedSave<Value> {
  /** Replaces the waiting value and restarts the delay. */
  schedule(value: Value): void;
  /** Saves the waiting value now. Settles, never rejecting, when all saves so far have ended. */
  flush(): Promise<void>;
  /** Drops the waiting value; a save under way goes on. */
  cancel(): void;
}

/** Saves the last value of a burst. Saves never overlap, so an older one can't overwrite a newer one. */
export function debouncedSave<Value>(
  save: (value: Value) => unknown,
  delayMs: number,
  onError: (error: unknown) => void = console.error,
): DebouncedSave<Value> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let waiting: { value: Value } | null = null;
  let running: Promise<void> | null = null;

  function cancel(): void {
    clearTimeout(timer);
    waiting = null;
  }

  function flush(): Promise<void> {
    if (running) return running.then(flush);
    if (!waiting) return Promise.resolve();
    const { value } = waiting;
    cancel();
    try {
      const result = save(value);
      // A synchronous save must not hold up the next one: at "pagehide" there is no later.
      if (!(result instanceof Promise)) return Promise.resolve();
      running = result
        .then(() => {}, onError)
        .finally(() => {
          running = null;
        });
      return running;
    } catch (error) {
      onError(error);
      return Promise.resolve();
    }
  }

  return {
    schedule(value) {
      cancel();
      waiting = { value };
      timer = setTimeout(flush, delayMs);
    },
    flush,
    cancel,
  };
}
