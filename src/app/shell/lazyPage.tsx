import { type ComponentType, lazy, useCallback, useEffect } from 'react';
import type { Crash } from '@/components/layout/ErrorBoundary';
import { succeeds } from '@/lib/async/succeeds';
import { announceArrival } from './pageArrivals';

type PageModule<Props> = () => Promise<{ default: ComponentType<Props> }>;

/** A page's module, or something that it needs, could not be fetched. */
class PageFetchError extends Error {
  constructor(
    cause: unknown,
    /** Fetches it again. */
    readonly fetchAgain: () => Promise<unknown>,
    /** Lets the next visit to the page fetch it anew. */
    readonly forget: () => void,
  ) {
    super('page_fetch_failed', { cause });
  }
}

/** A page whose module is fetched when it is first shown. */
export function lazyPage<Props extends object = object>(load: PageModule<Props>): ComponentType<Props> {
  const fetchPage = () =>
    lazy(async () => {
      try {
        const module = await load();
        // React has to hear of the module first.
        setTimeout(announceArrival);
        return module;
      } catch (cause) {
        throw new PageFetchError(cause, load, () => {
          Page = fetchPage();
        });
      }
    });
  let Page: ComponentType<Props> = fetchPage();
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each page, while the modules load.
  return function LazyPage(props: Props) {
    return <Page {...props} />;
  };
}

const pageIsServed = (): Promise<boolean> =>
  fetch('/', { method: 'HEAD', cache: 'no-store' }).then(
    (reply) => reply.ok,
    () => false,
  );

/** Shows a crashed page again; a module that could not be fetched is fetched anew. */
export function usePageRetry({ error, reset }: Crash): () => void {
  useEffect(() => {
    if (error instanceof PageFetchError) error.forget();
  }, [error]);

  return useCallback(async () => {
    if (error instanceof PageFetchError) {
      const isThere = await succeeds(error.fetchAgain());
      // Some browsers remember a failed module until the page is loaded anew, and after an update of the app
      // the old module is gone for good. Without a connection a reload would lose the app as well.
      if (!isThere && (await pageIsServed())) {
        window.location.reload();
        return;
      }
    }
    reset();
  }, [error, reset]);
}
