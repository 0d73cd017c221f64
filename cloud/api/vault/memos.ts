import { z } from 'zod';
import { HttpError, type RouteModule } from '../../contract';
import { field, parseInput, readBody } from '../../input';
import { changeGridUsage } from '../../records/points';
import { requireProfile } from '../../requests';

/** A quarter of a slot. */
const MEMO_GRID_UNITS = 25;

/** Diary and voice memos. The app reads their rows directly, but writes here, where capacity is counted. */
export const memos: RouteModule = (routes, { db }) => {
  routes.put('/api/creative-vault/memo/:id', async (c) => {
    const { profileId } = requireProfile(c);
    const id = parseInput(field.uuid, c.req.param('id'));
    const { module, title, body, metadata, must_exist } = await readBody(c, {
      module: z.enum(['diary', 'voice']),
      title: field.text().nullish(),
      body: z.string().nullish(),
      metadata: field.object,
      must_exist: z.boolean().optional(),
    });
    const now = c.get('now');
    await db.transaction(async (rows) => {
      const existing = await rows.one('select user_id from creative_vault_items where id = $1', [id]);
      if (existing ? existing.user_id !== profileId : must_exist) throw new HttpError(404, '记录不存在');
      if (!existing) await changeGridUsage(rows, profileId, MEMO_GRID_UNITS, now);
      await rows.query(
        `insert into creative_vault_items (id, user_id, module, title, body, metadata, created_at, updated_at)
          values ($1, $2, $3, $4, $5, $6, $7, $7)
          on conflict (id) do update set module = $3, title = $4, body = $5, metadata = $6, updated_at = $7`,
        [id, profileId, module, title ?? null, body ?? null, JSON.stringify(metadata), new Date(now)],
      );
    });
    return c.json({ ok: true });
  });

  // Also succeeds for a memo that was never uploaded: the app deletes its local copy only after this answer.
  routes.delete('/api/creative-vault/memo/:id', async (c) => {
    const { profileId } = requireProfile(c);
    await db.transaction(async (rows) => {
      const deleted = await rows.one(
        'delete from creative_vault_items where id::text = $1 and user_id = $2 returning id',
        [c.req.param('id'), profileId],
      );
      if (deleted) await changeGridUsage(rows, profileId, -MEMO_GRID_UNITS, c.get('now'));
    });
    return c.json({ ok: true });
  });
};
