/*
 * Serves the ads of two carousels in their sort order. The feed name is both the end of the path
 * and the value the query filters by.
 */
import type { RouteModule } from '../../contract';

export const platformAds: RouteModule = (routes, { db }) => {
  for (const feed of ['discover-carousel', 'inspiration-carousel']) {
    routes.get(`/api/platform-ads/${feed}`, async (c) => {
      const data = await db.query(
        `select id, title, image_url, link_url, link_type, sort_order, render_type, component_key
          from platform_ads where feed = $1 order by sort_order`,
        [feed],
      );
      return c.json({ ok: true, data });
    });
  }
};
