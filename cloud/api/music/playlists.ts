import type { Context } from 'hono';
import { z } from 'zod';
import { type CloudEnv, HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { publishPlaylist } from '../../records/playlistPublishing';
import { addSongs, dropUnusedCopies, playlistSongs, removeSong } from '../../records/playlistSongs';
import { isUuid, pageOf, requireProfile } from '../../requests';

const playlistName = field.requiredText('歌单名称', 100);
const playlistDescription = field.text().nullish();
const MAX_SONGS_PER_CALL = 500;

interface PlaylistRow {
  id: string;
  name: string;
  kind: string | null;
  cover_url: string | null;
  description: string | null;
  song_count: number;
  [column: string]: unknown;
}

const PLAYLISTS = `
  select list.*, songs.count as song_count, songs.blocked is null and songs.count > 0 as publish_eligible,
    songs.blocked as publish_blocked_song_title,
    case when copy.id is null then null
      when greatest(list.updated_at, songs.changed) > copy.published_at then 'pending_update'
      else 'approved' end as published_status
  from playlists list
  left join playlist_library copy on copy.playlist_id = list.id
  cross join lateral (
    select count(*)::int as count, max(link.added_at) as changed,
      min(item.title) filter (where item.library_id is null) as blocked
    from playlist_songs link join music_vault_items item on item.id = link.vault_item_id
    where link.playlist_id = list.id
  ) songs`;

const listed = (list: PlaylistRow) => ({
  ...list,
  metadata: { song_count: list.song_count, description: list.description, cover_url: list.cover_url },
});

/** The caller's own playlists. */
export const playlists: RouteModule = (routes, { db }) => {
  async function ownPlaylist(rows: Queries, c: Context<CloudEnv>): Promise<PlaylistRow> {
    const { profileId } = requireProfile(c);
    const id = c.req.param('id') ?? '';
    const found = isUuid(id)
      ? await rows.one<PlaylistRow>(`${PLAYLISTS} where list.id = $1 and list.owner_id = $2`, [id, profileId])
      : null;
    if (!found) throw new HttpError(404, '歌单不存在');
    return found;
  }

  const withSongs = async (rows: Queries, c: Context<CloudEnv>) => {
    const list = listed(await ownPlaylist(rows, c));
    return { ...list, songs: await playlistSongs(rows, list.id, c.get('now')) };
  };

  routes.get('/api/role/playlist/list', async (c) => {
    const { profileId } = requireProfile(c);
    const { limit, offset } = pageOf(c, { allByDefault: true });
    // The playlist of liked songs is created on first use.
    await db.query(
      `insert into playlists (owner_id, name, kind) values ($1, '喜欢', 'liked') on conflict do nothing`,
      [profileId],
    );
    const found = await db.query<PlaylistRow>(
      `${PLAYLISTS} where list.owner_id = $1
        order by list.kind nulls last, list.created_at desc, list.id limit $2 offset $3`,
      [profileId, limit + 1, offset],
    );
    return c.json({ ok: true, items: found.slice(0, limit).map(listed), has_more: found.length > limit });
  });

  routes.post('/api/role/playlist/create', async (c) => {
    const { profileId } = requireProfile(c);
    const { name, description } = await readBody(c, { name: playlistName, description: playlistDescription });
    const made = await db.one<PlaylistRow>(
      'insert into playlists (owner_id, name, description) values ($1, $2, $3) returning *',
      [profileId, name, description ?? null],
    );
    return c.json({ ok: true, playlist: { ...listed({ ...made!, song_count: 0 }), songs: [] } });
  });

  routes.get('/api/role/playlist/:id', async (c) => c.json({ ok: true, playlist: await withSongs(db, c) }));

  routes.patch('/api/role/playlist/:id', async (c) => {
    requireProfile(c);
    const { name, description, cover_url } = await readBody(c, {
      name: playlistName.optional(),
      description: playlistDescription,
      cover_url: field.url.nullish(),
    });
    const playlist = await db.transaction(async (rows) => {
      const { id, kind } = await ownPlaylist(rows, c);
      if (kind === 'liked' && name !== undefined) throw new HttpError(403, '喜欢的歌单不能改名');
      await rows.query(
        `update playlists set name = coalesce($2, name), description = coalesce($3, description),
            cover_url = coalesce($4, cover_url), updated_at = clock_timestamp() where id = $1`,
        [id, name ?? null, description ?? null, cover_url ?? null],
      );
      return withSongs(rows, c);
    });
    return c.json({ ok: true, playlist });
  });

  routes.delete('/api/role/playlist/:id', async (c) => {
    await db.transaction(async (rows) => {
      const { id, kind } = await ownPlaylist(rows, c);
      if (kind === 'liked') throw new HttpError(403, '喜欢的歌单不能删除');
      const songs = await rows.query<{ vault_item_id: string }>(
        'delete from playlist_songs where playlist_id = $1 returning vault_item_id',
        [id],
      );
      await rows.query('delete from playlists where id = $1', [id]);
      await dropUnusedCopies(
        rows,
        songs.map((song) => song.vault_item_id),
      );
    });
    return c.json({ ok: true });
  });

  routes.post('/api/role/playlist/:id/songs', async (c) => {
    const { profileId } = requireProfile(c);
    const body = await readBody(c, {
      vault_item_ids: z.array(field.key).max(MAX_SONGS_PER_CALL, `一次最多添加 ${MAX_SONGS_PER_CALL} 首歌曲`),
    });
    const ids = [...new Set(body.vault_item_ids)];
    if (ids.length === 0) throw new HttpError(400, '请选择歌曲');
    const songs = await db.transaction(async (rows) => {
      const { id } = await ownPlaylist(rows, c);
      await addSongs(rows, profileId, id, ids, c.get('now'));
      return playlistSongs(rows, id, c.get('now'));
    });
    return c.json({ ok: true, songs, song_count: songs.length });
  });

  routes.delete('/api/role/playlist/:id/songs/:songId', async (c) => {
    await db.transaction(async (rows) => {
      const { id } = await ownPlaylist(rows, c);
      await removeSong(rows, id, c.req.param('songId'));
      await rows.query('update playlists set updated_at = clock_timestamp() where id = $1', [id]);
    });
    return c.json({ ok: true });
  });

  routes.post('/api/role/playlist/:id/publish', async (c) => {
    requireProfile(c);
    const { title, description } = await readBody(c, {
      title: playlistName.optional(),
      description: playlistDescription,
    });
    const published = await db.transaction(async (rows) => {
      const list = await ownPlaylist(rows, c);
      if (list.kind === 'liked') throw new HttpError(403, '喜欢的歌单不能发布');
      if (list.song_count === 0) throw new HttpError(422, '歌单还没有歌曲');
      if (!list.publish_eligible) {
        throw new HttpError(422, `歌曲《${list.publish_blocked_song_title}》尚未发布，暂不能发布歌单`);
      }
      return publishPlaylist(rows, list.id, title ?? list.name, description ?? list.description);
    });
    return c.json({ ok: true, ...published });
  });
};
