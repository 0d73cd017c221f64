import { onWake, type WakeEvent } from '../dom/wakeEvents';

export interface PollRun {
  /** Aborted when the poller stops: pass it to requests, and check it after every `await`. */
  signal: AbortSignal;
  stop(): void;
}

export type PollTask = (run: PollRun) => unknown;

export interface PollOptions {
  /** The pause between the end of one run and the start of the next. */
  intervalMs: number | (() => number);
  /** Defaults to the interval; 0 runs at once. */
  firstDelayMs?: number;
  /** Skips runs while the page is hidden. */
  visibleOnly?: boolean;
  /** Events that start a run at once, unless one is running. */
  wakeOn?: readonly WakeEvent[];
  /** A failed run doesn't end the polling. Without this handler its error is ignored. */
  onError?: (error: unknown, run: PollRun) => void;
}

export interface Poller {
  stop(): void;
  /** Reschedules the next run. During a run, the delay counts from its end. */
  runIn(delayMs: number): void;
}

/** Runs `task` repeatedly, never twice at once. */
export function startPoller(task: PollTask, options: PollOptions): Poller {
  const { intervalMs, firstDelayMs, visibleOnly = false, wakeOn = [], onError } = options;
  const interval = typeof intervalMs === 'function' ? intervalMs : () => intervalMs;
  const controller = new AbortController();
  const { signal } = controller;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isRunning = false;
  let requestedDelayMs: number | null = null;

  function schedule(delayMs: number): void {
    clearTimeout(timer);
    if (!signal.aborted) timer = setTimeout(run, delayMs);
  }

  async function run(): Promise<void> {
    if (isRunning) return;
    clearTimeout(timer);
    isRunning = true;
    try {
      if (!(visibleOnly && document.hidden)) await task({ signal, stop });
    } catch (error) {
      if (!signal.aborted) onError?.(error, { signal, stop });
    } finally {
      isRunning = false;
      schedule(requestedDelayMs ?? interval());
      requestedDelayMs = null;
    }
  }

  const stopWaking = onWake(wakeOn, () => void run());

  function stop(): void {
    controller.abort();
    clearTimeout(timer);
    stopWaking();
  }

  if (firstDelayMs === 0) void run();
  else schedule(firstDelayMs ?? interval());

  return {
    stop,
    runIn(delayMs) {
      if (isRunning) requestedDelayMs = delayMs;
      else schedule(delayMs);
    },
  };
}
