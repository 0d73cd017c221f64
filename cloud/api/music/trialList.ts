import { HttpError, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { visibleToViewer } from '../../records/workRows';
import { requireProfile } from '../../requests';

const MAX_TRACKS = 50;

/** The songs that a user has tried, stored as the app sends them, and listed with their present titles and covers. */
export const trialList: RouteModule = (routes, { db }) => {
  routes.get('/api/role/trial/list', async (c) => {
    const { profileId } = requireProfile(c);
    const found = await db.query<{ track: unknown }>(
      `select track || coalesce(present, '{}') as track
        from trial_tracks left join lateral (
          select jsonb_strip_nulls(jsonb_build_object(
            'title', title, 'coverImage', cover, 'coverThumbnail', coalesce(thumbnail, cover))) as present
          from (
            select 1 as rank, title, metadata ->> 'cover_image' as cover, metadata ->> 'cover_thumbnail' as thumbnail
            from music_vault_items where user_id = $1 and id::text = any (ids)
            union all
            select 2, title, cover_image_url, null from music_library song
            where id::text = any (ids) and ${visibleToViewer('song', 'music_library')}
          ) song order by rank limit 1
        ) known on true
        where user_id = $1 order by place`,
      [profileId],
    );
    return c.json({ ok: true, tracks: found.map((row) => row.track) });
  });

  routes.post('/api/role/trial/add', async (c) => {
    const { profileId } = requireProfile(c);
    const { track } = await readBody(c, { track: field.object });
    const ids = [track.id, track.libraryId, track.vaultItemId].filter(
      (id) => field.key.safeParse(id).success,
    );
    if (ids.length === 0) throw new HttpError(400, '请求格式错误');
    await db.transaction(async (rows) => {
      const values = [profileId, ids, JSON.stringify(track)];
      // The app sends a song again at each play, and whenever it has learnt more details.
      const known = await rows.one(
        'update trial_tracks set ids = $2, track = $3 where user_id = $1 and ids && $2 returning place',
        values,
      );
      if (known) return;
      await rows.query('insert into trial_tracks (user_id, ids, track) values ($1, $2, $3)', values);
      await rows.query(
        `delete from trial_tracks where user_id = $1 and place not in (
          select place from trial_tracks where user_id = $1 order by place desc limit ${MAX_TRACKS})`,
        [profileId],
      );
    });
    return c.json({ ok: true });
  });

  routes.delete('/api/role/trial/:id', async (c) => {
    const { profileId } = requireProfile(c);
    await db.query('delete from trial_tracks where user_id = $1 and $2 = any (ids)', [
      profileId,
      c.req.param('id'),
    ]);
    return c.json({ ok: true });
  });
};
