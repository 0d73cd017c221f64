import { deleteDB, openDB, unwrap, wrap } from 'idb';
import { succeeds } from '../async/succeeds';
import { within } from '../async/timeLimit';
import { hasBlobs, withBlobs, withBytes } from './blobBytes';

/**
 * IndexedDB databases that are opened at their first use and can be closed, so that the account-data purge
 * can delete them.
 */
export interface LocalDatabase {
  /** Runs one request in a separate transaction. Rejects when the database can't be used. */
  run<Result>(
    store: string,
    mode: IDBTransactionMode,
    request: (store: IDBObjectStore) => IDBRequest<Result>,
  ): Promise<Result>;
  /** Reads a record that may contain Blobs. */
  get<Value>(store: string, key: IDBValidKey): Promise<Value | undefined>;
  /** Writes a record that may contain Blobs, or with their bytes where the device can't store any. */
  put(store: string, record: unknown, key?: IDBValidKey): Promise<void>;
  /** Several requests in one transaction; the promise settles with the transaction. */
  transact(stores: string[], mode: IDBTransactionMode, work: (tx: IDBTransaction) => void): Promise<void>;
  /** Closes the database and forgets the handle; the next use opens it again. */
  close(): Promise<void>;
}

export interface LocalDatabaseOptions {
  name: string;
  version: number;
  upgrade(db: IDBDatabase, oldVersion: number, transaction: IDBTransaction): void;
}

/** While a deletion waits for another tab to close the database, opening it neither succeeds nor fails. */
const OPEN_LIMIT_MS = 3000;

/** In some web views a write never ends, and those after it would wait for ever. A large file takes seconds. */
const TRANSACTION_LIMIT_MS = 15_000;

/** False in the private windows of iPhones. */
let storesBlobs = true;

const open = new Set<LocalDatabase>();

/** Closes every database that this page has open. */
export async function closeLocalDatabases(): Promise<void> {
  await Promise.all([...open].map((database) => database.close()));
}

export function localDatabase({ name, version, upgrade }: LocalDatabaseOptions): LocalDatabase {
  /** Null also after a failure, so that the next call tries to open the database again. */
  let handle: Promise<IDBDatabase> | null = null;

  async function openHandle(): Promise<IDBDatabase> {
    if (typeof indexedDB === 'undefined') throw new Error('indexeddb_unavailable');
    const opening = openDB(name, version, {
      upgrade(db, oldVersion, _newVersion, tx) {
        // The opening reports the failure.
        tx.done.catch(() => {});
        upgrade(unwrap(db), oldVersion, unwrap(tx));
      },
      // Another tab that deletes or upgrades the database must not wait for this one.
      blocking: () => void database.close(),
      terminated() {
        handle = null;
      },
    });
    return unwrap(await opening);
  }

  async function begin(stores: string[], mode: IDBTransactionMode): Promise<IDBTransaction> {
    const opening = handle ?? openHandle();
    handle = opening;
    opening.catch(() => {
      if (handle === opening) handle = null;
    });
    // A slow opening continues, for the next call.
    const db = await within(OPEN_LIMIT_MS, opening, () => {
      throw new Error('indexeddb_timeout');
    });
    try {
      return db.transaction(stores, mode);
    } catch (error) {
      const isClosed = error instanceof DOMException && error.name === 'InvalidStateError';
      if (!isClosed || handle !== opening) throw error;
      // iPhones close databases while the app is in the background, and report that only later.
      handle = null;
      return begin(stores, mode);
    }
  }

  const database: LocalDatabase = {
    async run(store, mode, request) {
      const running: ReturnType<typeof request>[] = [];
      await database.transact([store], mode, (tx) => {
        running.push(request(tx.objectStore(store)));
      });
      return running[0]!.result;
    },
    get: async <Value>(store: string, key: IDBValidKey) =>
      withBlobs(await database.run<Value | undefined>(store, 'readonly', (records) => records.get(key))),
    async put(store, record, key) {
      const write = (stored: unknown) =>
        database.run(store, 'readwrite', (records) => records.put(stored, key));
      const writeBytes = async () => {
        await write(await withBytes(record));
        storesBlobs = false;
      };
      if (!hasBlobs(record)) await write(record);
      else if (storesBlobs) await write(record).catch(writeBytes);
      else await writeBytes();
    },
    async transact(stores, mode, work) {
      open.add(database);
      const tx = await begin(stores, mode);
      work(tx);
      await within(TRANSACTION_LIMIT_MS, wrap(tx).done, () => {
        tx.abort();
        throw new Error('indexeddb_timeout');
      });
    },
    async close() {
      const closing = handle?.then(
        (db) => db.close(),
        () => {},
      );
      handle = null;
      open.delete(database);
      if (closing) await within(OPEN_LIMIT_MS, closing, () => {});
    },
  };
  return database;
}

/** The names of the site's databases; none in web views that can't list them. */
export async function localDatabaseNames(): Promise<string[]> {
  try {
    return (await indexedDB.databases()).flatMap(({ name }) => name ?? []);
  } catch {
    return [];
  }
}

/** Deletes a database. Returns false if that fails, or if another tab still has it open after `limitMs`. */
export async function deleteLocalDatabase(name: string, limitMs = 2000): Promise<boolean> {
  try {
    return await within(limitMs, succeeds(deleteDB(name)), () => false);
  } catch {
    return false;
  }
}

/**
 * Deletes the records of a database except those whose keys `isKept` accepts, and the whole database if there are none.
 * Returns false if that fails.
 */
export async function clearLocalDatabase(name: string, isKept: (key: string) => boolean): Promise<boolean> {
  try {
    const keepsAny = await within(TRANSACTION_LIMIT_MS, deleteRecords(name, isKept), () => {
      throw new Error('indexeddb_timeout');
    });
    return keepsAny || (await deleteLocalDatabase(name));
  } catch {
    return false;
  }
}

/** Returns whether any record was kept. */
async function deleteRecords(name: string, isKept: (key: string) => boolean): Promise<boolean> {
  let keepsAny = false;
  // Creates a missing database, which is then deleted for having no records.
  const db = await openDB(name);
  for (const storeName of db.objectStoreNames) {
    const { store, done } = db.transaction(storeName, 'readwrite');
    for (const key of await store.getAllKeys()) {
      if (isKept(String(key))) keepsAny = true;
      else void store.delete(key);
    }
    await done;
  }
  db.close();
  return keepsAny;
}
