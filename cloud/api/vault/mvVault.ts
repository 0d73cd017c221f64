/*
 * Lists, publishes, downloads and deletes the MVs and clips of a user's vault. Publishing copies
 * an item into `profile_works` and stores the item's id there; this link marks the item as
 * published in the list and blocks both a second publication and its deletion. Each route that
 * takes an id goes through `ownMv` first, so items of other users are answered with 404. Deletion
 * returns the capacity that the item's category takes.
 */
import { z } from 'zod';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody, readQuery } from '../../input';
import { changeGridUsage } from '../../records/points';
import { requireOwnedRow } from '../../records/requireOwnedRow';
import { listedMv, MV_GRID_UNITS, type VaultMv, worksOfMv } from '../../records/vaultMvs';
import { type Owner, pageOf, requireProfile } from '../../requests';

const ownMv = (rows: Queries, owner: Owner, id: string) =>
  requireOwnedRow<VaultMv>(rows, 'mv_vault_items', owner, id, 'MV不存在');

/** What the vault stores of an MV for its owner only. */
const PRIVATE_DETAILS = [
  'video_prompt',
  'source_background_image_url',
  'source_background_title',
  'project_title',
];

/** The MVs and clips in a user's vault. */
export const mvVault: RouteModule = (routes, { db }) => {
  routes.get('/api/mv-video-generation/vault', async (c) => {
    const { profileId } = requireProfile(c);
    const { category } = readQuery(c, { category: z.enum(['mv_works', 'mv_materials']) });
    const { limit, offset } = pageOf(c, { allByDefault: true });
    // The left join keeps unpublished items, with a null `work_id`. The item id is cast because
    // the work stores it as text. One row beyond the limit is read to learn whether more follow,
    // and the slice below drops it again.
    const found = await db.query<VaultMv & { work_id: string | null }>(
      `select item.*, work.id as work_id from mv_vault_items item
        left join profile_works work on work.owner_id = item.user_id and work.source_vault_item_id = item.id::text
        where item.user_id = $1 and item.category = $2
        order by item.created_at desc, item.id limit $3 offset $4`,
      [profileId, category, limit + 1, offset],
    );
    const items = found.slice(0, limit).map((item) => listedMv(item, item.work_id));
    return c.json({ ok: true, items, has_more: found.length > limit });
  });

  routes.post('/api/mv-video-generation/publish', async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, {
      item_id: field.key,
      title: field.requiredText('标题', 100),
      description: field.text(2000).default(''),
      visibility: z.enum(['public', 'private']).default('public'),
    });
    // The check for an earlier publication and the insert share one transaction, and a refusal
    // leaves nothing behind.
    const work = await db.transaction(async (rows) => {
      const item = await ownMv(rows, owner, body.item_id);
      if ((await worksOfMv(rows, item)).length > 0) throw new HttpError(409, '该MV已发布');
      // `- $10::text[]` removes the private keys from the metadata before it is stored, because a
      // work can be shown to others: `video_prompt`, for example, stays in the vault only. A new
      // private detail has to be added to `PRIVATE_DETAILS`, or publishing will copy it. The work
      // has its own title and description, but points to the same video and poster URLs as the
      // item.
      return rows.one<{ id: string }>(
        `insert into profile_works (owner_id, work_type, title, description, visibility, media_url, cover_url,
            source_vault_item_id, metadata, created_at)
          values ($1, 'mv', $2, $3, $4, $5, $6, $7, $8::jsonb - $10::text[], $9) returning id`,
        [
          owner.profileId,
          body.title,
          body.description,
          body.visibility,
          item.video_url,
          item.poster_url,
          item.id,
          JSON.stringify(listedMv(item).metadata),
          new Date(c.get('now')),
          PRIVATE_DETAILS,
        ],
      );
    });
    return c.json({ ok: true, profile_work_id: work!.id });
  });

  routes.get('/api/creative-vault/mv/:id/usages', async (c) => {
    // `ownMv` is awaited first, so the usages are looked up only for an item of the caller.
    const usages = await worksOfMv(db, await ownMv(db, requireProfile(c), c.req.param('id')));
    return c.json({ ok: true, usages, can_delete: usages.length === 0 });
  });

  routes.get('/api/creative-vault/mv/:id/download', async (c) => {
    const { id, video_url } = await ownMv(db, requireProfile(c), c.req.param('id'));
    // Takes the extension at the very end of the URL: `clip.webm` gives `webm`. If the URL ends
    // differently, as in `clip.webm?x=1`, nothing matches and `mp4` is assumed. The result is used
    // for both the file name and the MIME type.
    const format = /\.(\w+)$/.exec(video_url)?.[1] ?? 'mp4';
    return c.json({
      ok: true,
      download_url: video_url,
      file_name: `vesaro-mv-${id}.${format}`,
      mime_type: `video/${format}`,
    });
  });

  routes.delete('/api/creative-vault/mv/:id', async (c) => {
    const owner = requireProfile(c);
    await db.transaction(async (rows) => {
      const item = await ownMv(rows, owner, c.req.param('id'));
      // A published work refers to its vault item, so the item must stay as long as the work
      // exists. The code in the error lets the app tell this case from other conflicts.
      if ((await worksOfMv(rows, item)).length > 0) {
        throw new HttpError(409, { code: 'MV_MATERIAL_IN_USE', message: '该MV已发布为作品' });
      }
      await rows.query('delete from mv_vault_items where id = $1', [item.id]);
      // The amount depends on the category, which is taken from the row read before the deletion.
      // As both steps share the transaction, a failed refund also restores the row.
      await changeGridUsage(rows, owner.profileId, -MV_GRID_UNITS[item.category], c.get('now'));
    });
    return c.json({ ok: true });
  });
};
