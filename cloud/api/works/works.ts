/*
 * Serves lists of works and single works, and lets owners edit or delete theirs. Reading is left
 * to the record functions, which are given the caller's profile along with the condition or id.
 * Edits and deletion share one path: in a single transaction it checks ownership, applies the
 * change, carries the texts over to the library and the vault, and reads the work back.
 */
import type { Context } from 'hono';
import { z } from 'zod';
import { type CloudEnv, HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody, readQuery } from '../../input';
import { removeWork } from '../../records/workRemoval';
import { IS_PUBLIC, listPublicWorks, listWorks, requireWork, visibleWork } from '../../records/workRows';
import { isUuid, pageOf, requireProfile } from '../../requests';

const workTitle = field.requiredText('作品标题', 100);
const workDescription = field.text(160);
const workType = z.enum(['music', 'image', 'mv', 'playlist']);

/** Matches only ids: other words at this place in the path are lists of works, or actions. */
const ONE_WORK = '/api/profile-works/:id{[0-9a-f-]{36}}';

/** Also updates the song or playlist itself, which the charts, the player and the owner's vault show. */
async function updateLibraryEntry(rows: Queries, workId: string): Promise<void> {
  // The table name is also the value of target_type, so a work can match at most one of the two
  // updates, and an image or MV neither. The names put into the SQL come from this list, not from
  // a request.
  for (const [table, nameColumn] of [
    ['music_library', 'title'],
    ['playlist_library', 'name'],
  ]) {
    // The entry's id is cast to text, not the target_id to the type of the id, since a target_id
    // need not have the form of such an id.
    await rows.query(
      `update ${table} entry set ${nameColumn} = work.title, description = work.description
        from profile_works work where work.id = $1 and work.target_type = $2 and work.target_id = entry.id::text`,
      [workId, table],
    );
  }
  // Only the title is carried to the vault item; the description stays with the work and its
  // library entry.
  await rows.query(
    `update music_vault_items item set title = work.title
      from profile_works work where work.id = $1 and work.work_type = 'music' and item.id::text = work.source_vault_item_id`,
    [workId],
  );
}

export const works: RouteModule = (routes, { db }) => {
  routes.get('/api/profile-works/mine', async (c) => {
    const { profileId } = requireProfile(c);
    return c.json({
      ok: true,
      data: await listWorks(db, profileId, 'w.owner_id = $1', [], pageOf(c, { defaultLimit: 60 })),
    });
  });

  routes.get('/api/profile-works/public', async (c) => {
    const { profileId } = requireProfile(c);
    const { work_type: type } = readQuery(c, { work_type: workType.optional() });
    return c.json({
      ok: true,
      data: await listPublicWorks(db, profileId, type ?? null, pageOf(c, { defaultLimit: 60 })),
    });
  });

  routes.get('/api/profile-works/users/:userId', async (c) => {
    const { profileId } = requireProfile(c);
    const userId = c.req.param('userId');
    // A malformed user id gives an empty list instead of an error. listWorks binds the caller as
    // $1, so the requested user is $2.
    const data = isUuid(userId)
      ? await listWorks(
          db,
          profileId,
          `w.owner_id = $2 and ${IS_PUBLIC}`,
          [userId],
          pageOf(c, { defaultLimit: 60 }),
        )
      : [];
    return c.json({ ok: true, data });
  });

  routes.get(ONE_WORK, async (c) => {
    const { profileId } = requireProfile(c);
    return c.json({ ok: true, data: await requireWork(db, c.req.param('id'), profileId) });
  });

  /** Applies `change` to one of the caller's works, and responds with the work. */
  const changeOwnWork = async (
    c: Context<CloudEnv, '/:id'>,
    change: (rows: Queries, id: string) => Promise<unknown>,
  ) => {
    const { profileId } = requireProfile(c);
    const id = c.req.param('id');
    const data = await db.transaction(async (rows) => {
      // Two refusals are kept apart: requireWork rejects a work that the caller can't see, and the
      // next line answers 403 for one that is visible but belongs to someone else.
      const work = await requireWork(rows, id, profileId);
      if (work.owner_id !== profileId) throw new HttpError(403, '只能管理自己的作品');
      await change(rows, id);
      // Has to follow the change, because it copies the title and description from the updated
      // row. After a deletion it finds no work and updates nothing.
      await updateLibraryEntry(rows, id);
      // visibleWork is used here instead of requireWork so that a deletion, which leaves nothing
      // to find, doesn't end in an error and undo itself.
      return visibleWork(rows, id, profileId);
    });
    return c.json({ ok: true, data });
  };

  routes.patch(`${ONE_WORK}/description`, async (c) => {
    // Checked before the body is read, so a caller without a profile is refused for that and not
    // for invalid input.
    requireProfile(c);
    const { description } = await readBody(c, { description: workDescription });
    return changeOwnWork(c, (rows, id) =>
      rows.query(
        `update profile_works set description = $2, metadata = metadata || jsonb_build_object(
            'work_intro_edit_count', coalesce((metadata ->> 'work_intro_edit_count')::int, 0) + 1)
          where id = $1`,
        [id, description],
      ),
    );
  });

  routes.patch(`${ONE_WORK}/manage`, async (c) => {
    requireProfile(c);
    const { title, description, visibility, publish_prompt, prompt } = await readBody(c, {
      title: workTitle.optional(),
      description: workDescription.optional(),
      visibility: z.enum(['public', 'private']).optional(),
      publish_prompt: z.boolean().optional(),
      prompt: field.text().optional(),
    });
    // JSON.stringify omits undefined fields, so the merge touches only what was sent:
    // publish_prompt true alone becomes {"prompt_public":true} and the stored prompt stays.
    const metadata = { prompt_public: publish_prompt, prompt };
    // A field that was not sent becomes null, and coalesce then keeps the stored value. An empty
    // description is not null and would replace the old one.
    return changeOwnWork(c, (rows, id) =>
      rows.query(
        `update profile_works set title = coalesce($2, title), description = coalesce($3, description),
            visibility = coalesce($4, visibility), metadata = metadata || $5::jsonb
          where id = $1`,
        [id, title ?? null, description ?? null, visibility ?? null, JSON.stringify(metadata)],
      ),
    );
  });

  // removeWork serves as the change itself, so deletion passes the same ownership check as the
  // edits.
  routes.delete(ONE_WORK, (c) => changeOwnWork(c, removeWork));
};
