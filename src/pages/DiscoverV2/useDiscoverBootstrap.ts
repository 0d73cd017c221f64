import { useEffect } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import type { AppBootstrapSnapshot } from '@/services/config/appBootstrap';
import { useAppBootstrap } from '@/state/bootstrap';

/** Loads the account's modules, and reports when they are painted: the player starts to load only then. */
export function useDiscoverBootstrap(): AppBootstrapSnapshot | null {
  const { snapshot, ensureBootstrap, markDiscoverReady } = useAppBootstrap();
  const markReady = useLatest(markDiscoverReady);
  const scopeKey = snapshot?.scopeKey;

  useEffect(() => {
    void ensureBootstrap();
  }, [ensureBootstrap]);

  useEffect(() => {
    if (!scopeKey) return;
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => markReady.current());
    });
    return () => cancelAnimationFrame(frame);
  }, [scopeKey, markReady]);

  return snapshot;
}
