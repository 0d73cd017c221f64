/*
 * Defers player work to idle time and retries failed loads with growing pauses, linking both to
 * the session's end where a session is given.
 */
import { whenIdle } from '@/lib/async/idle';
import { retry } from '@/lib/async/retry';
import type { PlayerSession } from '../core/session';

/**
 * Seven pauses, 74.6 seconds in all, not counting the loads themselves.
 */
const PLAYER_RETRY_DELAYS_MS = [600, 1500, 3500, 7000, 12_000, 20_000, 30_000] as const;

/** Returns a cleanup function. */
export const deferToIdle = (task: () => void): (() => void) =>
  whenIdle(task, { timeoutMs: 2500, fallbackMs: 48 });

/** Never resolves once the session has ended. */
export const nextIdle = (session: PlayerSession): Promise<void> =>
  new Promise((resolve) => {
    if (!session.signal.aborted) session.onEnd(deferToIdle(resolve));
  });

export const withRetries = <Result>(
  { signal }: PlayerSession,
  load: () => Promise<Result>,
  onFirstFailure?: (error: unknown) => void,
): Promise<Result> => retry(load, { delaysMs: PLAYER_RETRY_DELAYS_MS, signal, onFirstFailure });
