import type { Queries } from '../../../contract';
import { inheritedLyrics } from '../../../records/songLyrics';
import {
  derivedFacts,
  findVaultSong,
  type VaultSong,
  vaultAudio,
  vaultMetadata,
} from '../../../records/vaultSongs';
import type { Owner } from '../../../requests';

/** The owner's vault items whose metadata contain `facts`, newest first. */
export const findByMetadata = (rows: Queries, { profileId }: Owner, facts: object): Promise<VaultSong[]> =>
  rows.query<VaultSong>(
    'select * from music_vault_items where user_id = $1 and metadata @> $2::jsonb order by created_at desc, id',
    [profileId, JSON.stringify(facts)],
  );

/**
 * What a result keeps of the song that it was made from, or of a `part` of it. A source that was deleted from
 * the vault meanwhile is no error.
 */
export async function factsOfSource(
  rows: Queries,
  { profileId }: Owner,
  id: string | null | undefined,
  now: number,
  part?: { startMs: number; endMs: number },
) {
  const song = await findVaultSong(rows, profileId, id, now);
  if (!song) return {};
  const lyrics = inheritedLyrics(song.metadata, part);
  return {
    ...lyrics,
    source_song: { title: song.title, is_instrumental: lyrics.is_instrumental, ...derivedFacts(song) },
  };
}

export const savedSongReply = (song: VaultSong) => ({
  item_id: song.id,
  title: song.title,
  audio_url: vaultAudio(song),
  metadata: vaultMetadata(song),
});
