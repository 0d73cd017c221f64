import { useEffect, useState } from 'react';
import { succeeds } from '@/lib/async/succeeds';
import { ModuleFetchError } from '@/lib/react/lazyComponent';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { i18next } from '@/texts/setup';
import { showPassingTip } from '../overlays/SimpleTip/showPassingTip';
import type { Crash } from './ErrorBoundary';

// Some browsers remember a failed module until the page is reloaded, and after an update of the app the old
// module is gone for good. Only a reload helps then, but without a connection it would lose the whole app.
const appIsServed = (): Promise<boolean> =>
  fetch('/', { method: 'HEAD', cache: 'no-store' }).then(
    (reply) => reply.ok,
    () => false,
  );

/** Renders the crashed content again, unless its module still can't be fetched. False without a connection. */
async function recover({ error, reset }: Crash): Promise<boolean> {
  if (!(error instanceof ModuleFetchError) || (await succeeds(error.fetchAgain()))) reset();
  else if (await appIsServed()) window.location.reload();
  else return false;
  return true;
}

/** For the user's tap, so it tells when there is no connection. */
export async function retryAfterCrash(crash: Crash): Promise<void> {
  if (!(await recover(crash))) showPassingTip(i18next.t('error.line_lost', { ns: 'common' }));
}

/**
 * Whether a page is missing only because there is no connection. It is fetched when that is back. If a page
 * couldn't be fetched a second time although there is a connection, the app is reloaded.
 */
export function useMissingConnection(crash: Crash): boolean {
  const { error } = crash;
  const [isOffline, setOffline] = useState(error instanceof ModuleFetchError && !navigator.onLine);
  useEffect(() => {
    if (!(error instanceof ModuleFetchError)) return setOffline(false);
    let isShown = true;
    void appIsServed().then((isServed) => {
      if (!isShown) return;
      setOffline(!isServed);
      if (isServed && error.isRepeated) window.location.reload();
    });
    return () => {
      isShown = false;
    };
  }, [error]);
  useRetryOnWake(isOffline, () => recover(crash));
  return isOffline;
}
