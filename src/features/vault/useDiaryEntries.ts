import { useEffect } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { syncDiaryFromCloud } from '@/services/memo/cloudSync';
import { loadDiaryEntries, updateDiaryEntryText } from '@/services/memo/diaryStore';
import { type DiaryEntry, newestFirst } from '@/services/memo/model/diaryEntry';
import { useAuth } from '@/state/auth';

const NO_ENTRIES: DiaryEntry[] = [];

/** The memo entries for a host of the vault: the stored ones at once, then as the server knows them. */
export function useDiaryEntries({ isNeeded = true } = {}) {
  const userId = useAuth().user?.id ?? '';
  const scope = isNeeded ? userId : null;
  const { data, loading, setData } = useLatestLoad(scope, loadDiaryEntries);
  const sync = useLatestLoad(scope, () => syncDiaryFromCloud());
  const synced = sync.data;

  useEffect(() => {
    if (loading || !synced) return;
    setData((shown = NO_ENTRIES) => {
      // Only the added and the completed entries come with their covers.
      const shownById = new Map(shown.map((entry) => [entry.id, entry]));
      return newestFirst(
        synced.map((entry) => {
          const known = shownById.get(entry.id);
          return known && !known.isPartial ? known : entry;
        }),
      );
    });
  }, [loading, synced, setData]);

  return {
    entries: data ?? NO_ENTRIES,
    entriesLoad: sync,
    forgetEntry: (id: string) => setData((shown) => shown?.filter((entry) => entry.id !== id)),
    editEntry(id: string, text: string): void {
      updateDiaryEntryText(id, text);
      setData((shown) => shown?.map((entry) => (entry.id === id ? { ...entry, text } : entry)));
    },
  };
}
