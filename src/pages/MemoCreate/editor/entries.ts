/*
 * Keeps the store's `entries` in line with the diary on the device, reading it again as a whole or
 * changing single entries in place. A failed read leaves the shown list as it is.
 */
import { syncDiaryFromCloud } from '@/services/memo/cloudSync';
import { loadDiaryEntries } from '@/services/memo/diaryStore';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { editMemoText } from '@/services/memo/unsentMemos';
import type { EditorStore } from './state';

/** The memos that the page hands to the vault. */

export const reloadEntries = (store: EditorStore): Promise<void> =>
  loadDiaryEntries().then(
    (entries) => store.setState({ entries }),
    () => {},
  );

/**
 * The reload reads the device's list, so it has to follow the sync.
 */
export async function pullEntries(store: EditorStore): Promise<void> {
  await syncDiaryFromCloud(true);
  await reloadEntries(store);
}

export function patchEntry(store: EditorStore, id: string, patch: Partial<DiaryEntry>): void {
  store.setState(({ entries }) => ({
    entries: entries.map((entry) => (entry.id === id ? { ...entry, ...patch } : entry)),
  }));
}

/**
 * The store changes first, so the page shows the text without waiting for storage.
 */
export function editEntry(store: EditorStore, id: string, text: string): void {
  patchEntry(store, id, { text });
  editMemoText(id, text);
}

export function forgetEntry(store: EditorStore, id: string): void {
  store.setState(({ entries }) => ({ entries: entries.filter((entry) => entry.id !== id) }));
}
