import { useEffect } from 'react';
import { succeeds } from '@/lib/async/succeeds';
import { ModuleFetchError } from '@/lib/react/lazyComponent';
import type { Crash } from './ErrorBoundary';

// Some browsers remember a failed module until the page is reloaded, and after an update of the app the old
// module is gone for good. Only a reload helps then, but without a connection it would lose the whole app.
const appIsServed = (): Promise<boolean> =>
  fetch('/', { method: 'HEAD', cache: 'no-store' }).then(
    (reply) => reply.ok,
    () => false,
  );

/** Renders the crashed content again, unless its module still can't be fetched. */
export async function retryAfterCrash({ error, reset }: Crash): Promise<void> {
  if (!(error instanceof ModuleFetchError) || (await succeeds(error.fetchAgain()))) reset();
  else if (await appIsServed()) window.location.reload();
}

/** Reloads the app if a page's module couldn't be fetched a second time although there is a connection. */
export function useReloadOnRepeatedFailure({ error }: Crash): void {
  useEffect(() => {
    if (!(error instanceof ModuleFetchError && error.isRepeated)) return;
    let isShown = true;
    void appIsServed().then((isServed) => {
      if (isServed && isShown) window.location.reload();
    });
    return () => {
      isShown = false;
    };
  }, [error]);
}
