import { deleteThumbnailDatabase } from './database';
import { forgetRunningLoads } from './load';
import { dropAllLoadedMarks } from './loadedMarks';
import { dropAllThumbnailUrls } from './objectUrls';
import { dropPrefetches } from './prefetch';
import { cancelPrunes } from './prune';
import { endAccountScope, startNextEpoch } from './scope';

/** Forgets everything in memory; whatever is still on its way is dropped when it arrives. */
export function resetThumbnailCache(): void {
  startNextEpoch();
  cancelPrunes();
  dropPrefetches();
  dropAllThumbnailUrls();
  dropAllLoadedMarks();
  forgetRunningLoads();
}

/** Called while the leaving account is still the stored one. */
export async function clearThumbnailCacheForAccount(authUid: string | null | undefined): Promise<void> {
  if (authUid) endAccountScope(authUid);
  resetThumbnailCache();
  await deleteThumbnailDatabase(authUid);
}
