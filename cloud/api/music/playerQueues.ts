import { type Family, HttpError } from '../../contract';
import { isRecord } from '../../json';
import { jsonBody, requireProfile } from '../../requests';

const MOST_AT_ONCE = 15;

interface SentQueue {
  id: string;
  name?: unknown;
  kind?: unknown;
  tracks: unknown[];
  last_played_index?: unknown;
}

const isQueue = (value: unknown): value is SentQueue =>
  isRecord(value) && typeof value.id === 'string' && value.id !== '' && Array.isArray(value.tracks);

/** The lists that a person's player goes on with elsewhere. */
export const playerQueues: Family = (routes, { db }) => {
  routes.get('/api/role/player-queues/list', async (c) => {
    const { profileId } = requireProfile(c);
    const tracks = c.req.query('summary_only') === 'true' ? '' : ', tracks, last_played_index';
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

  /** Queues that aren't named stay as they are: another device may still play them. */
  routes.post('/api/role/player-queues/sync', async (c) => {
    const { profileId } = requireProfile(c);
    const { queues } = await jsonBody(c);
    if (!Array.isArray(queues) || queues.length > MOST_AT_ONCE || !queues.every(isQueue)) {
      throw new HttpError(400, '请求格式错误');
    }
    await db.transaction(async (rows) => {
      for (const { id, name, kind, tracks, last_played_index: index } of queues) {
        await rows.query(
          `insert into player_queues (user_id, id, name, kind, tracks, last_played_index)
            values ($1, $2, $3, $4, $5, $6)
            on conflict (user_id, id) do update set name = excluded.name, kind = excluded.kind,
              tracks = excluded.tracks, last_played_index = excluded.last_played_index,
              updated_at = excluded.updated_at`,
          [
            profileId,
            id,
            typeof name === 'string' && name ? name : '歌单',
            typeof kind === 'string' ? kind : null,
            JSON.stringify(tracks),
            Math.max(0, Math.trunc(Number(index)) || 0),
          ],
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
