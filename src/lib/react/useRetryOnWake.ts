import { useEffect } from 'react';
import { onWake } from '../dom/wakeEvents';
import { useLatest } from './useLatest';

/** Repeats what has failed when the device is online again or the user returns to the app. */
export function useRetryOnWake(hasFailed: boolean, retry: () => unknown): void {
  const latestRetry = useLatest(retry);
  useEffect(() => {
    if (hasFailed) return onWake(['online', 'visible'], () => void latestRetry.current());
  }, [hasFailed, latestRetry]);
}
