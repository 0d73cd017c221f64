import { debouncedSave } from '@/lib/async/debouncedSave';
import { localDatabase } from '@/lib/storage/indexedDb';
import { NotSentError } from '@/services/api/failures';

const STORE = 'canvas_blobs';

const database = localDatabase({
  name: 'vesaro-canvas-cache',
  version: 1,
  upgrade: (db) => db.createObjectStore(STORE),
});

const write = (change: (store: IDBObjectStore) => void): Promise<void> =>
  database.transact([STORE], 'readwrite', (tx) => change(tx.objectStore(STORE)));

/** On a busy phone the database can take longer to open than anybody waits. */
const unwritten = new Map<string, Blob>();

const writer = debouncedSave(
  async () => {
    for (const [id, blob] of unwritten) {
      await write((store) => store.put(blob, id));
      if (unwritten.get(id) === blob) unwritten.delete(id);
    }
  },
  0,
  { onError: (error) => console.warn('[canvas-store] an image could not be written yet:', error) },
);

/** The bytes of the canvas images by record id. */
export const canvasBlobs = {
  /** Undefined when there are none. Rejects when the database can't be read just now, which says nothing. */
  async get(id: string): Promise<Blob | undefined> {
    const held = unwritten.get(id);
    if (held) return held;
    try {
      return await database.run<Blob | undefined>(STORE, 'readonly', (store) => store.get(id));
    } catch (error) {
      throw new NotSentError(String(error));
    }
  },
  /** Never rejects; a write that fails is repeated. */
  put(id: string, blob: Blob): Promise<void> {
    unwritten.set(id, blob);
    writer.schedule();
    return writer.flush();
  },
  remove(id: string): Promise<void> {
    unwritten.delete(id);
    return write((store) => store.delete(id)).catch(() => {});
  },
};
