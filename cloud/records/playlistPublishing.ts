import type { Queries } from '../contract';

interface Edition {
  id: string;
  revision_no: number;
}

/** Copies the playlist into the library, or updates its copy, and shows it on the publisher's page. */
export async function publishPlaylist(
  rows: Queries,
  playlistId: string,
  name: string,
  description: string | null,
) {
  const edition = await rows.one<Edition>(
    `insert into playlist_library as copy
        (playlist_id, publisher_id, name, description, cover_url, published_at, created_at)
      select id, owner_id, $2, $3, cover_url, clock_timestamp(), clock_timestamp() from playlists where id = $1
      on conflict (playlist_id) do update set
        name = excluded.name, description = excluded.description, cover_url = excluded.cover_url,
        published_at = excluded.published_at, revision_no = copy.revision_no + 1
      returning id, revision_no`,
    [playlistId, name, description],
  );
  const { id, revision_no } = edition!;
  await rows.query('delete from playlist_library_songs where playlist_id = $1', [id]);
  const songs = await rows.query(
    `insert into playlist_library_songs (playlist_id, music_id, place)
      select $1, item.library_id, row_number() over (order by min(link.added_at))
      from playlist_songs link join music_vault_items item on item.id = link.vault_item_id
      where link.playlist_id = $2 group by item.library_id returning music_id`,
    [id, playlistId],
  );
  await upsertPlaylistWork(rows, id);
  return {
    library_playlist_id: id,
    song_count: songs.length,
    is_revision: revision_no > 1,
    revision_no,
  };
}

/** Creates or updates the work that represents a library playlist on the publisher's page. */
export async function upsertPlaylistWork(rows: Queries, libraryPlaylistId: string): Promise<void> {
  const changed = await rows.one(
    `update profile_works work set title = list.name, description = coalesce(list.description, ''),
        cover_url = list.cover_url, cover_thumbnail_url = list.cover_url
      from playlist_library list
      where list.id = $1 and work.target_type = 'playlist_library' and work.target_id = list.id::text
      returning work.id`,
    [libraryPlaylistId],
  );
  if (changed) return;
  await rows.query(
    `insert into profile_works
        (owner_id, work_type, title, description, cover_url, cover_thumbnail_url, source_table, source_id, created_at)
      select publisher_id, 'playlist', name, coalesce(description, ''), cover_url, cover_url, 'playlist_library',
        id::text, published_at
      from playlist_library where id = $1`,
    [libraryPlaylistId],
  );
}
