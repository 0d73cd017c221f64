import { startPoller } from '@/lib/async/poller';
import { withTimeout } from '@/lib/async/timeLimit';
import { PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { isRefusal } from './failures';

const ASK_LIMIT_MS = 30_000;
const LONGEST_PAUSE_MS = 15_000;

export interface FollowOptions<Status> {
  /** Requests the job's status once. */
  ask(signal: AbortSignal): Promise<Status>;
  hasEnded(status: Status): boolean;
  onUpdate?(status: Status): void;
  intervalMs: number;
  /** Ends the wait with the signal's reason. The job continues, and can be followed again. */
  signal?: AbortSignal;
  /** Ends the wait with a "TimeoutError". */
  limitMs?: number;
}

/**
 * Polls a job until it has ended, and returns its last status. Only a refusal ends the polling earlier. A
 * lost answer or a token that couldn't be renewed says nothing about the job, so the service is asked again,
 * after growing pauses.
 */
export function followJob<Status>(options: FollowOptions<Status>): Promise<Status> {
  const { ask, hasEnded, onUpdate, intervalMs, signal, limitMs } = options;

  const follow = (ending: AbortSignal) =>
    new Promise<Status>((resolve, reject) => {
      if (ending.aborted) return reject(ending.reason);
      let lostInARow = 0;
      const poller = startPoller(
        async (run) => {
          const status = await withTimeout(ASK_LIMIT_MS, run.signal, ask);
          if (run.signal.aborted) return;
          lostInARow = 0;
          onUpdate?.(status);
          if (!hasEnded(status)) return;
          run.stop();
          resolve(status);
        },
        {
          firstDelayMs: 0,
          intervalMs: () => Math.max(intervalMs, Math.min(intervalMs * 2 ** lostInARow, LONGEST_PAUSE_MS)),
          wakeOn: ['online', ...PAGE_RETURN],
          onError(error, run) {
            lostInARow += 1;
            if (!isRefusal(error)) return;
            run.stop();
            reject(error);
          },
        },
      );
      ending.addEventListener('abort', () => {
        poller.stop();
        reject(ending.reason);
      });
    });

  return withTimeout(limitMs, signal, follow);
}
