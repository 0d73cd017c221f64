/*
 * Lets a profile follow and unfollow another. Following checks that the other profile exists,
 * while unfollowing only removes the row, if there is one.
 */
import { type Family, Refusal, requireProfile } from '../contract';
import { isUuid } from './workRows';

export const follows: Family = (routes, { db }) => {
  routes.post('/api/social/follows/:userId', async (c) => {
    const { profileId } = requireProfile(c);
    const followed = c.req.param('userId');
    if (followed === profileId) throw new Refusal(400, '不能关注自己');
    const known =
      isUuid(followed) && (await db.one('select id from user_profiles where id = $1', [followed]));
    if (!known) throw new Refusal(404, '用户不存在');
    // Following somebody twice succeeds and keeps the one row.
    await db.query(
      'insert into user_follows (follower_id, followee_id) values ($1, $2) on conflict do nothing',
      [profileId, followed],
    );
    return c.json({ ok: true });
  });

  routes.delete('/api/social/follows/:userId', async (c) => {
    const { profileId } = requireProfile(c);
    const followed = c.req.param('userId');
    // An id that isn't a UUID can't have been followed, so the reply is the same as for a follow
    // that doesn't exist.
    if (isUuid(followed)) {
      await db.query('delete from user_follows where follower_id = $1 and followee_id = $2', [
        profileId,
        followed,
      ]);
    }
    return c.json({ ok: true });
  });
};
