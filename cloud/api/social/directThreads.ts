/*
 * Gives the caller the ID of the direct thread between them and another person, leaving the lookup
 * to a database function and refusing a thread with oneself before that function is called.
 */
import { HttpError, type RouteModule } from '../../contract';
import { requirePerson } from '../../records/people';
import { requireProfile } from '../../requests';

export const directThreads: RouteModule = (routes, { db }) => {
  routes.post('/api/social/threads/direct/:profileId', async (c) => {
    const { profileId } = requireProfile(c);
    const other = await requirePerson(db, c.req.param('profileId'));
    if (other === profileId) throw new HttpError(400, '不能给自己发私信');
    const thread = await db.one<{ id: string }>('select direct_thread_between($1, $2) as id', [
      profileId,
      other,
    ]);
    return c.json({ ok: true, thread_id: thread!.id });
  });
};
