import { z } from 'zod';
import type { RouteModule } from '../../contract';
import { readQuery } from '../../input';

/**
 * The operators' feature switches for one surface. Visitors get them, too, since the navigation shows before
 * the sign-in.
 */
export const featureToggles: RouteModule = (routes, { db }) => {
  routes.get('/api/feature-toggles', async (c) => {
    const { project, surface } = readQuery(c, {
      project: z.string().default('app'),
      surface: z.string().default('app'),
    });
    const rows = await db.query(
      `select * from feature_toggles
        where platform in ($1, 'all') and case when $2 = 'web' then show_on_web else show_on_app end
        order by sort_order, id`,
      [project, surface],
    );
    return c.json({ ok: true, data: rows });
  });
};
