import { useSyncExternalStore } from 'react';
import { listenerList } from '@/lib/async/listeners';

let arrivals = 0;
const { subscribe, notify } = listenerList();

export function announceArrival(): void {
  arrivals += 1;
  notify();
}

/**
 * Renders the caller again when a page's module has arrived. By itself, React keeps a loader on the screen
 * for at least 300 ms.
 */
export const usePageArrivals = (): number => useSyncExternalStore(subscribe, () => arrivals);
