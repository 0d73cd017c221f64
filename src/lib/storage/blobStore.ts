import { debouncedSave } from '../async/debouncedSave';
import { asRecord } from '../values';
import { localDatabase } from './indexedDb';
import { reportStorageFull } from './storageFull';

export interface BlobStore<Item extends Blob> {
  /**
   * Undefined when there is no such file. Rejects when the database can't be read at the moment, since the
   * file may still exist.
   */
  get(id: string): Promise<Item | undefined>;
  /** Never rejects; a write that fails is repeated, and the user is told when the storage is full. */
  put(id: string, blob: Item): Promise<void>;
  remove(id: string): Promise<void>;
}

/** Files by id, in a database of their own. */
export function blobStore<Item extends Blob>(name: string, storeName: string): BlobStore<Item> {
  const database = localDatabase({ name, version: 1, upgrade: (db) => db.createObjectStore(storeName) });
  /** Files that aren't written yet: the database can be slow to open on a busy phone, or full. */
  const unwritten = new Map<string, Item>();

  async function writeOne([id, blob]: [string, Item]): Promise<void> {
    await database.put(storeName, blob, id);
    if (unwritten.get(id) === blob) unwritten.delete(id);
  }

  const writer = debouncedSave(() => Promise.all([...unwritten].map(writeOne)), 0, {
    onError(error) {
      console.warn(`[${name}] a file could not be written yet:`, error);
      if (asRecord(error).name === 'QuotaExceededError') reportStorageFull();
    },
  });

  return {
    get: async (id) => unwritten.get(id) ?? database.get<Item>(storeName, id),
    put(id, blob) {
      unwritten.set(id, blob);
      writer.schedule();
      return writer.flush();
    },
    async remove(id) {
      unwritten.delete(id);
      await database.run(storeName, 'readwrite', (store) => store.delete(id)).catch(() => {});
    },
  };
}
