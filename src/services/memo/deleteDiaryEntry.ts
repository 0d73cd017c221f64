import { restDelete } from '@/services/api/backendRest';
import type { MemoItemMetadata } from '@/services/vault/model/vaultItem';
import { deleteVaultMemo, getVaultItemMetadata } from '@/services/vault/vaultItems';
import { removeCover } from './diaryCovers';
import { currentDiaryList } from './diaryList';
import { loadDiaryEntries } from './diaryStore';
import type { DiaryEntry } from './model/diaryEntry';
import { forgetUnsentMemo } from './unsentMemos';

/** Best effort. Image and audio assets are kept, because other memos may refer to them. */
function deleteCropAndNote({ image_crop_id: cropId, text_note_id: noteId }: MemoItemMetadata): void {
  if (cropId) restDelete('vault_image_crops', { id: `eq.${cropId}` }).catch(() => {});
  if (noteId) restDelete('vault_text_notes', { id: `eq.${noteId}` }).catch(() => {});
}

/**
 * Deletes a memo on the server, then on the device. If the server refuses, nothing changes. Resolves to the
 * remaining entries.
 */
export async function deleteDiaryEntry(id: string): Promise<DiaryEntry[]> {
  const list = currentDiaryList();
  const metadata = await getVaultItemMetadata(id).catch((error) => {
    console.warn('[diary-store] cascade: read metadata failed:', error);
    return null;
  });
  await deleteVaultMemo(id);
  if (metadata) deleteCropAndNote(metadata);
  if (list.read().find((entry) => entry.id === id)?.hasCover) await removeCover(id);
  list.mutateEntries((entries) => entries.filter((entry) => entry.id !== id));
  list.addTombstone(id);
  void forgetUnsentMemo(id);
  return loadDiaryEntries();
}
