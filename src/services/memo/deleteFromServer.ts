import { restDelete } from '@/services/api/backendRest';
import type { MemoItemMetadata } from '@/services/vault/model/vaultItem';
import { deleteVaultMemo, getVaultItemMetadata } from '@/services/vault/vaultItems';

/** Best effort. Image and audio assets are kept, because other memos may refer to them. */
function deleteCropAndNote({ image_crop_id: cropId, text_note_id: noteId }: MemoItemMetadata): void {
  if (cropId) restDelete('vault_image_crops', { id: `eq.${cropId}` }).catch(() => {});
  if (noteId) restDelete('vault_text_notes', { id: `eq.${noteId}` }).catch(() => {});
}

/** Deletes the memo's row and what belongs only to it. Succeeds if there is none. */
export async function deleteMemoFromServer(id: string): Promise<void> {
  const metadata = await getVaultItemMetadata(id).catch((error) => {
    console.warn('[diary-store] cascade: read metadata failed:', error);
    return null;
  });
  await deleteVaultMemo(id);
  if (metadata) deleteCropAndNote(metadata);
}
