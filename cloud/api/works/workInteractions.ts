import { type Family, HttpError, type Queries } from '../../contract';
import {
  type InteractionType,
  interactionState,
  setInteraction,
  type Target,
} from '../../records/interactions';
import { IS_PUBLIC, listWorks, requireWork } from '../../records/workRows';
import { jsonBody, pageOf, requireProfile } from '../../requests';

const targetTypes = ['profile_work', 'music_library', 'playlist_library'];

const isInteraction = (value: unknown): value is InteractionType => value === 'like' || value === 'collect';

/** What the request speaks of. A published song is liked as its entry in the library. */
async function targetOf(
  rows: Queries,
  profileId: string,
  { interaction_type, target_type, target_id }: Record<string, unknown>,
): Promise<Target> {
  if (
    !isInteraction(interaction_type) ||
    !targetTypes.includes(String(target_type)) ||
    typeof target_id !== 'string' ||
    !target_id
  ) {
    throw new HttpError(400, '请求格式错误');
  }
  if (target_type !== 'profile_work') {
    return { interaction: interaction_type, type: String(target_type), id: target_id };
  }
  const work = await requireWork(rows, target_id, profileId);
  const target = await rows.one<{ type: string; id: string }>(
    'select target_type as type, target_id as id from profile_works where id = $1',
    [work.id],
  );
  return { interaction: interaction_type, ...target! };
}

export const workInteractions: Family = (routes, { db }) => {
  routes.get('/api/profile-works/interactions/status', async (c) => {
    const { profileId } = requireProfile(c);
    const target = await targetOf(db, profileId, c.req.query());
    return c.json({ ok: true, ...(await interactionState(db, profileId, target)) });
  });

  routes.post('/api/profile-works/interactions', async (c) => {
    const { profileId } = requireProfile(c);
    const body = await jsonBody(c);
    const state = await db.transaction(async (rows) => {
      const target = await targetOf(rows, profileId, body);
      await setInteraction(rows, profileId, target, body.enabled === true);
      return interactionState(rows, profileId, target);
    });
    return c.json({ ok: true, ...state });
  });

  routes.get('/api/profile-works/interactions/:type', async (c) => {
    const { profileId } = requireProfile(c);
    const type = c.req.param('type');
    if (!isInteraction(type)) throw new HttpError(400, '请求格式错误');
    const condition = `(w.owner_id = $1 or ${IS_PUBLIC}) and exists (
      select 1 from work_interactions i where i.profile_id = $1 and i.interaction_type = $2
        and i.target_type = w.target_type and i.target_id = w.target_id)`;
    return c.json({
      ok: true,
      data: await listWorks(db, profileId, condition, [type], pageOf(c, { defaultLimit: 60 })),
    });
  });

  // Comments are read from their threads; this tells of likes and collections.
  routes.get('/api/profile-works/interaction-notifications', async (c) => {
    const { profileId } = requireProfile(c);
    const { limit } = pageOf(c, { defaultLimit: 60 });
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
    const works = await listWorks(db, profileId, 'w.id = any ($2)', [found.map((row) => row.target_id)]);
    const data = found.map((row) => ({
      ...row,
      target_work: works.find((work) => work.id === row.target_id),
    }));
    return c.json({ ok: true, data });
  });
};
