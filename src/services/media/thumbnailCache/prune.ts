import { deleteThumbnailRecords, listThumbnailRecords, type ThumbnailRecord } from './database';
import { MAX_AGE_MS, MEGABYTE } from './limits';
import { isThumbnailScopeCurrent, type ThumbnailScope } from './scope';

const MAX_RECORDS = 160;
const MAX_BYTES = 96 * MEGABYTE;
/** Images are stored in bursts; pruning once after the last one is enough. */
const PRUNE_DELAY_MS = 1000;

type Measured = Pick<ThumbnailRecord, 'id' | 'createdAt' | 'lastAccessedAt'> & { blob: { size: number } };

/**
 * The records to delete. The most recently used ones stay as long as they fit. A large one that doesn't fit
 * may be deleted while smaller, older ones stay.
 */
export function thumbnailsToPrune(records: Measured[], now: number): string[] {
  const lastUse = (record: Measured) => record.lastAccessedAt || record.createdAt;
  const newestFirst = [...records].sort((a, b) => lastUse(b) - lastUse(a));
  let kept = 0;
  let keptBytes = 0;
  return newestFirst
    .filter(({ createdAt, blob }) => {
      const stays = now - createdAt <= MAX_AGE_MS && kept < MAX_RECORDS && keptBytes + blob.size <= MAX_BYTES;
      if (stays) {
        kept += 1;
        keptBytes += blob.size;
      }
      return !stays;
    })
    .map((record) => record.id);
}

const timers = new Map<string, ReturnType<typeof setTimeout>>();

export function schedulePruneThumbnails(scope: ThumbnailScope): void {
  clearTimeout(timers.get(scope.dbName));
  const timer = setTimeout(() => {
    timers.delete(scope.dbName);
    void pruneThumbnailDatabase(scope);
  }, PRUNE_DELAY_MS);
  timers.set(scope.dbName, timer);
}

async function pruneThumbnailDatabase(scope: ThumbnailScope): Promise<void> {
  if (!isThumbnailScopeCurrent(scope)) return;
  const records = await listThumbnailRecords(scope.dbName);
  if (!isThumbnailScopeCurrent(scope)) return;
  const outdated = thumbnailsToPrune(records, Date.now());
  if (outdated.length > 0) await deleteThumbnailRecords(scope.dbName, outdated);
}

export function cancelPrunes(): void {
  for (const timer of timers.values()) clearTimeout(timer);
  timers.clear();
}
