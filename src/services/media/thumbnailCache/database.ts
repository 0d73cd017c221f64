import { succeeds } from '@/lib/async/succeeds';
import { withBlobs } from '@/lib/storage/blobBytes';
import { deleteLocalDatabase, type LocalDatabase, localDatabase } from '@/lib/storage/indexedDb';
import type { ThumbnailCacheKey } from './keys';
import { accountDbName } from './scope';

/** One image for each cache key: an image from a newer source replaces the older one. */
export interface ThumbnailRecord {
  id: ThumbnailCacheKey;
  sourceUrl: string;
  sourceFingerprint: string;
  blob: Blob;
  mimeType: string;
  createdAt: number;
  lastAccessedAt: number;
}

const STORE = 'cover_blobs';
const databases = new Map<string, LocalDatabase>();

function openThumbnailDb(dbName: string): LocalDatabase {
  const known = databases.get(dbName);
  if (known) return known;
  const database = localDatabase({
    name: dbName,
    version: 1,
    upgrade: (db) => db.createObjectStore(STORE, { keyPath: 'id' }),
  });
  databases.set(dbName, database);
  return database;
}

export const getThumbnailRecord = (dbName: string, id: string): Promise<ThumbnailRecord | null> =>
  openThumbnailDb(dbName)
    .get<ThumbnailRecord>(STORE, id)
    .then((record) => record ?? null)
    .catch(() => null);

export const putThumbnailRecord = (dbName: string, record: ThumbnailRecord): Promise<boolean> =>
  succeeds(openThumbnailDb(dbName).put(STORE, record));

/** Deserialising hundreds of images at once would interrupt scrolling. */
const LISTED_AT_ONCE = 10;

export async function listThumbnailRecords(dbName: string): Promise<ThumbnailRecord[]> {
  const records: ThumbnailRecord[] = [];
  const listNext = async (range?: IDBKeyRange): Promise<ThumbnailRecord[]> => {
    const part = await openThumbnailDb(dbName).run<ThumbnailRecord[]>(STORE, 'readonly', (store) =>
      store.getAll(range, LISTED_AT_ONCE),
    );
    records.push(...part.map(withBlobs));
    return part.length < LISTED_AT_ONCE ? records : listNext(IDBKeyRange.lowerBound(part.at(-1)!.id, true));
  };
  return listNext().catch(() => []);
}

export const deleteThumbnailRecords = (dbName: string, ids: string[]): Promise<void> =>
  openThumbnailDb(dbName)
    .transact([STORE], 'readwrite', (tx) => {
      for (const id of ids) tx.objectStore(STORE).delete(id);
    })
    .catch(() => {});

/** Updates a record's time of last use, unless it was replaced by a newer image since it was read. */
export const touchThumbnailRecord = (dbName: string, seen: ThumbnailRecord): Promise<void> =>
  openThumbnailDb(dbName)
    .transact([STORE], 'readwrite', (tx) => {
      const store = tx.objectStore(STORE);
      const reading: IDBRequest<ThumbnailRecord | undefined> = store.get(seen.id);
      reading.onsuccess = () => {
        const record = reading.result;
        if (record?.createdAt !== seen.createdAt) return;
        store.put({ ...record, lastAccessedAt: Date.now() });
      };
    })
    .catch(() => {});

/** @public Closes only these databases; the purge closes all of them at once. */
export async function closeThumbnailDatabases(): Promise<void> {
  const open = [...databases.values()];
  databases.clear();
  await Promise.all(open.map((database) => database.close()));
}

export async function deleteThumbnailDatabase(authUid: string | null | undefined): Promise<void> {
  if (!authUid || typeof indexedDB === 'undefined') return;
  const name = accountDbName(authUid);
  const database = databases.get(name);
  databases.delete(name);
  await database?.close();
  await deleteLocalDatabase(name);
}
