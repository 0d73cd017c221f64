import { startPoller } from '@/lib/async/poller';
import { withTimeout } from '@/lib/async/timeLimit';
import { PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { isRefusal, isUndecided } from './failures';
import { setLineWait } from './lineWaits';
import { errorStatus } from './replies';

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
  /**
   * After this time, the next answer is the last: if the job is still running, the wait ends with a
   * "TimeoutError". A phone may sleep through the limit while the job ends, so time alone never ends the wait.
   */
  limitMs?: number;
}

/**
 * Polls a job until it has ended, and returns its last status. Only a refusal or the time limit ends the polling
 * earlier. A lost answer or a token that couldn't be renewed says nothing about the job, so the service is asked
 * again, after growing pauses.
 */
export function followJob<Status>(options: FollowOptions<Status>): Promise<Status> {
  const { ask, hasEnded, onUpdate, intervalMs, signal, limitMs } = options;
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return reject(signal.reason);
    let lostInARow = 0;
    let isOverdue = false;
    const limit =
      limitMs !== undefined &&
      setTimeout(() => {
        isOverdue = true;
      }, limitMs);

    const poller = startPoller(
      async (run) => {
        const isLastAnswer = isOverdue;
        const status = await withTimeout(ASK_LIMIT_MS, run.signal, ask);
        if (run.signal.aborted) return;
        lostInARow = 0;
        setLineWait(options, null);
        onUpdate?.(status);
        if (hasEnded(status)) end(() => resolve(status));
        else if (isLastAnswer) {
          end(() => reject(new DOMException('The job is still running.', 'TimeoutError')));
        }
      },
      {
        firstDelayMs: 0,
        intervalMs: () => Math.max(intervalMs, Math.min(intervalMs * 2 ** lostInARow, LONGEST_PAUSE_MS)),
        wakeOn: ['online', ...PAGE_RETURN],
        onError(error) {
          lostInARow += 1;
          const isLineLost = lostInARow > 1 && isUndecided(error) && errorStatus(error) === null;
          setLineWait(options, isLineLost ? 'unanswered' : null);
          if (isRefusal(error)) end(() => reject(error));
        },
      },
    );

    const stop = () => end(() => reject(signal?.reason));
    signal?.addEventListener('abort', stop);

    function end(settle: () => void): void {
      poller.stop();
      setLineWait(options, null);
      if (limit) clearTimeout(limit);
      signal?.removeEventListener('abort', stop);
      settle();
    }
  });
}
