/*
 * Saves texts under their owner and SHA-256 hash, and reads them back by id.
 */
import { sha256Text } from '@/lib/crypto/hash';
import { deduplicatedRows, findById, insertRow, requireProfileId } from './rows';

export interface VaultTextNote {
  id: string;
  user_id: string;
  body: string;
  content_hash: string;
  /** In UTF-16 code units. */
  char_count: number;
}

const TABLE = 'vault_text_notes';
/**
 * Created once for the module, because simultaneous saves find each other through the map it
 * holds.
 */
const findOrCreate = deduplicatedRows<VaultTextNote>(TABLE);

/** A user's identical texts share one note. */
export async function saveVaultTextNote(text?: string | null): Promise<VaultTextNote> {
  // Null and undefined share the note of the empty text. Nothing is trimmed, so a trailing space
  // makes another note.
  const body = text ?? '';
  const profileId = await requireProfileId();
  const contentHash = await sha256Text(body);
  return findOrCreate({ profileId, contentHash }, () =>
    insertRow(TABLE, { user_id: profileId, body, content_hash: contentHash, char_count: body.length }),
  );
}

export const getVaultTextNote = (id: string): Promise<VaultTextNote | null> => findById(TABLE, id);
