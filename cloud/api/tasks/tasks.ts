/*
 * Serves one read-only overview of the signed-in profile's invitation progress. The number of
 * qualified friends is measured against the reward milestones, and the same reply carries the
 * profile's own invitation code and says until when it can still be bound.
 */
import type { RouteModule } from '../../contract';
import { milestones, qualifiedFriends } from '../../records/invitationRewards';
import { bindableUntil, invitationCodeOf, invitationUrl } from '../../records/invitations';
import { requireProfile } from '../../requests';

export const tasks: RouteModule = (routes, { db }) => {
  routes.get('/api/tasks/overview', async (c) => {
    const { profileId } = requireProfile(c);
    const friends = await qualifiedFriends(db, profileId);
    const code = await invitationCodeOf(db, profileId);
    const until = await bindableUntil(db, profileId, c.get('now'));
    // The last milestone's threshold serves as the chain's total, so `milestones` must be
    // non-empty and end with the highest. A node's progress stops at its own threshold: with 4
    // friends, one with threshold 3 shows 3.
    return c.json({
      chains: [
        {
          type: 'invite',
          title: '邀请好友，点亮星链',
          description: '好友注册并确认资格后，星链会前进一格。',
          available: true,
          invite_code: code,
          invite_url: invitationUrl(c.get('origin'), code),
          progress: friends,
          total: milestones.at(-1)!.threshold,
          nodes: milestones.map(({ key, title, threshold, reward }) => ({
            key,
            title,
            threshold,
            progress: Math.min(friends, threshold),
            completed: friends >= threshold,
            reward,
          })),
        },
      ],
      binding: { can_bind: until !== null, expires_at: until?.toISOString() ?? null },
    });
  });
};
