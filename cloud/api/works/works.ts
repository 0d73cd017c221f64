import type { Context } from 'hono';
import { type CloudEnv, type Family, HttpError, type Queries } from '../../contract';
import { removeWork } from '../../records/workRemoval';
import { IS_PUBLIC, listPublicWorks, listWorks, requireWork, visibleWork } from '../../records/workRows';
import { isUuid, jsonBody, pageOf, requireProfile } from '../../requests';

const LONGEST_DESCRIPTION = 160;
const LONGEST_TITLE = 100;
const workTypes = ['music', 'image', 'mv', 'playlist'];

function text(value: unknown, longest: number): string {
  if (typeof value !== 'string') throw new HttpError(400, '请求格式错误');
  const trimmed = value.trim();
  if (trimmed.length > longest) throw new HttpError(422, `最多 ${longest} 个字`);
  return trimmed;
}

/** Other words in this place are lists of works, or what people do with them. */
const ONE_WORK = '/api/profile-works/:id{[0-9a-f-]{36}}';

export const works: Family = (routes, { db }) => {
  routes.get('/api/profile-works/mine', async (c) => {
    const { profileId } = requireProfile(c);
    return c.json({
      ok: true,
      data: await listWorks(db, profileId, 'w.owner_id = $1', [], pageOf(c, { defaultLimit: 60 })),
    });
  });

  routes.get('/api/profile-works/public', async (c) => {
    const { profileId } = requireProfile(c);
    const type = c.req.query('work_type');
    if (type !== undefined && !workTypes.includes(type)) throw new HttpError(400, '作品类型不存在');
    return c.json({
      ok: true,
      data: await listPublicWorks(db, profileId, type ?? null, pageOf(c, { defaultLimit: 60 })),
    });
  });

  routes.get('/api/profile-works/users/:userId', async (c) => {
    const { profileId } = requireProfile(c);
    const userId = c.req.param('userId');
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

  /** Carries `change` out on a work of the caller's own, and answers with the work. */
  const changeOwnWork = async (
    c: Context<CloudEnv, '/:id'>,
    change: (rows: Queries, id: string) => Promise<unknown>,
  ) => {
    const { profileId } = requireProfile(c);
    const id = c.req.param('id');
    const data = await db.transaction(async (rows) => {
      const work = await requireWork(rows, id, profileId);
      if (work.owner_id !== profileId) throw new HttpError(403, '只能管理自己的作品');
      await change(rows, id);
      return visibleWork(rows, id, profileId);
    });
    return c.json({ ok: true, data });
  };

  routes.patch(`${ONE_WORK}/description`, async (c) => {
    requireProfile(c);
    const description = text((await jsonBody(c)).description, LONGEST_DESCRIPTION);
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
    const { title, description, visibility, publish_prompt, prompt } = await jsonBody(c);
    const newTitle = title === undefined ? null : text(title, LONGEST_TITLE);
    if (newTitle === '') throw new HttpError(422, '请填写作品标题');
    if (visibility !== undefined && visibility !== 'public' && visibility !== 'private') {
      throw new HttpError(400, '请求格式错误');
    }
    const metadata = {
      ...(typeof publish_prompt === 'boolean' && { prompt_public: publish_prompt }),
      ...(typeof prompt === 'string' && { prompt: prompt.trim() }),
    };
    return changeOwnWork(c, (rows, id) =>
      rows.query(
        `update profile_works set title = coalesce($2, title), description = coalesce($3, description),
            visibility = coalesce($4, visibility), metadata = metadata || $5::jsonb
          where id = $1`,
        [
          id,
          newTitle,
          description === undefined ? null : text(description, LONGEST_DESCRIPTION),
          visibility ?? null,
          JSON.stringify(metadata),
        ],
      ),
    );
  });

  routes.delete(ONE_WORK, (c) => changeOwnWork(c, removeWork));
};
