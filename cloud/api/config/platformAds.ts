import type { Family } from '../../contract';

export const platformAds: Family = (routes, { db }) => {
  routes.get('/api/platform-ads/:feed{discover-carousel|inspiration-carousel}', async (c) => {
    const data = await db.query(
      `select id, title, image_url, link_url, link_type, sort_order, render_type, component_key
        from platform_ads where feed = $1 order by sort_order`,
      [c.req.param('feed')],
    );
    return c.json({ ok: true, data });
  });
};
