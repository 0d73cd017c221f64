import { useEffect, useRef } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useOnWake } from '@/lib/react/useOnWake';
import { syncDiaryFromCloud } from '@/services/memo/cloudSync';
import { onDiaryChange } from '@/services/memo/diaryList';
import { loadDiaryEntries } from '@/services/memo/diaryStore';
import { type DiaryEntry, newestFirst } from '@/services/memo/model/diaryEntry';
import { editMemoText } from '@/services/memo/unsentMemos';
import { useAuth } from '@/state/auth';

const NO_ENTRIES: DiaryEntry[] = [];

interface DiaryEntriesOptions {
  isNeeded?: boolean;
  /** Syncs also if the last sync was a moment ago. */
  isForced?: boolean;
}

/** The memos to pass to the vault: those on the device, which are synced at once and when the user returns. */
export function useDiaryEntries({ isNeeded = true, isForced = false }: DiaryEntriesOptions = {}) {
  const userId = useAuth().user?.id ?? '';
  const scope = isNeeded ? userId : null;
  const shown = useRef(NO_ENTRIES);
  const { data, reload, setData } = useLatestLoad(scope, async () => {
    shown.current = newestFirst(await loadDiaryEntries(shown.current));
    return shown.current;
  });
  useEffect(() => onDiaryChange(() => void reload({ silent: true })), [reload]);

  const mustSync = useRef(isForced);
  const sync = useLatestLoad(scope, () => syncDiaryFromCloud(mustSync.current));
  useOnWake(['visible'], () => {
    mustSync.current = true;
    return sync.reload({ silent: true });
  });

  return {
    entries: data ?? NO_ENTRIES,
    entriesLoad: sync,
    editEntry(id: string, text: string): void {
      editMemoText(id, text);
      setData((entries) =>
        entries?.map((entry) => (entry.id === id ? { ...entry, text, editBase: undefined } : entry)),
      );
    },
  };
}
