import { useEffect } from 'react';
import { onWake } from '@/lib/dom/wakeEvents';
import { useLatest } from '@/lib/react/useLatest';

const STALE_AFTER_MS = 30_000;

/** Calls `reload` when the page becomes visible a good while after it was mounted or last became visible. */
export function useReloadOnReturn(reload: () => void): void {
  const latest = useLatest(reload);
  useEffect(() => {
    let lastVisibleAt = Date.now();
    return onWake(['visible'], () => {
      if (Date.now() - lastVisibleAt > STALE_AFTER_MS) latest.current();
      lastVisibleAt = Date.now();
    });
  }, [latest]);
}
