import { useState } from 'react';
import { deleteDiaryEntry } from '@/services/memo/deleteDiaryEntry';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';

/** A local copy of the memos that are passed in, and the one that is open in the viewer. */
export function useVaultMemos(hostEntries: readonly DiaryEntry[], onDeleted?: (id: string) => void) {
  const [copy, setCopy] = useState({ of: hostEntries, entries: hostEntries });
  const [viewedId, setViewedId] = useState<string | null>(null);
  const [deleteFailed, setDeleteFailed] = useState(false);
  const entries = copy.of === hostEntries ? copy.entries : hostEntries;
  const viewed = entries.find(({ id }) => id === viewedId);
  if (viewedId !== null && !viewed) setViewedId(null);

  return {
    entries,
    viewed,
    view: ({ id }: DiaryEntry) => setViewedId(id),
    closeViewer: () => setViewedId(null),
    deleteFailed,
    clearFailure: () => setDeleteFailed(false),
    async remove(id: string) {
      try {
        setCopy({ of: hostEntries, entries: await deleteDiaryEntry(id) });
      } catch {
        return setDeleteFailed(true);
      }
      onDeleted?.(id);
    },
  };
}
