import { useEffect } from 'react';
import { useLatest } from './useLatest';

/** Calls `onElapsed` once `isRunning` has been true for that long, unless the component unmounts before. */
export function useTimeout(isRunning: boolean, delayMs: number, onElapsed: () => void): void {
  const latest = useLatest(onElapsed);
  useEffect(() => {
    if (!isRunning) return;
    const timer = setTimeout(() => latest.current(), delayMs);
    return () => clearTimeout(timer);
  }, [isRunning, delayMs, latest]);
}
