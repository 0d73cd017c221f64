import type { Context } from 'hono';
import { type CloudEnv, HttpError, type RouteModule } from '../../contract';
import { interactionState, setInteraction, type Target } from '../../records/interactions';
import { findPlaylists, type LibraryPlaylist } from '../../records/libraryPlaylists';
import { findSongs, playlistSongRow } from '../../records/librarySongs';
import { visibleWork } from '../../records/workRows';
import { isUuid, pageOf, requireProfile, viewerIdOf } from '../../requests';

/** Favourites are stored as collected playlists. */
const favourite = (id: string): Target => ({ interaction: 'collect', type: 'playlist_library', id });

/** Older apps call this subscribing. */
const FAVOURITE_NAMES = [
  { toggle: 'favorite', state: 'favorited' },
  { toggle: 'subscribe', state: 'subscribed' },
];

export const playlistLibrary: RouteModule = (routes, { db }) => {
  async function publishedPlaylist(c: Context<CloudEnv>, id = c.req.param('id')): Promise<LibraryPlaylist> {
    const { profileId } = requireProfile(c);
    const [found] = isUuid(id) ? await findPlaylists(db, profileId, 'where list.id = $2', [id]) : [];
    if (!found) throw new HttpError(404, '歌单不存在或已下架');
    return found;
  }

  const withSongs = async (c: Context<CloudEnv>, list: LibraryPlaylist) => {
    const songs = await findSongs(
      db,
      viewerIdOf(c),
      `join playlist_library_songs link on link.music_id = song.id
        where link.playlist_id = $2 order by link.place`,
      [list.id],
    );
    return {
      ...list,
      songs: songs.map((song, index) => ({ ...playlistSongRow(song, c.get('now')), sort_order: index })),
    };
  };

  routes.get('/api/playlist-library/favorites', async (c) => {
    const { profileId } = requireProfile(c);
    const { limit, offset } = pageOf(c, { defaultLimit: 100 });
    const found = await findPlaylists(
      db,
      profileId,
      `join work_interactions mine on mine.target_type = 'playlist_library' and mine.target_id = list.id::text
        where mine.interaction_type = 'collect' and mine.profile_id = $1
        order by mine.created_at desc, list.id`,
    );
    return c.json({ ok: true, data: found.slice(offset, offset + limit), total: found.length });
  });

  routes.get('/api/playlist-library/work-detail/:id', async (c) => {
    const { profileId } = requireProfile(c);
    const work = await visibleWork(db, c.req.param('id'), profileId);
    if (work?.work_type !== 'playlist' || !work.source_id) throw new HttpError(404, '作品不存在或暂不可见');
    return c.json({ ok: true, data: await withSongs(c, await publishedPlaylist(c, work.source_id)) });
  });

  routes.get('/api/playlist-library/:id', async (c) => {
    return c.json({ ok: true, data: await withSongs(c, await publishedPlaylist(c)) });
  });

  for (const { toggle, state } of FAVOURITE_NAMES) {
    routes.get(`/api/playlist-library/:id/${state}`, async (c) => {
      const { profileId } = requireProfile(c);
      const { id } = await publishedPlaylist(c);
      const { active } = await interactionState(db, profileId, favourite(id));
      return c.json({ ok: true, [state]: active });
    });

    routes.post(`/api/playlist-library/:id/${toggle}`, async (c) => {
      const { profileId } = requireProfile(c);
      const { id } = await publishedPlaylist(c);
      const favorited = await db.transaction(async (rows) => {
        const { active } = await interactionState(rows, profileId, favourite(id));
        await setInteraction(rows, profileId, favourite(id), !active);
        return !active;
      });
      const { favorite_count, subscribe_count } = await publishedPlaylist(c);
      return c.json({ ok: true, [state]: favorited, favorite_count, subscribe_count });
    });
  }

  routes.post('/api/playlist-library/:id/play', async (c) => {
    const { id } = await publishedPlaylist(c);
    await db.query('update playlist_library set play_count = play_count + 1 where id = $1', [id]);
    return c.json({ ok: true });
  });
};
