import { getCoversMap, placeCover, removeCover } from './diaryCovers';
import { currentDiaryList } from './diaryList';
import { migrateDiaryList } from './diaryMigrations';
import { type DiaryEntry, type StoredDiaryEntry, toDiaryEntry, toStoredEntry } from './model/diaryEntry';

/** The signed-in user's memos on this device. This module makes no requests. */

/** The entries in stored order, with their covers. */
export async function loadDiaryEntries(): Promise<DiaryEntry[]> {
  const list = currentDiaryList();
  await migrateDiaryList(list);
  const entries = list.read();
  const covers = await getCoversMap(entries.filter(({ hasCover }) => hasCover).map(({ id }) => id));
  return entries.map((entry) => toDiaryEntry(entry, covers.get(entry.id)));
}

/** The stored records, synchronously and without migrations or covers. */
export const getDiaryEntriesRaw = (): readonly StoredDiaryEntry[] => currentDiaryList().read();

/** The ids that were deleted on this device, which a sync must not add again. */
export const getDiaryTombstones = (): Set<string> => currentDiaryList().tombstones();

async function mergeEntries(incoming: readonly DiaryEntry[], newOnesGo: 'first' | 'last') {
  const list = currentDiaryList();
  const covers = await Promise.all(incoming.map(placeCover));
  list.mutateEntries((entries) => {
    const byId = new Map(entries.map((entry) => [entry.id, entry]));
    const knownCount = byId.size;
    incoming.forEach((entry, index) => {
      // An update without a cover keeps the stored one.
      byId.set(entry.id, toStoredEntry(entry, covers[index] ?? byId.get(entry.id)));
    });
    const merged = [...byId.values()];
    return newOnesGo === 'last' ? merged : [...merged.slice(knownCount), ...merged.slice(0, knownCount)];
  });
  return loadDiaryEntries();
}

/** Replaces the entry with the same id in place, or puts a new one at the front. */
export const saveDiaryEntry = (entry: DiaryEntry): Promise<DiaryEntry[]> => mergeEntries([entry], 'first');

/** Replaces known entries in place and appends the others. */
export const upsertDiaryEntries = (entries: readonly DiaryEntry[]): Promise<DiaryEntry[]> =>
  mergeEntries(entries, 'last');

const patchEntry = (id: string, patch: Partial<StoredDiaryEntry>) =>
  currentDiaryList().mutateEntries((entries) =>
    entries.some((entry) => entry.id === id)
      ? entries.map((entry) => (entry.id === id ? { ...entry, ...patch } : entry))
      : entries,
  );

/** For an uploaded voice memo, also stores the id of its recording's asset. */
export function setDiaryPendingSync(id: string, pendingSync: boolean, audioAssetId?: string): void {
  patchEntry(id, { pendingSync, ...(audioAssetId && { audioAssetId }) });
}

/**
 * Marks the text as unsent; use `editMemoText` to also send it. Synchronous, so the returned entries only include covers
 * that are stored in the entry itself.
 */
export const updateDiaryEntryText = (id: string, text: string): DiaryEntry[] =>
  patchEntry(id, { text, textUnsent: true }).map((entry) => toDiaryEntry(entry));

export function markTextUnsent(id: string, textUnsent: boolean): void {
  patchEntry(id, { textUnsent });
}

/** Removes every other entry with its cover, and leaves no tombstones. */
export async function retainDiaryEntries(ids: ReadonlySet<string>): Promise<DiaryEntry[]> {
  const list = currentDiaryList();
  const dropped = list.read().filter(({ id }) => !ids.has(id));
  if (dropped.length > 0) list.mutateEntries((entries) => entries.filter(({ id }) => ids.has(id)));
  for (const { id } of dropped) await removeCover(id);
  return loadDiaryEntries();
}
