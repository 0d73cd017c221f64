import { getAccessTokenSnapshot, getAuthUid, readAuthSnapshot } from '@/platform/storedSession';

/**
 * Whose images a step works on. Every step takes the scope before it waits and asks afterwards whether it
 * still holds, so that nothing of a leaving account is stored or shown under the next one.
 */
export interface ThumbnailScope {
  dbName: string;
  epoch: number;
}

let epoch = 0;
/** The token of a session that is being ended. Its pages are still open, but must not fill the cache again. */
let endingToken: string | null = null;

export const accountDbName = (authUid: string | null): string =>
  `vesaro-music-cover-cache-${authUid ?? '_anon'}`;

export const thumbnailCacheDbName = (): string => accountDbName(getAuthUid());

export const thumbnailCacheScope = (): ThumbnailScope => ({ dbName: thumbnailCacheDbName(), epoch });

export function isThumbnailScopeCurrent(scope: ThumbnailScope): boolean {
  const isEnding = endingToken !== null && getAccessTokenSnapshot() === endingToken;
  return !isEnding && scope.epoch === epoch && scope.dbName === thumbnailCacheDbName();
}

/** Ends every scope that was taken before. */
export function startNextEpoch(): void {
  epoch += 1;
}

/** Until the account signs in anew nothing is kept for it. */
export function endAccountScope(authUid: string): void {
  const leaving = readAuthSnapshot();
  if (leaving?.authUid === authUid) endingToken = leaving.accessToken;
}
