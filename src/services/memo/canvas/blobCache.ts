import { localDatabase } from '@/lib/storage/indexedDb';

const STORE = 'canvas_blobs';

const database = localDatabase({
  name: 'vesaro-canvas-cache',
  version: 1,
  upgrade: (db) => db.createObjectStore(STORE),
});

const write = (change: (store: IDBObjectStore) => void): Promise<void> =>
  database.transact([STORE], 'readwrite', (tx) => change(tx.objectStore(STORE))).catch(() => {});

/** The bytes of the canvas images by record id. Never rejects: an unusable database is an empty one. */
export const canvasBlobs = {
  get: (id: string): Promise<Blob | undefined> =>
    database.run<Blob | undefined>(STORE, 'readonly', (store) => store.get(id)).catch(() => undefined),
  put: (id: string, blob: Blob) => write((store) => store.put(blob, id)),
  remove: (id: string) => write((store) => store.delete(id)),
};
