import type { RefObject } from 'react';
import { useNearViewport } from '@/lib/dom/nearViewport';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { getDiaryEntriesRaw } from '@/services/memo/diaryStore';
import { listVaultMusic } from '@/services/vault/musicVault';
import { useAuth } from '@/state/auth';
import { tallyMemos, tallySongs } from './model/entryStrip';

const SEEN_MARGIN_PX = 240;

/** The number of the user's memos and songs, counted when the element comes close to the viewport. */
export function useRecordTally(element: RefObject<Element | null>) {
  const userId = useAuth().user?.id ?? '';
  const isSeen = useNearViewport(element, SEEN_MARGIN_PX);
  const { data: memos } = useLatestLoad(isSeen ? userId : null, async () => tallyMemos(getDiaryEntriesRaw()));
  const {
    data: songs,
    loading,
    error,
  } = useLatestLoad(isSeen && userId ? userId : null, async (signal) =>
    tallySongs(await listVaultMusic(signal)),
  );
  return {
    /** Null until the songs have been loaded. */
    count: (loading || error) && !songs ? null : (memos?.count ?? 0) + (songs?.count ?? 0),
    lastEditAt: Math.max(memos?.lastEditAt ?? 0, songs?.lastEditAt ?? 0),
  };
}
