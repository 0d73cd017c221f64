/*
 * Lets a profile like or collect works and library entries, lists what it has marked, and tells
 * owners who marked their works. A request is first resolved to a target, so that a work and the
 * library entry it shows lead to the same mark. The lists go the opposite way and find works
 * through the target columns that the marks refer to. Changes run in a transaction that checks,
 * writes and then reads the resulting state.
 */
import { z } from 'zod';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, parseInput, readBody, readQuery } from '../../input';
import { interactionState, setInteraction, type Target } from '../../records/interactions';
import { IS_PUBLIC, listWorks, requireWork } from '../../records/workRows';
import { pageOf, requireProfile } from '../../requests';

const interactionType = z.enum(['like', 'collect']);

/**
 * The status route reads this shape from the query, and the changing route from the body together
 * with `enabled`.
 */
const targetSchema = z.object({
  interaction_type: interactionType,
  target_type: z.enum(['profile_work', 'music_library', 'playlist_library']),
  target_id: field.key,
});

/** A work that shows a published song or playlist shares the likes of that library entry. */
async function targetOf(
  rows: Queries,
  profileId: string,
  { interaction_type, target_type, target_id }: z.infer<typeof targetSchema>,
): Promise<Target> {
  if (target_type !== 'profile_work') {
    return { interaction: interaction_type, type: target_type, id: target_id };
  }
  // Refuses a work that the caller may not see, so knowing the id of a private work is not enough
  // to like it.
  const work = await requireWork(rows, target_id, profileId);
  const target = await rows.one<{ type: string; id: string }>(
    'select target_type as type, target_id as id from profile_works where id = $1',
    [work.id],
  );
  return { interaction: interaction_type, ...target! };
}

/** A song or playlist counts as hidden when the work that shows it is hidden. */
async function rejectHidden(rows: Queries, profileId: string, { type, id }: Target): Promise<void> {
  // IS_PUBLIC is SQL that refers to the alias w, so the table has to keep that name here. The
  // owner is exempt, and an entry that no work shows yields no row and passes.
  const hidden = await rows.one(
    `select id from profile_works w
      where w.target_type = $2 and w.target_id = $3 and w.owner_id <> $1 and not (${IS_PUBLIC})`,
    [profileId, type, id],
  );
  if (hidden) throw new HttpError(404, '作品不存在或暂不可见');
}

export const workInteractions: RouteModule = (routes, { db }) => {
  routes.get('/api/profile-works/interactions/status', async (c) => {
    const { profileId } = requireProfile(c);
    const target = await targetOf(db, profileId, readQuery(c, targetSchema.shape));
    return c.json({ ok: true, ...(await interactionState(db, profileId, target)) });
  });

  routes.post('/api/profile-works/interactions', async (c) => {
    const { profileId } = requireProfile(c);
    const body = await readBody(c, { ...targetSchema.shape, enabled: z.boolean() });
    const state = await db.transaction(async (rows) => {
      const target = await targetOf(rows, profileId, body);
      // A like can still be removed after the entry was hidden.
      if (body.enabled) await rejectHidden(rows, profileId, target);
      await setInteraction(rows, profileId, target, body.enabled);
      // Read within the same transaction, so the returned counts already include this change.
      return interactionState(rows, profileId, target);
    });
    return c.json({ ok: true, ...state });
  });

  // Has to stay below the status route: Hono tries handlers in the order of registration, and
  // `:type` would also match 'status' and reject it.
  routes.get('/api/profile-works/interactions/:type', async (c) => {
    const { profileId } = requireProfile(c);
    const type = parseInput(interactionType, c.req.param('type'));
    // One subquery serves as filter and as sort key: it is null for works that the caller has not
    // marked, and otherwise gives the time of marking. listWorks supplies the profile as $1, so
    // the type is $2.
    const markedAt = `(
      select i.created_at from work_interactions i where i.profile_id = $1 and i.interaction_type = $2
        and i.target_type = w.target_type and i.target_id = w.target_id)`;
    // A work that was hidden after being marked drops out of the list, except for its owner.
    const condition = `(w.owner_id = $1 or ${IS_PUBLIC}) and ${markedAt} is not null`;
    const page = pageOf(c, { defaultLimit: 60 });
    return c.json({ ok: true, data: await listWorks(db, profileId, condition, [type], page, markedAt) });
  });

  // Only likes and collections: comments are read from their threads.
  routes.get('/api/profile-works/interaction-notifications', async (c) => {
    const { profileId } = requireProfile(c);
    const { limit } = pageOf(c, { defaultLimit: 60 });
    // The caller's own marks are left out. Songs and playlists get a null action_path, because the
    // case expression has no branch for them.
    const found = await db.query<{ target_id: string }>(
      `select i.id, 'work_' || i.interaction_type as kind, w.work_type as target_type, w.id as target_id,
          w.title as target_title, i.created_at, coalesce(w.cover_thumbnail_url, w.cover_url) as target_thumbnail,
          jsonb_build_object('id', p.id, 'display_name', p.display_name, 'avatar_url', p.avatar_url) as actor,
          case w.work_type when 'image' then '/image-work/' || w.id when 'mv' then '/mv-work/' || w.id end
            as action_path
        from profile_works w
        join work_interactions i on i.target_type = w.target_type and i.target_id = w.target_id
        join user_profiles p on p.id = i.profile_id
        where w.owner_id = $1 and i.profile_id <> $1 order by i.created_at desc limit $2`,
      [profileId, limit],
    );
    // Loads the works in one query for the whole page. Three likes of one work give three
    // notifications that share one work, matched by id since the two results may differ in order.
    const works = await listWorks(db, profileId, 'w.id = any ($2)', [found.map((row) => row.target_id)]);
    const data = found.map((row) => ({
      ...row,
      target_work: works.find((work) => work.id === row.target_id),
    }));
    return c.json({ ok: true, data });
  });
};
