import { HttpError, type Queries } from '../contract';
import { isUuid } from '../requests';
import { derivedFacts, findVaultSongs, type VaultSong, vaultAudio } from './vaultSongs';
import { visibleToViewer } from './workRows';

interface ListedSong extends VaultSong {
  link_id: string;
  owner_name: string;
  owner_avatar: string | null;
}

/** The songs of a user's own playlist, in the order in which they were added. */
export async function playlistSongs(rows: Queries, playlistId: string, now: number) {
  const songs = await findVaultSongs<ListedSong>(
    rows,
    now,
    `, link.id as link_id, person.display_name as owner_name, person.avatar_url as owner_avatar
      from playlist_songs link
      join music_vault_items item on item.id = link.vault_item_id
      left join music_library source on item.auto_saved and source.id = item.library_id
      join user_profiles person on person.id = coalesce(source.publisher_id, item.user_id)
      where link.playlist_id = $1 order by link.added_at, link.id`,
    [playlistId],
  );
  return songs.map((song, index) => ({
    publisher_name: song.owner_name,
    publisher_avatar: song.owner_avatar,
    ...song.metadata,
    ...derivedFacts(song),
    id: song.link_id,
    link_id: song.link_id,
    vault_item_id: song.id,
    library_id: song.library_id,
    title: song.title,
    audio_url: vaultAudio(song),
    sort_order: index,
  }));
}

/** The vault's song for the id of a vault song or of a published one, which is copied into the vault. */
async function vaultSongFor(rows: Queries, profileId: string, id: string, now: number): Promise<string> {
  if (!isUuid(id)) throw new HttpError(404, '歌曲不存在');
  const own = await rows.one<{ id: string; status: string }>(
    `select id, status from music_vault_items
      where user_id = $1 and (id = $2 or library_id = $2) and (status = 'saved' or expires_at > $3)
      order by id = $2 desc limit 1`,
    [profileId, id, new Date(now)],
  );
  if (own?.status === 'pending') throw new HttpError(409, '歌曲未入库，请先保存');
  if (own) return own.id;
  const copy = await rows.one<{ id: string }>(
    `insert into music_vault_items (user_id, title, library_id, auto_saved)
      select $1, title, id, true from music_library song where id = $2 and ${visibleToViewer('song', 'music_library')}
      returning id`,
    [profileId, id],
  );
  if (!copy) throw new HttpError(404, '歌曲不存在');
  return copy.id;
}

/** Adds the songs that aren't in the playlist yet; refuses if all of them are. */
export async function addSongs(
  rows: Queries,
  profileId: string,
  playlistId: string,
  ids: string[],
  now: number,
): Promise<void> {
  let added = 0;
  for (const id of ids) {
    // The clock counts milliseconds, in which several songs are added: each is still later than the one before.
    const link = await rows.one(
      `insert into playlist_songs (playlist_id, vault_item_id, added_at)
        select $1, $2, greatest(clock_timestamp(), max(added_at) + interval '1 microsecond')
        from playlist_songs where playlist_id = $1
        on conflict do nothing returning id`,
      [playlistId, await vaultSongFor(rows, profileId, id, now)],
    );
    if (link) added += 1;
  }
  if (added === 0) throw new HttpError(409, '歌曲已存在于歌单中');
}

/**
 * Removes a song by any of its ids. A copy from the library is also deleted from the vault when no playlist
 * contains it any more.
 */
export async function removeSong(rows: Queries, playlistId: string, id: string): Promise<void> {
  const removed =
    isUuid(id) &&
    (await rows.one<{ vault_item_id: string }>(
      `delete from playlist_songs link using music_vault_items item
        where link.playlist_id = $1 and item.id = link.vault_item_id
          and (link.id = $2 or item.id = $2 or item.library_id = $2)
        returning link.vault_item_id`,
      [playlistId, id],
    ));
  if (!removed) throw new HttpError(404, '歌曲不在歌单中');
  await dropUnusedCopies(rows, [removed.vault_item_id]);
}

export const dropUnusedCopies = (rows: Queries, vaultItemIds: string[]): Promise<unknown> =>
  rows.query(
    `delete from music_vault_items item where id = any ($1) and auto_saved
      and not exists (select from playlist_songs where vault_item_id = item.id)`,
    [vaultItemIds],
  );
