import { onPageLeave, onWake } from '../dom/wakeEvents';
import { listenerList } from './listeners';
import { holdReads } from './recordSaves';

const FIRST_RETRY_MS = 2000;
const LONGEST_RETRY_MS = 60_000;

export interface SaveState {
  /** "waiting" also after a failure that will be repeated. */
  status: 'saved' | 'waiting' | 'saving' | 'refused';
  /** Why the last attempt failed, until one succeeds. */
  error?: unknown;
}

export interface SaveOptions<Value> {
  /** Merges a newer value into the one that still waits. By default the newer value replaces it. */
  merge?: (waiting: Value, newer: Value) => Value;
  /** Returns true for errors after which the save is not repeated. By default every failed save is. */
  isFinal?: (error: unknown) => boolean;
  onError?: (error: unknown) => void;
  /** Reads of this record wait for its saves: see `afterSaves`. */
  record?: string;
  /** Ends the saver. Pass `userSignal()` where a repeated save must not reach the next account. */
  signal?: AbortSignal;
}

export interface DebouncedSave<Value> {
  /** Replaces the waiting value and restarts the delay. */
  schedule(value: Value): void;
  /** Saves the waiting value now. Settles, never rejecting, when the saves so far have ended or failed. */
  flush(): Promise<void>;
  /** Drops the waiting value. A running save continues, but isn't repeated. */
  cancel(): void;
  state(): SaveState;
  subscribe(listener: () => void): () => void;
}

/**
 * Saves the last value of a burst. Saves never overlap, so an older one can't overwrite a newer one. A failed save is
 * repeated, even when its page is gone: after growing pauses, when the device is online again, with the next change and
 * when the app is left. To save the newest content, let `save` read it instead of passing it.
 */
export function debouncedSave<Value = void>(
  save: (value: Value) => unknown,
  delayMs: number,
  options: SaveOptions<Value> = {},
): DebouncedSave<Value> {
  const { merge = (_waiting, newer) => newer, isFinal = () => false, onError = console.error } = options;
  const { subscribe, notify } = listenerList();
  let state: SaveState = { status: 'saved' };
  let timer: ReturnType<typeof setTimeout> | undefined;
  let waiting: { value: Value } | null = null;
  let sent: { value: Value } | null = null;
  let running: Promise<void> | null = null;
  let followUp: Promise<void> | null = null;
  let failures = 0;
  let release: (() => void) | null = null;

  function watchPage(): () => void {
    const now = () => void flush();
    const cleanups = [onPageLeave(now), onWake(['online'], now)];
    if (options.record) cleanups.push(holdReads(options.record, flush));
    options.signal?.addEventListener('abort', cancel);
    return () => {
      options.signal?.removeEventListener('abort', cancel);
      for (const cleanup of cleanups) cleanup();
    };
  }

  function update(error?: unknown): void {
    const isIdle = !waiting && !running;
    if (isIdle) {
      release?.();
      release = null;
    } else release ??= watchPage();
    const idle = error === undefined ? 'saved' : 'refused';
    const status = running ? 'saving' : waiting ? 'waiting' : idle;
    if (status === state.status && error === state.error) return;
    state = { status, error };
    notify();
  }

  function succeeded(): void {
    running = null;
    failures = 0;
    update();
  }

  function failed(error: unknown): void {
    running = null;
    if (sent && !isFinal(error)) {
      const pauseMs = Math.min(FIRST_RETRY_MS * 2 ** failures, LONGEST_RETRY_MS);
      failures += 1;
      // A newer value has started its own timer.
      if (!waiting) timer = setTimeout(flush, pauseMs);
      waiting = { value: waiting ? merge(sent.value, waiting.value) : sent.value };
    }
    update(error);
    // After a sign-out, the next user must not see the error.
    if (!options.signal?.aborted) onError(error);
  }

  function flush(): Promise<void> {
    if (running) {
      if (!waiting) return running;
      followUp ??= running.then(() => {
        followUp = null;
        return flush();
      });
      return followUp;
    }
    if (!waiting) return Promise.resolve();
    clearTimeout(timer);
    sent = waiting;
    waiting = null;
    try {
      const result = save(sent.value);
      // Awaiting a synchronous save would delay the next one, which at "pagehide" would never run.
      if (result instanceof Promise) {
        running = result.then(succeeded, failed);
        update(state.error);
        return running;
      }
      succeeded();
    } catch (error) {
      failed(error);
    }
    return Promise.resolve();
  }

  function cancel(): void {
    clearTimeout(timer);
    waiting = null;
    sent = null;
    update();
  }

  return {
    schedule(value) {
      if (options.signal?.aborted) return;
      clearTimeout(timer);
      waiting = { value: waiting ? merge(waiting.value, value) : value };
      timer = setTimeout(flush, delayMs);
      update(state.error);
    },
    flush,
    cancel,
    state: () => state,
    subscribe,
  };
}
