import { deleteThumbnailDatabase } from './database';
import { forgetRunningLoads } from './load';
import { dropAllLoadedMarks } from './loadedMarks';
import { dropAllThumbnailUrls } from './objectUrls';
import { dropPrefetches } from './prefetch';
import { cancelPrunes } from './prune';
import { endAccountScope, startNextEpoch } from './scope';

/** Clears the memory cache. The results of running loads are dropped when they arrive. */
export function resetThumbnailCache(): void {
  startNextEpoch();
  cancelPrunes();
  dropPrefetches();
  dropAllThumbnailUrls();
  dropAllLoadedMarks();
  forgetRunningLoads();
}

/** Must be called before the account's session is removed. */
export async function clearThumbnailCacheForAccount(authUid: string | null | undefined): Promise<void> {
  if (authUid) endAccountScope(authUid);
  resetThumbnailCache();
  await deleteThumbnailDatabase(authUid);
}
