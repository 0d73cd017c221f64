import { useState } from 'react';
import { deleteDiaryEntry } from '@/services/memo/deleteDiaryEntry';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';

/** The memo that is open in the viewer, and the deletion of memos. */
export function useVaultMemos(entries: readonly DiaryEntry[]) {
  const [viewedId, setViewedId] = useState<string | null>(null);
  const [deleteFailed, setDeleteFailed] = useState(false);
  const viewed = entries.find(({ id }) => id === viewedId);
  if (viewedId !== null && !viewed) setViewedId(null);

  return {
    viewed,
    view: ({ id }: DiaryEntry) => setViewedId(id),
    closeViewer: () => setViewedId(null),
    deleteFailed,
    clearFailure: () => setDeleteFailed(false),
    remove: (id: string) => deleteDiaryEntry(id).catch(() => setDeleteFailed(true)),
  };
}
