/*
 * Lets the caller follow and unfollow people. Both directions can be repeated without an error: a
 * second follow conflicts and is ignored, and a second unfollow deletes nothing.
 */
import { HttpError, type RouteModule } from '../../contract';
import { requirePerson } from '../../records/people';
import { requireProfile } from '../../requests';

export const follows: RouteModule = (routes, { db }) => {
  routes.post('/api/social/follows/:userId', async (c) => {
    const { profileId } = requireProfile(c);
    const followed = await requirePerson(db, c.req.param('userId'));
    if (followed === profileId) throw new HttpError(400, '不能关注自己');
    await db.query(
      'insert into user_follows (follower_id, followee_id) values ($1, $2) on conflict do nothing',
      [profileId, followed],
    );
    return c.json({ ok: true });
  });

  routes.delete('/api/social/follows/:userId', async (c) => {
    const { profileId } = requireProfile(c);
    // The person isn't looked up here. Comparing as text means that an unknown or malformed ID
    // just matches no row.
    await db.query('delete from user_follows where follower_id = $1 and followee_id::text = $2', [
      profileId,
      c.req.param('userId'),
    ]);
    return c.json({ ok: true });
  });
};
