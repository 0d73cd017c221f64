import { withBlobs } from './blobBytes';
import { localDatabase } from './indexedDb';

export interface KeyedStore<Item extends { id: string }> {
  get(id: string): Promise<Item | undefined>;
  /** The items that exist, read in one transaction. */
  getMany(ids: readonly string[]): Promise<Item[]>;
  put(item: Item): Promise<void>;
  remove(id: string): Promise<void>;
}

/** An IndexedDB database with a single object store, keyed by `id`. Calls reject when it is unusable. */
export function keyedStore<Item extends { id: string }>(name: string, storeName: string): KeyedStore<Item> {
  const database = localDatabase({
    name,
    version: 1,
    upgrade: (db) => db.createObjectStore(storeName, { keyPath: 'id' }),
  });

  return {
    get: (id) => database.get<Item>(storeName, id),
    async getMany(ids) {
      let requests: IDBRequest<Item | undefined>[] = [];
      await database.transact([storeName], 'readonly', (tx) => {
        requests = ids.map((id) => tx.objectStore(storeName).get(id));
      });
      return requests.flatMap(({ result }) => withBlobs(result) ?? []);
    },
    put: (item) => database.put(storeName, item),
    remove: (id) => database.run(storeName, 'readwrite', (store) => store.delete(id)),
  };
}
