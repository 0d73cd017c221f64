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
  const write = (change: (store: IDBObjectStore) => void) =>
    database.transact([storeName], 'readwrite', (tx) => change(tx.objectStore(storeName)));

  return {
    get: (id) => database.run<Item | undefined>(storeName, 'readonly', (store) => store.get(id)),
    async getMany(ids) {
      let requests: IDBRequest<Item | undefined>[] = [];
      await database.transact([storeName], 'readonly', (tx) => {
        requests = ids.map((id) => tx.objectStore(storeName).get(id));
      });
      return requests.flatMap(({ result }) => result ?? []);
    },
    put: (item) => write((store) => store.put(item)),
    remove: (id) => write((store) => store.delete(id)),
  };
}
