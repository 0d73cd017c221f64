import type { Queries } from '../contract';
import { findSongs, playlistSongRow } from './librarySongs';

export interface VaultSong {
  id: string;
  user_id: string;
  title: string;
  status: 'saved' | 'pending';
  library_id: string | null;
  auto_saved: boolean;
  metadata: Record<string, unknown>;
  created_at: Date;
  updated_at: Date;
}

/** Songs of one vault that `rest` names and orders; those taken over from the library tell what it says today. */
export async function findVaultSongs<Song extends VaultSong = VaultSong>(
  rows: Queries,
  now: number,
  rest: string,
  params: unknown[],
): Promise<Song[]> {
  const items = await rows.query<Song>(`select item.* ${rest}`, params);
  const taken = items.filter((item) => item.auto_saved && item.library_id).map((item) => item.library_id);
  const songs = taken.length
    ? await findSongs(rows, items[0]!.user_id, 'where song.id = any ($2)', [taken])
    : [];
  const byId = new Map(songs.map((song) => [song.id, playlistSongRow(song, now)]));
  return items.map((item) => {
    const song = item.auto_saved ? byId.get(item.library_id ?? '') : undefined;
    return song ? { ...item, metadata: { ...song, ...item.metadata } } : item;
  });
}

/** What a song's metadata says beside what its maker wrote there. */
export const vaultMetadata = ({ metadata, status, library_id, auto_saved }: VaultSong) => ({
  ...metadata,
  status,
  ...(library_id && { library_id, published: !auto_saved }),
  ...(auto_saved && { auto_saved_from_library: true }),
});

export const vaultAudio = ({ metadata, status }: VaultSong): string =>
  String((status === 'saved' ? metadata.audio_url : metadata.temp_url) ?? '');
