import { useEffect, useState } from 'react';
import { releaseUrl } from '../media/objectUrls';
import { useLatest } from './useLatest';

/** The URL that `resolve` finds for `key`; null until then and after a failure. Releases an object URL after use. */
export function useResolvedUrl(key: string, resolve: () => Promise<string | null>): string | null {
  const [found, setFound] = useState<{ key: string; url: string | null } | null>(null);
  const latestResolve = useLatest(resolve);

  useEffect(() => {
    let isWanted = true;
    const lookUp = latestResolve.current().catch(() => null);
    void lookUp.then((url) => isWanted && setFound({ key, url }));
    return () => {
      isWanted = false;
      void lookUp.then(releaseUrl);
    };
  }, [key, latestResolve]);

  return found?.key === key ? found.url : null;
}
