import { listenerList } from '@/lib/async/listeners';
import { reportStorageFull } from '@/lib/storage/storageFull';
import { readText, writeText } from '@/lib/storage/storedRecord';
import { userRecord } from '@/lib/storage/userRecord';
import { asList, isRecord, parseJson } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import type { StoredDiaryEntry } from './model/diaryEntry';

/** The list of a signed-out user, and of old app versions, which had one list per device. */
export const LEGACY_ENTRIES_KEY = 'memo_diary_entries';
const TOMBSTONES_KEY = 'diary_deleted_tombstones';

/** The ids of deleted memos that may still be on the server. */
const unsentDeletions = userRecord<string[]>({
  key: (authUid) => `memo_unsent_deletions_${authUid}`,
  parse: (json) => asList(json).map(String),
  isEmpty: (ids) => ids.length === 0,
  keepsRefused: true,
});

/** Whether the device's texts were compared with the server's since edits remember what they replace. */
const comparedTexts = userRecord<true>({
  key: (authUid) => `memo_texts_compared_${authUid}`,
  parse: (json) => json === true || null,
  keepsRefused: true,
});

const changes = listenerList();

/** Calls `listener` after each change of the current list. Returns a cleanup function. */
export const onDiaryChange = changes.subscribe;

type Entries = readonly StoredDiaryEntry[];

/** One account's entries and deleted ids in local storage. */
export interface DiaryList {
  key: string;
  read(): Entries;
  /**
   * Reads, changes and writes in one synchronous step, so that concurrent writers don't undo each other's
   * changes. If `change` returns the same list, nothing is written. Throws if the write fails.
   */
  mutateEntries(change: (entries: Entries) => Entries): Entries;
  /** The same, but after a failed write the user is told, and the change stays in memory: it is still shown and sent. */
  changeEntries(change: (entries: Entries) => Entries): Entries;
  /** Calls `onKept` as soon as a memo that the storage has refused is stored after all, or uploaded. */
  onceKept(id: string, onKept: () => void): void;
  tombstones(): Set<string>;
  addTombstone(id: string): void;
  unsentDeletions(): string[];
  addUnsentDeletion(id: string): void;
  confirmDeletion(id: string): void;
  hasComparedTexts(): boolean;
  confirmComparison(): void;
}

/** Valid only while the storage still contains `storedText`, because another tab may write to it. */
let memoryCopy: { key: string; storedText: string | null; entries: Entries } | null = null;

/** The ids of deleted memos that a full storage has refused. They are stored with the next one. */
const unstoredTombstones = new Set<string>();

export const entriesIn = (stored: unknown): StoredDiaryEntry[] =>
  asList(stored).filter((entry): entry is StoredDiaryEntry => isRecord(entry));

/** Bound to the current account, so that an asynchronous operation writes to the list that it began with. */
export function currentDiaryList(): DiaryList {
  const authUid = getAuthUid();
  const suffix = authUid ? `_${authUid}` : '';
  const key = LEGACY_ENTRIES_KEY + suffix;
  const tombstonesKey = TOMBSTONES_KEY + suffix;

  const read = () => {
    const storedText = readText(key);
    if (memoryCopy?.key !== key || memoryCopy.storedText !== storedText) {
      memoryCopy = { key, storedText, entries: entriesIn(parseJson(storedText)) };
    }
    return memoryCopy.entries;
  };
  const tombstones = () =>
    new Set([...asList(parseJson(readText(tombstonesKey))).map(String), ...unstoredTombstones]);

  const mutateEntries: DiaryList['mutateEntries'] = (change) => {
    const before = read();
    const entries = change(before);
    if (entries !== before) {
      try {
        localStorage.setItem(key, JSON.stringify(entries));
      } finally {
        // A change that couldn't be written stays in memory, and is stored with the next write.
        memoryCopy = { key, storedText: readText(key), entries };
        changes.notify();
      }
    }
    return entries;
  };

  return {
    key,
    read,
    mutateEntries,
    changeEntries(change) {
      try {
        return mutateEntries(change);
      } catch {
        reportStorageFull();
        return read();
      }
    },
    onceKept(id, onKept) {
      const stop = changes.subscribe(() => {
        const isUploaded = memoryCopy?.entries.some((entry) => entry.id === id && !entry.pendingSync);
        if (!isUploaded && !readText(key)?.includes(id)) return;
        stop();
        onKept();
      });
    },
    tombstones,
    addTombstone(id) {
      if (writeText(tombstonesKey, JSON.stringify([...tombstones().add(id)]))) return;
      unstoredTombstones.add(id);
      reportStorageFull();
    },
    unsentDeletions: () => unsentDeletions.read(authUid) ?? [],
    addUnsentDeletion(id) {
      unsentDeletions.update(authUid, (ids) => [...(ids ?? []), id]);
    },
    confirmDeletion(deleted) {
      unsentDeletions.update(authUid, (ids) => (ids ?? []).filter((id) => id !== deleted));
    },
    hasComparedTexts: () => comparedTexts.read(authUid) === true,
    confirmComparison() {
      comparedTexts.write(authUid, true);
    },
  };
}
