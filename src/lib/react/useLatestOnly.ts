import { useLayoutEffect, useState } from 'react';
import { type LatestOnly, latestOnly } from '../async/latestOnly';

/** Request tokens that also expire when `scope` (a user or project id) changes or the component unmounts. */
export function useLatestOnly(scope?: string | null): LatestOnly {
  const [requests] = useState(latestOnly);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new scope is what triggers the cleanup.
  useLayoutEffect(() => requests.end, [requests, scope]);
  useLayoutEffect(() => requests.open(), [requests]);
  return requests;
}
