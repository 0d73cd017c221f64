/*
 * Stores and deletes memos under ids that the client chooses, and keeps the capacity count in step
 * with the rows. Phones may repeat a request or send it late, so both routes can be called again
 * without charging or refunding twice. `deleted_memos` links them: the deletion leaves a mark
 * there, and a first upload checks it before it writes.
 */
import { z } from 'zod';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, parseInput, readBody } from '../../input';
import { changeGridUsage } from '../../records/points';
import { requireProfile } from '../../requests';

/** A quarter of a slot. */
const MEMO_GRID_UNITS = 25;

const wasDeleted = (rows: Queries, profileId: string, id: string) =>
  rows.one('select 1 from deleted_memos where user_id = $1 and memo_id = $2', [profileId, id]);

/** Diary and voice memos. The app reads their rows directly, but writes here, where capacity is counted. */
export const memos: RouteModule = (routes, { db }) => {
  routes.put('/api/creative-vault/memo/:id', async (c) => {
    const { profileId } = requireProfile(c);
    const id = parseInput(field.uuid, c.req.param('id'));
    const memo = await readBody(c, {
      module: z.enum(['diary', 'voice']),
      title: field.text().nullish(),
      body: z.string().nullish(),
      metadata: field.object,
      created_at: z.string().optional(),
      is_new: z.boolean().optional(),
      replaced_text: z.string().optional(),
    });
    const { module, title, body, metadata, replaced_text } = memo;
    // The server's time is both the fallback and the upper limit for the date below: a missing or
    // unreadable `created_at` parses to NaN and becomes `now`, and a later one is cut to it.
    const now = c.get('now');
    // The phone's clock may be ahead.
    const writtenAt = Math.min(Date.parse(memo.created_at ?? '') || now, now);
    await db.transaction(async (rows) => {
      // `for update` locks an existing row until the transaction ends, so no other edit can slip
      // in between comparing the text and replacing it.
      const existing = await rows.one<{ user_id: string; body: string | null }>(
        'select user_id, body from creative_vault_items where id = $1 for update',
        [id],
      );
      // Compared with `undefined`, because an empty string is a valid old text.
      const isEdit = replaced_text !== undefined;
      // An existing memo must belong to the caller. A missing one is an error only for an edit;
      // otherwise it is created below.
      if (existing ? existing.user_id !== profileId : isEdit) throw new HttpError(404, '记录不存在');
      // A repeated first upload must undo neither an edit nor a deletion.
      if (memo.is_new && (existing || (await wasDeleted(rows, profileId, id)))) return;
      const current = existing?.body ?? '';
      if (isEdit && current !== replaced_text) {
        throw new HttpError(409, { code: 'TEXT_CHANGED', message: '文字已在别处修改', text: current });
      }
      if (!existing) await changeGridUsage(rows, profileId, MEMO_GRID_UNITS, now);
      // `$7`, the date of writing, fills both dates of a new row. An update leaves `created_at`
      // alone and sets `updated_at` to the server's time, `$8`.
      await rows.query(
        `insert into creative_vault_items (id, user_id, module, title, body, metadata, created_at, updated_at)
          values ($1, $2, $3, $4, $5, $6, $7, $7)
          on conflict (id) do update set module = $3, title = $4, body = $5, metadata = $6, updated_at = $8`,
        [
          ...[id, profileId, module, title ?? null, body ?? null, JSON.stringify(metadata)],
          ...[new Date(writtenAt), new Date(now)],
        ],
      );
    });
    return c.json({ ok: true });
  });

  // Also succeeds for a memo that was never uploaded: the app deletes its local copy only after this answer.
  routes.delete('/api/creative-vault/memo/:id', async (c) => {
    const { profileId } = requireProfile(c);
    const id = c.req.param('id');
    await db.transaction(async (rows) => {
      const deleted = await rows.one(
        'delete from creative_vault_items where id::text = $1 and user_id = $2 returning id',
        [id, profileId],
      );
      // Recorded even if no row was deleted, so that an upload arriving after its own deletion is
      // ignored.
      await rows.query(
        'insert into deleted_memos (user_id, memo_id) values ($1, $2) on conflict do nothing',
        [profileId, id],
      );
      // Depends on the row that was really deleted, so a repeat or a foreign id refunds nothing.
      if (deleted) await changeGridUsage(rows, profileId, -MEMO_GRID_UNITS, c.get('now'));
    });
    return c.json({ ok: true });
  });
};
