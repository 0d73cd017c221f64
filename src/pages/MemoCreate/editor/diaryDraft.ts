import { userRecord } from '@/lib/storage/userRecord';
import { asText } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import type { EditorStore } from './state';

/** The unfinished diary text. It stays on the device until it is saved or cancelled. */
const stored = userRecord<string>({
  key: (authUid) => `memo_diary_draft_${authUid}`,
  parse: asText,
  isEmpty: (text) => !text,
});

export const readDiaryDraft = (): string => stored.read(getAuthUid()) ?? '';

export function writeDiaryText(store: EditorStore, diaryText: string): void {
  store.setState({ diaryText });
  stored.write(getAuthUid(), diaryText);
}

/**
 * Empties the sheet for the next text. Returns a function that removes the device's copy, to be called once
 * the memo is stored.
 */
export function takeDiaryText(store: EditorStore): () => void {
  const taken = readDiaryDraft();
  store.setState({ diaryText: '' });
  return () => {
    if (readDiaryDraft() === taken) stored.remove(getAuthUid());
  };
}
