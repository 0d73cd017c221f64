import { deleteMemoFromServer } from './deleteFromServer';
import { removeCover } from './diaryCovers';
import { currentDiaryList } from './diaryList';
import { loadDiaryEntries } from './diaryStore';
import type { DiaryEntry } from './model/diaryEntry';
import { forgetUnsentMemo, sendUnsentMemos } from './unsentMemos';

/**
 * Deletes a memo on the server, then on the device. If the server refuses, nothing changes. An unsent memo is deleted
 * on the device at once, and on the server later, since its upload may have arrived. Resolves to the remaining entries.
 */
export async function deleteDiaryEntry(id: string): Promise<DiaryEntry[]> {
  const list = currentDiaryList();
  const find = () => list.read().find((entry) => entry.id === id);
  const isUnsent = find()?.pendingSync;
  if (!isUnsent) await deleteMemoFromServer(id);
  const hasCover = find()?.hasCover;
  // First, because a full storage then has room for the records of the deletion.
  list.changeEntries((entries) => entries.filter((entry) => entry.id !== id));
  if (isUnsent) list.addUnsentDeletion(id);
  list.addTombstone(id);
  if (isUnsent) sendUnsentMemos();
  if (hasCover) await removeCover(id);
  void forgetUnsentMemo(id);
  return loadDiaryEntries();
}
