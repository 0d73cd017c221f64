import { within } from './timeLimit';

/*
 * A page's last save may still be running when the next page reads the record. A read that overtakes the save
 * would return the old content.
 */

const unsaved = new Map<string, Set<() => Promise<void>>>();

/** Makes reads of the record wait for `flush`, until the returned function is called. */
export function holdReads(record: string, flush: () => Promise<void>): () => void {
  const saves = unsaved.get(record) ?? new Set();
  unsaved.set(record, saves.add(flush));
  return () => {
    saves.delete(flush);
    if (saves.size === 0 && unsaved.get(record) === saves) unsaved.delete(record);
  };
}

/**
 * Sends the record's unsaved changes and waits for them, for `limitMs` at most: after that the connection is probably
 * dead, and the read will fail by itself. A save must not call this: it would wait for itself.
 */
export async function afterSaves(record: string, limitMs: number): Promise<void> {
  const saves = unsaved.get(record);
  if (saves) await within(limitMs, Promise.all([...saves].map((flush) => flush())), () => {});
}
