import { randomUuid } from '@/lib/crypto/randomUuid';
import { getCoversMap, placeCover, removeCover } from './diaryCovers';
import { currentDiaryList } from './diaryList';
import { sendUnsentMemos } from './unsentMemos';
import { getVoiceBlob } from './voiceCache';

/**
 * Stores a memo that was deleted on another device as a new one. It needs a new id, because the other device never takes
 * the deleted one again.
 */
export async function keepAsNewMemo(id: string): Promise<void> {
  const list = currentDiaryList();
  const entry = list.read().find((candidate) => candidate.id === id);
  if (!entry) return;
  const newId = randomUuid();
  const image = (await getCoversMap([id])).get(id);
  const cover = await placeCover({ id: newId, image });
  const storageKey = entry.storageKey ?? id;
  const isVoice = entry.kind === 'voice' && Boolean(entry.audioAssetId || (await getVoiceBlob(storageKey)));
  list.changeEntries((entries) =>
    entries.map((candidate) => {
      if (candidate.id !== id) return candidate;
      // The upload of a recording has no text, which follows as an edit.
      const fields = isVoice ? { storageKey, serverTexts: [''] } : { kind: undefined, textUnsent: undefined };
      return {
        ...candidate,
        ...cover,
        ...fields,
        id: newId,
        pendingSync: true,
        isDeletedElsewhere: undefined,
      };
    }),
  );
  sendUnsentMemos();
  await removeCover(id);
}
