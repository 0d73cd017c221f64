import type { Queries } from '../contract';
import { changePoints, membershipOf } from './points';

interface Reward {
  type: 'points' | 'entitlement_marker';
  value: number;
  key: string;
  display_name: string;
}

const points = (value: number): Reward => ({
  type: 'points',
  value,
  key: 'points',
  display_name: `积分 +${value}`,
});

/** The milestones of the invitation campaign, by the number of qualified friends. */
export const milestones: { key: string; title: string; threshold: number; reward: Reward }[] = [
  {
    key: 'invite_1',
    title: '首位好友',
    threshold: 1,
    reward: { type: 'entitlement_marker', value: 1, key: 'desktop_pet_bundle', display_name: '桌宠礼包' },
  },
  { key: 'invite_3', title: '三人成行', threshold: 3, reward: points(300) },
  { key: 'invite_5', title: '五星连珠', threshold: 5, reward: points(500) },
  { key: 'invite_10', title: '星河满员', threshold: 10, reward: points(1000) },
];

export async function qualifiedFriends(rows: Queries, profileId: string): Promise<number> {
  const counted = await rows.one<{ friends: number }>(
    "select count(*)::int as friends from invitations where inviter_id = $1 and status = 'qualified'",
    [profileId],
  );
  return counted!.friends;
}

/** Grants the rewards that the profile has reached and hasn't received yet. */
export async function grantReachedRewards(rows: Queries, profileId: string, now: number): Promise<void> {
  const friends = await qualifiedFriends(rows, profileId);
  for (const { key, title, threshold, reward } of milestones) {
    if (threshold > friends) return;
    const granted = await rows.one(
      `insert into invitation_rewards
          (profile_id, node_key, reward_type, reward_value, reward_key, node_snapshot, granted_at)
        values ($1, $2, $3, $4, $5, $6, $7) on conflict do nothing returning id`,
      [
        profileId,
        key,
        reward.type,
        reward.value,
        reward.key,
        { display_name: title, reward_display_name: reward.display_name },
        new Date(now),
      ],
    );
    if (!granted || reward.type !== 'points') continue;
    await membershipOf(rows, profileId, now);
    await changePoints(rows, profileId, reward.value);
  }
}
