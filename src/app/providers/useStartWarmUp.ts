/*
 * Uses the idle time of a signed-in user's start screen to load the bootstrap data first and the
 * discover page's code later. Leaving the start paths or signing out cancels whatever hasn't
 * begun.
 */
import { useEffect } from 'react';
import { useLocation } from 'react-router';
import { whenIdle } from '@/lib/async/idle';
import { fetchDiscoverPage } from '../discoverPage';

const START_PATHS = ['/', '/splash', '/web'];
const PAGE_CODE_AFTER_MS = 1200;

/**
 * The fallback delay is capped at 600 ms: both 1200 and 1800 give 600.
 */
const runInIdleTime = (callback: () => void, timeoutMs = 1200): (() => void) =>
  whenIdle(callback, { timeoutMs, fallbackMs: Math.min(timeoutMs, 600) });

/** Preloads what the discover page needs while the splash is shown, so that the page opens at once. */
export function useStartWarmUp(isSignedIn: boolean, ensureBootstrap: () => Promise<unknown>): void {
  const { pathname } = useLocation();
  const isStarting = isSignedIn && START_PATHS.includes(pathname);
  useEffect(() => {
    if (!isStarting) return;
    // A placeholder, so that the cleanup can call it before the timer has fired.
    let cancelPage = () => {};
    const cancelData = runInIdleTime(() => void ensureBootstrap());
    const timer = setTimeout(() => {
      // A failed preload is ignored, as it is not needed yet.
      cancelPage = runInIdleTime(() => void fetchDiscoverPage().catch(() => {}), 1800);
    }, PAGE_CODE_AFTER_MS);
    return () => {
      cancelData();
      clearTimeout(timer);
      cancelPage();
    };
  }, [isStarting, ensureBootstrap]);
}
