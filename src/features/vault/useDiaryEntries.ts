import { useEffect } from 'react';
import { onWake } from '@/lib/dom/wakeEvents';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { syncDiaryFromCloud } from '@/services/memo/cloudSync';
import { loadDiaryEntries } from '@/services/memo/diaryStore';
import { type DiaryEntry, newestFirst } from '@/services/memo/model/diaryEntry';
import { editMemoText } from '@/services/memo/unsentMemos';
import { useAuth } from '@/state/auth';

const NO_ENTRIES: DiaryEntry[] = [];

/** The memos to pass to the vault: first those stored on the device, then the synced ones. */
export function useDiaryEntries({ isNeeded = true } = {}) {
  const userId = useAuth().user?.id ?? '';
  const scope = isNeeded ? userId : null;
  const { data, loading, setData } = useLatestLoad(scope, loadDiaryEntries);
  const sync = useLatestLoad(scope, () => syncDiaryFromCloud());
  const synced = sync.data;

  const { reload: syncAgain } = sync;
  useEffect(() => onWake(['visible'], () => void syncAgain({ silent: true })), [syncAgain]);

  useEffect(() => {
    if (loading || !synced) return;
    setData((shown = NO_ENTRIES) => {
      // Only added and completed entries have their covers, so the others keep the ones that are shown.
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
      editMemoText(id, text);
      setData((shown) => shown?.map((entry) => (entry.id === id ? { ...entry, text } : entry)));
    },
  };
}
