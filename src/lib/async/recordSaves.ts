import { within } from './timeLimit';

/*
 * A page sends its last save while the next one already reads the record. A read that overtook the save would bring
 * the old content back.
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
 * Sends what is still unsaved of the record and waits for it, but not beyond the limit: then the line is dead, and
 * the read has its own failure to tell. Not for reads within a save, which would wait for themselves.
 */
export async function afterSaves(record: string, limitMs: number): Promise<void> {
  const saves = unsaved.get(record);
  if (saves) await within(limitMs, Promise.all([...saves].map((flush) => flush())), () => {});
}
