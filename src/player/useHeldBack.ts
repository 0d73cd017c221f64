import { useEffect, useState } from 'react';
import { useLocation } from 'react-router';
import { useAppBootstrap } from '@/state/bootstrap';

const START_PATHS = ['/', '/splash'];
const DISCOVER_PATHS = ['/discover', '/discover-v2'];
const DISCOVER_GRACE_MS = 3500;

/** True while the app's first screens need the network and the main thread for themselves. */
export function useHeldBack(): boolean {
  const { pathname } = useLocation();
  const { discoverReady } = useAppBootstrap();
  const [graceOver, setGraceOver] = useState(false);

  useEffect(() => {
    if (!DISCOVER_PATHS.includes(pathname)) return;
    const timer = setTimeout(() => setGraceOver(true), DISCOVER_GRACE_MS);
    return () => {
      clearTimeout(timer);
      setGraceOver(false);
    };
  }, [pathname]);

  if (START_PATHS.includes(pathname)) return true;
  return DISCOVER_PATHS.includes(pathname) && !discoverReady && !graceOver;
}
