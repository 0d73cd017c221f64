import { getCoversMap, placeCover, removeCover } from './diaryCovers';
import { currentDiaryList } from './diaryList';
import { migrateDiaryList } from './diaryMigrations';
import {
  type DiaryEntry,
  type DiaryEntryPatch,
  type StoredDiaryEntry,
  toDiaryEntry,
  toStoredEntry,
} from './model/diaryEntry';
import { editedText, withServerText } from './model/memoText';

/** The signed-in user's memos on this device. This module makes no requests. */

/** The entries in stored order, with their covers. Those of the entries that are `shown` already aren't read again. */
export async function loadDiaryEntries(shown: readonly DiaryEntry[] = []): Promise<DiaryEntry[]> {
  const list = currentDiaryList();
  await migrateDiaryList(list);
  const shownCovers = new Map(shown.map(({ id, image }) => [id, image]));
  const unread = list.read().filter(({ id, hasCover }) => hasCover && !shownCovers.get(id));
  const covers = await getCoversMap(unread.map(({ id }) => id));
  return list.read().map((entry) => toDiaryEntry(entry, covers.get(entry.id) || shownCovers.get(entry.id)));
}

/** The stored records, synchronously and without migrations or covers. */
export const getDiaryEntriesRaw = (): readonly StoredDiaryEntry[] => currentDiaryList().read();

/** The ids that were deleted on this device, which a sync must not add again. */
export const getDiaryTombstones = (): Set<string> => currentDiaryList().tombstones();

async function mergeEntries(
  incoming: readonly DiaryEntry[],
  newOnesGo: 'first' | 'last',
  write: 'mutateEntries' | 'changeEntries',
) {
  const list = currentDiaryList();
  const covers = await Promise.all(incoming.map(placeCover));
  list[write]((entries) => {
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

/** Replaces the entry with the same id in place, or puts a new one at the front. Rejects if the storage is full. */
export const saveDiaryEntry = (entry: DiaryEntry): Promise<DiaryEntry[]> =>
  mergeEntries([entry], 'first', 'mutateEntries');

/** Replaces known entries in place and appends the others. */
export const upsertDiaryEntries = (entries: readonly DiaryEntry[]): Promise<DiaryEntry[]> =>
  mergeEntries(entries, 'last', 'changeEntries');

type EntryChange = (entry: StoredDiaryEntry) => Partial<StoredDiaryEntry>;

const changeEntry = (id: string, change: EntryChange): readonly StoredDiaryEntry[] =>
  currentDiaryList().changeEntries((entries) =>
    entries.some((entry) => entry.id === id)
      ? entries.map((entry) => (entry.id === id ? { ...entry, ...change(entry) } : entry))
      : entries,
  );

export function patchDiaryEntry(id: string, patch: Partial<StoredDiaryEntry>): void {
  changeEntry(id, () => patch);
}

/** For an uploaded voice memo, also stores the id of its recording's asset. */
export function setDiaryPendingSync(id: string, pendingSync: boolean, audioAssetId?: string): void {
  patchDiaryEntry(id, { pendingSync, ...(audioAssetId && { audioAssetId }) });
}

/**
 * Marks the text as unsent; use `editMemoText` to also send it. Synchronous, so the returned entries only include covers
 * that are stored in the entry itself.
 */
export function updateDiaryEntryText(id: string, text: string): DiaryEntry[] {
  const isCompared = currentDiaryList().hasComparedTexts();
  return changeEntry(id, (entry) => editedText(entry, text, isCompared)).map((entry) => toDiaryEntry(entry));
}

/** Joins the server's text with an unsent edit, and returns the entry, unless it was deleted. */
export const takeServerText = (
  id: string,
  serverText: string,
  isUnedited?: boolean,
): StoredDiaryEntry | undefined =>
  changeEntry(id, (entry) => withServerText(entry, serverText, isUnedited)).find((entry) => entry.id === id);

/** Call it before an unsent text is sent, because the answer may be lost. */
export const addServerText = (id: string, text: string) =>
  changeEntry(id, ({ serverTexts }) => ({
    serverTexts: serverTexts && [...new Set([...serverTexts, text])],
  }));

/**
 * Call it with the shown text at the first letter of an edit (null if it isn't known any more), and without one when the
 * edit is discarded.
 */
export const markMemoEdit = (id: string, editBase?: string | null): void => patchDiaryEntry(id, { editBase });

/** Adds fields that are read after their entries were stored, which may have been edited or deleted meanwhile. */
export async function completeDiaryEntries(found: readonly DiaryEntryPatch[]): Promise<void> {
  if (found.length === 0) return;
  const list = currentDiaryList();
  const covers = await Promise.all(found.map(placeCover));
  const patches = new Map(
    found.map(({ image: _, ...fields }, index) => [fields.id, { ...fields, ...covers[index] }]),
  );
  list.changeEntries((entries) =>
    entries.map((entry) => (patches.has(entry.id) ? { ...entry, ...patches.get(entry.id) } : entry)),
  );
}

/** Removes every other entry with its cover, and leaves no tombstones. */
export async function retainDiaryEntries(ids: ReadonlySet<string>): Promise<DiaryEntry[]> {
  const list = currentDiaryList();
  const dropped = list.read().filter(({ id }) => !ids.has(id));
  if (dropped.length > 0) list.changeEntries((entries) => entries.filter(({ id }) => ids.has(id)));
  for (const { id } of dropped) await removeCover(id);
  return loadDiaryEntries();
}
