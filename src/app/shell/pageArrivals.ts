import { useSyncExternalStore } from 'react';

let arrivals = 0;
const listeners = new Set<() => void>();

export function announceArrival(): void {
  arrivals += 1;
  for (const listener of listeners) listener();
}

function onArrival(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/**
 * Renders the caller anew when a page's module has arrived. By itself React keeps a loader on the screen for 300 ms,
 * however soon the page is there.
 */
export const usePageArrivals = (): number => useSyncExternalStore(onArrival, () => arrivals);
