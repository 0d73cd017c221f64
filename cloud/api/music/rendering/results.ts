import type { Queries } from '../../../contract';
import { requireOwnedRow } from '../../../records/requireOwnedRow';
import { derivedFacts, type VaultSong, vaultAudio, vaultMetadata } from '../../../records/vaultSongs';
import type { Owner } from '../../../requests';

/** The owner's vault items whose metadata contain `facts`, newest first. */
export const findByMetadata = (rows: Queries, { profileId }: Owner, facts: object): Promise<VaultSong[]> =>
  rows.query<VaultSong>(
    'select * from music_vault_items where user_id = $1 and metadata @> $2::jsonb order by created_at desc, id',
    [profileId, JSON.stringify(facts)],
  );

export const ownVaultSong = (rows: Queries, owner: Owner, id: string): Promise<VaultSong> =>
  requireOwnedRow<VaultSong>(rows, 'music_vault_items', owner, id, '歌曲不存在');

/** The `source_song` of a result. A source that was deleted from the vault meanwhile is no error. */
export async function sourceSongOf(rows: Queries, { profileId }: Owner, id: string | null | undefined) {
  const song = await rows.one<VaultSong>(
    'select * from music_vault_items where id::text = $1 and user_id = $2',
    [id ?? '', profileId],
  );
  if (!song) return undefined;
  return { title: song.title, is_instrumental: song.metadata.is_instrumental, ...derivedFacts(song) };
}

export const savedSongReply = (song: VaultSong) => ({
  item_id: song.id,
  title: song.title,
  audio_url: vaultAudio(song),
  metadata: vaultMetadata(song),
});
