import { sha256Text } from '@/lib/crypto/hash';
import { objectUrlInTurn } from '@/lib/media/objectUrls';
import { parseUrl } from '@/lib/parseUrl';
import { localDatabase } from '@/lib/storage/indexedDb';

/**
 * Generated images that the device keeps for a day, by the result's item id or else by its URL, so that
 * pages can show them without the network.
 */
export interface ResultImageRecord {
  id: string;
  blob: Blob;
  sourceUrl: string;
  createdAt: number;
}

const MAX_AGE_MS = 24 * 60 * 60 * 1000;
const STORE = 'result_images';
const database = localDatabase({
  name: 'vesaro-image-result-cache',
  version: 1,
  upgrade: (db) => db.createObjectStore(STORE, { keyPath: 'id' }),
});

async function cacheKey(itemId?: string | null, url?: string | null): Promise<string | null> {
  if (itemId) return itemId;
  return url ? `url:${(await sha256Text(url)).slice(0, 16)}` : null;
}

/** The same object, however it is signed and whichever mirror serves it. */
function isSameObject(a: string, b: string): boolean {
  const [first, second] = [parseUrl(a), parseUrl(b)];
  return first && second ? first.pathname === second.pathname : a === b;
}

/** A fresh object URL, which the caller revokes, or null. */
export async function getCachedResultImage(
  itemId?: string | null,
  url?: string | null,
  maxAgeMs = MAX_AGE_MS,
): Promise<string | null> {
  const id = await cacheKey(itemId, url);
  if (!id) return null;
  const record = await database
    .run<ResultImageRecord | undefined>(STORE, 'readonly', (store) => store.get(id))
    .catch(() => undefined);
  if (!record) return null;
  const isFresh = Date.now() - record.createdAt <= maxAgeMs;
  if (isFresh && (!url || isSameObject(record.sourceUrl, url))) return objectUrlInTurn(record.blob);
  void removeCachedResultImage(id);
  return null;
}

export async function removeCachedResultImage(id: string): Promise<void> {
  await database.run(STORE, 'readwrite', (store) => store.delete(id)).catch(() => {});
}

/** Deletes expired images, and returns their number. */
export async function purgeExpiredResultImages(maxAgeMs = MAX_AGE_MS): Promise<number> {
  let deleted = 0;
  try {
    await database.transact([STORE], 'readwrite', (tx) => {
      const walk = tx.objectStore(STORE).openCursor();
      walk.onsuccess = () => {
        const cursor = walk.result;
        if (!cursor) return;
        if (Date.now() - (cursor.value as ResultImageRecord).createdAt > maxAgeMs) {
          cursor.delete();
          deleted += 1;
        }
        cursor.continue();
      };
    });
    return deleted;
  } catch {
    return 0;
  }
}
