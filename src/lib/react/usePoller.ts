import { useCallback, useEffect, useRef } from 'react';
import { type Poller, type PollOptions, type PollTask, startPoller } from '../async/poller';
import { useLatest } from './useLatest';

/**
 * Polls while the component is mounted and `scope` (a user, project or task id) is set; a new scope aborts the
 * running poll and starts again. Returns the poller's `runIn`.
 */
export function usePoller(
  scope: string | null | undefined | false,
  task: PollTask,
  options: PollOptions,
): Poller['runIn'] {
  const latest = useLatest({ task, options });
  const poller = useRef<Poller | null>(null);

  useEffect(() => {
    if (!scope) return;
    const started = startPoller((run) => latest.current.task(run), {
      ...latest.current.options,
      intervalMs() {
        const { intervalMs } = latest.current.options;
        return typeof intervalMs === 'function' ? intervalMs() : intervalMs;
      },
      onError: (error, run) => latest.current.options.onError?.(error, run),
    });
    poller.current = started;
    return started.stop;
  }, [scope, latest]);

  return useCallback((delayMs) => poller.current?.runIn(delayMs), []);
}
