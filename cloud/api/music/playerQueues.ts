import { z } from 'zod';
import type { RouteModule } from '../../contract';
import { field, readBody, readQuery } from '../../input';
import { requireProfile } from '../../requests';

const MAX_QUEUES_PER_SYNC = 15;
const MAX_TRACKS = 5000;
const MAX_MEGABYTES = 8;

const queueSchema = z.object({
  id: field.key,
  name: z.string().nullish(),
  kind: z.string().nullish(),
  tracks: z.array(z.unknown()).max(MAX_TRACKS),
  last_played_index: z.number().int().min(0).catch(0),
});

/** Play queues, synchronised between a user's devices. */
export const playerQueues: RouteModule = (routes, { db }) => {
  routes.get('/api/role/player-queues/list', async (c) => {
    const { profileId } = requireProfile(c);
    const { summary_only } = readQuery(c, { summary_only: z.stringbool().default(false) });
    const tracks = summary_only ? '' : ', tracks, last_played_index';
    const queues = await db.query(
      `select id, name, kind, jsonb_array_length(tracks) as song_count ${tracks}
        from player_queues where user_id = $1 order by updated_at desc, id`,
      [profileId],
    );
    return c.json({ ok: true, queues });
  });

  routes.get('/api/role/player-queues/:id', async (c) => {
    const { profileId } = requireProfile(c);
    const queue = await db.one(
      'select id, name, kind, tracks, last_played_index from player_queues where user_id = $1 and id = $2',
      [profileId, c.req.param('id')],
    );
    return c.json({ ok: true, queue });
  });

  /** Queues that the request doesn't name are kept, since another device may still be playing them. */
  routes.post('/api/role/player-queues/sync', async (c) => {
    const { profileId } = requireProfile(c);
    const { queues } = await readBody(
      c,
      { queues: z.array(queueSchema).max(MAX_QUEUES_PER_SYNC) },
      MAX_MEGABYTES,
    );
    await db.transaction(async (rows) => {
      for (const { id, name, kind, tracks, last_played_index: index } of queues) {
        await rows.query(
          `insert into player_queues (user_id, id, name, kind, tracks, last_played_index)
            values ($1, $2, $3, $4, $5, $6)
            on conflict (user_id, id) do update set name = excluded.name, kind = excluded.kind,
              tracks = excluded.tracks, last_played_index = excluded.last_played_index,
              updated_at = excluded.updated_at`,
          [profileId, id, name || '歌单', kind ?? null, JSON.stringify(tracks), index],
        );
      }
    });
    return c.json({ ok: true });
  });

  routes.delete('/api/role/player-queues/:id', async (c) => {
    const { profileId } = requireProfile(c);
    await db.query('delete from player_queues where user_id = $1 and id = $2', [
      profileId,
      c.req.param('id'),
    ]);
    return c.json({ ok: true });
  });
};
