/*
 * Gives the caller the id of the direct thread with another profile. The lookup and
 * direct_thread_between run in one transaction, and a refusal thrown inside it leaves before the
 * function is called.
 */
import { type Family, Refusal, requireProfile } from '../contract';
import { isUuid } from './workRows';

export const directThreads: Family = (routes, { db }) => {
  routes.post('/api/social/threads/direct/:profileId', async (c) => {
    const { profileId } = requireProfile(c);
    const other = c.req.param('profileId');
    if (other === profileId) throw new Refusal(400, '不能给自己发私信');
    const thread = await db.transaction(async (rows) => {
      // An id that isn't a UUID gets the 404 without a query.
      const known = isUuid(other) && (await rows.one('select id from user_profiles where id = $1', [other]));
      if (!known) throw new Refusal(404, '用户不存在');
      return rows.one<{ id: string }>('select direct_thread_between($1, $2) as id', [profileId, other]);
    });
    return c.json({ ok: true, thread_id: thread!.id });
  });
};
