import type { StoreApi } from 'zustand/vanilla';
import { userRecord } from '@/lib/storage/userRecord';
import { asText } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { getDiaryEntriesRaw } from '@/services/memo/diaryStore';

type DraftStore = StoreApi<{ diaryText: string }>;

/** The unfinished diary text. It stays on the device until it is saved or cancelled. */
const stored = userRecord<string>({
  key: (authUid) => `memo_diary_draft_${authUid}`,
  parse: asText,
  isEmpty: (text) => !text,
});

const readStored = (): string => stored.read(getAuthUid()) ?? '';

/** Empty if the text is a memo already, whose draft stays only because a full storage has refused the memo. */
export function readDiaryDraft(): string {
  const text = readStored();
  const isMemo = getDiaryEntriesRaw().some((memo) => memo.pendingSync && memo.text === text.trim());
  return isMemo ? '' : text;
}

export function writeDiaryText(store: DraftStore, diaryText: string): void {
  store.setState({ diaryText });
  stored.write(getAuthUid(), diaryText);
}

/**
 * Empties the sheet for the next text. Returns a function that removes the device's copy, to be called once
 * the memo is stored.
 */
export function takeDiaryText(store: DraftStore): () => void {
  const taken = readStored();
  store.setState({ diaryText: '' });
  return () => {
    if (readStored() === taken) stored.remove(getAuthUid());
  };
}
