import { useEffect } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { syncDiaryFromCloud } from '@/services/memo/cloudSync';
import { loadDiaryEntries } from '@/services/memo/diaryStore';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { useAuth } from '@/state/auth';

const NO_ENTRIES: DiaryEntry[] = [];

/** The memo entries for a host of the vault: the stored ones at once, then those that only the server had. */
export function useDiaryEntries() {
  const scope = useAuth().user?.id ?? '';
  const { data, loading, setData } = useLatestLoad(scope, loadDiaryEntries);
  const { data: synced } = useLatestLoad(scope, () => syncDiaryFromCloud());

  useEffect(() => {
    if (loading || !synced) return;
    setData((shown = NO_ENTRIES) => {
      const shownIds = new Set(shown.map(({ id }) => id));
      const added = synced.filter(({ id }) => !shownIds.has(id));
      return added.length > 0 ? [...shown, ...added] : shown;
    });
  }, [loading, synced, setData]);

  return {
    entries: data ?? NO_ENTRIES,
    forgetEntry: (id: string) => setData((shown) => shown?.filter((entry) => entry.id !== id)),
  };
}
