/*
 * Serves the playlist library: a user's favourites, a playlist with its songs, the collect switch
 * and the play count. The routes share one query, which computes the favourite and song counts
 * from their tables on each read instead of storing them. Routes that name a playlist resolve it
 * first, so an unknown id ends in the same 404 before anything is changed.
 */
import type { Context } from 'hono';
import { type CloudEnv, type Family, type Queries, Refusal, requireProfile } from '../contract';
import { findSongs, playlistSongRow } from './librarySongs';
import { isUuid } from './workRows';

export interface LibraryPlaylist {
  id: string;
  name: string;
  [column: string]: unknown;
}

/** Published playlists; a favourite is a collected one, wherever it was collected. */
const PLAYLISTS = `
  select list.id, list.name, list.cover_url, list.description, list.publisher_id, list.tags, list.is_featured,
    list.sort_weight, list.play_count, list.published_at, list.created_at,
    person.display_name as publisher_name, coalesce(person.avatar_url, '') as publisher_avatar,
    favorites.count as favorite_count, favorites.count as subscribe_count,
    0 as recommend_count, 0 as share_count,
    (select count(*)::int from playlist_library_songs where playlist_id = list.id) as song_count
  from playlist_library list
  join user_profiles person on person.id = list.publisher_id
  cross join lateral (
    select count(*)::int as count from work_interactions
    where interaction_type = 'collect' and target_type = 'playlist_library' and target_id = list.id::text
  ) favorites`;

/**
 * The rest is appended straight after the joins, so it may begin with another join or with a where
 * clause. The shared part has no parameters, so numbering in the rest starts at $1.
 */
export const findPlaylists = (
  rows: Queries,
  rest: string,
  params: unknown[] = [],
): Promise<LibraryPlaylist[]> => rows.query<LibraryPlaylist>(`${PLAYLISTS} ${rest}`, params);

export const playlistLibrary: Family = (routes, { db }) => {
  // A malformed id skips the query and gets the same answer as an unknown one.
  async function publishedPlaylist(id: string): Promise<LibraryPlaylist> {
    const [found] = isUuid(id) ? await findPlaylists(db, 'where list.id = $1', [id]) : [];
    if (!found) throw new Refusal(404, '歌单不存在或已下架');
    return found;
  }

  const withSongs = async (list: LibraryPlaylist, now: number) => {
    const songs = await findSongs(
      db,
      `join playlist_library_songs link on link.music_id = song.id
        where link.playlist_id = $1 order by link.place`,
      [list.id],
    );
    // The order is renumbered from the position in the result, so stored places 2, 5 and 9 come
    // out as 0, 1 and 2.
    return {
      ...list,
      songs: songs.map((song, index) => ({ ...playlistSongRow(song, now), sort_order: index })),
    };
  };

  // Has to be registered before the route with a bare id, which would otherwise take "favorites"
  // for an id and answer 404.
  routes.get('/api/playlist-library/favorites', async (c) => {
    const { profileId } = requireProfile(c);
    // A missing size means 100, and others are brought into 1 to 100: "250" gives 100, while "0",
    // "-3" and "abc" give 1.
    const size = Math.min(100, Math.max(1, Math.trunc(Number(c.req.query('page_size') ?? 100)) || 1));
    // Pages count from 1, so page 3 with a size of 20 skips 40 rows. An unreadable page counts as
    // the first.
    const offset = (Math.max(1, Math.trunc(Number(c.req.query('page') ?? 1)) || 1) - 1) * size;
    // Loads the whole list of favourites, latest collected first, and cuts the page out
    // afterwards, so the total is simply its length.
    const found = await findPlaylists(
      db,
      `join work_interactions mine on mine.target_type = 'playlist_library' and mine.target_id = list.id::text
        where mine.interaction_type = 'collect' and mine.profile_id = $1 order by mine.created_at desc`,
      [profileId],
    );
    return c.json({ ok: true, data: found.slice(offset, offset + size), total: found.length });
  });

  routes.get('/api/playlist-library/work-detail/:id', async (c) => {
    const { profileId } = requireProfile(c);
    const id = c.req.param('id');
    // Owners see their own work in whatever state it is; others only if it is public and approved.
    // The work merely points to a playlist, which may itself be missing and then gives a 404 of
    // its own.
    const work = isUuid(id)
      ? await db.one<{ source_id: string }>(
          `select source_id from profile_works where id = $1 and target_type = 'playlist_library'
            and (owner_id = $2 or (visibility = 'public' and review_status = 'approved'))`,
          [id, profileId],
        )
      : null;
    if (!work) throw new Refusal(404, '作品不存在或暂不可见');
    return c.json({ ok: true, data: await withSongs(await publishedPlaylist(work.source_id), c.get('now')) });
  });

  routes.get('/api/playlist-library/:id', async (c) => {
    requireProfile(c);
    const list = await publishedPlaylist(c.req.param('id'));
    return c.json({ ok: true, data: await withSongs(list, c.get('now')) });
  });

  routes.get('/api/playlist-library/:id/favorited', async (c) => {
    const { profileId } = requireProfile(c);
    // Uses the id from the row rather than from the path, because the target is compared as text
    // and must have the stored spelling.
    const { id } = await publishedPlaylist(c.req.param('id'));
    // The select names no columns, since only the existence of a row counts.
    const mine = await db.one(
      `select from work_interactions where profile_id = $1 and interaction_type = 'collect'
        and target_type = 'playlist_library' and target_id = $2`,
      [profileId, id],
    );
    return c.json({ ok: true, favorited: mine !== null });
  });

  routes.post('/api/playlist-library/:id/favorite', async (c: Context<CloudEnv, '/:id'>) => {
    const { profileId } = requireProfile(c);
    const { id } = await publishedPlaylist(c.req.param('id'));
    // Works as a switch: if the delete finds a row, the playlist was a favourite and no longer is;
    // otherwise one is inserted. Calling it twice restores the first state, so a client shouldn't
    // blindly repeat it.
    const favorited = await db.transaction(async (rows) => {
      const removed = await rows.one(
        `delete from work_interactions where profile_id = $1 and interaction_type = 'collect'
          and target_type = 'playlist_library' and target_id = $2 returning id`,
        [profileId, id],
      );
      if (removed) return false;
      await rows.query(
        `insert into work_interactions (profile_id, interaction_type, target_type, target_id)
          values ($1, 'collect', 'playlist_library', $2)`,
        [profileId, id],
      );
      return true;
    });
    // Read again after the transaction, because the counts fetched with the first lookup don't
    // include this change.
    const { favorite_count, subscribe_count } = await publishedPlaylist(id);
    return c.json({ ok: true, favorited, favorite_count, subscribe_count });
  });

  routes.post('/api/playlist-library/:id/play', async (c) => {
    requireProfile(c);
    const { id } = await publishedPlaylist(c.req.param('id'));
    // The database does the addition, so plays that arrive together don't overwrite each other's
    // count.
    await db.query('update playlist_library set play_count = play_count + 1 where id = $1', [id]);
    return c.json({ ok: true });
  });
};
