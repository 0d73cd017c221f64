/*
 * Reports an account's points, vault space and free generations, and the points that each action
 * costs. The balance comes from the database and the rules from the price table. Nothing is ever
 * reserved here, so those fields are 0 and the available amounts follow from balance and usage.
 */
import type { RouteModule } from '../../contract';
import { FREE_GENERATIONS_PER_DAY, membershipOf } from '../../records/points';
import { unitPoints } from '../../records/prices';
import { requireCaller, requireProfile } from '../../requests';

const DAY_MS = 86_400_000;

export const membership: RouteModule = (routes, { db }) => {
  routes.get('/api/membership/me', async (c) => {
    const { profileId } = requireProfile(c);
    const now = c.get('now');
    const account = await membershipOf(db, profileId, now);
    // Days begin at midnight UTC: a time of 129,600,000 ms, noon of the second day, is rounded
    // down to 86,400,000, and the quota's period ends one day later.
    const dayStart = Math.floor(now / DAY_MS) * DAY_MS;
    const nextDay = new Date(dayStart + DAY_MS).toISOString();
    // Stays at 0 when more was used than the daily number allows, so clients don't get a negative
    // quota.
    const generations = Math.max(0, FREE_GENERATIONS_PER_DAY - account.generations_used);
    return c.json({
      points_balance: account.points_balance,
      points_reserved: 0,
      available_points: account.points_balance,
      grid_capacity_units: account.grid_capacity_units,
      grid_used_units: account.grid_used_units,
      grid_reserved_units: 0,
      available_grid_units: account.grid_capacity_units - account.grid_used_units,
      music_generation_quota: {
        available: generations,
        activity_available: 0,
        membership_available: generations,
        next_reset_at: nextDay,
        sources: [
          {
            source_type: 'membership',
            source_id: 'daily',
            display_name: '每日免费生成',
            period_start: new Date(dayStart).toISOString(),
            period_end: nextDay,
            available: generations,
            reserved: 0,
            consumed: account.generations_used,
            priority: 1,
          },
        ],
      },
      status: 'active',
      music_download_scope: 'published',
    });
  });

  routes.get('/api/membership/rules', (c) => {
    // A signed-in caller is enough, as the prices are the same for everyone.
    requireCaller(c);
    const actions = Object.entries(unitPoints).map(([action_key, unit_points]) => ({
      action_key,
      unit_points,
      pricing_multiplier: 1,
    }));
    return c.json({ actions });
  });
};
