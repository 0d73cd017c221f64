import type { Family } from '../../contract';

/** The operators' switches for one surface. Visitors get them too: the navigation is drawn before the sign-in. */
export const featureToggles: Family = (routes, { db }) => {
  routes.get('/api/feature-toggles', async (c) => {
    const rows = await db.query(
      `select * from feature_toggles
        where platform in ($1, 'all') and case when $2 = 'web' then show_on_web else show_on_app end
        order by sort_order, id`,
      [c.req.query('project') ?? 'app', c.req.query('surface') ?? 'app'],
    );
    return c.json({ ok: true, data: rows });
  });
};
