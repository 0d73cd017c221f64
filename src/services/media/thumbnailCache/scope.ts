import { getAccessTokenSnapshot, getAuthUid, readAuthSnapshot } from '@/platform/storedSession';

/**
 * The account whose images an operation handles. Take the scope before an `await` and check afterwards
 * whether it is still current, so that no image of a signed-out account is stored or shown under the next
 * one.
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

/** Invalidates all earlier scopes. */
export function startNextEpoch(): void {
  epoch += 1;
}

/** Nothing is stored for the account until it signs in again. */
export function endAccountScope(authUid: string): void {
  const leaving = readAuthSnapshot();
  if (leaving?.authUid === authUid) endingToken = leaving.accessToken;
}
