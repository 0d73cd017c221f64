import type { Family } from '../../contract';
import { jsonBody, requireCaller } from '../../requests';

export const discoverModules: Family = (routes, { db }) => {
  /** The whole list: the app itself applies surfaces and version rules, which it keeps for later starts. */
  routes.get('/api/discover/modules', async (c) => {
    requireCaller(c);
    const rows = await db.query('select * from discover_modules order by default_sort_order, module_key');
    return c.json({ ok: true, data: rows });
  });

  /** Whether the caller may open a module's pages. */
  routes.post('/api/discover/modules/access', async (c) => {
    requireCaller(c);
    const { module_key, surface } = await jsonBody(c);
    const module = await db.one(
      `select module_key from discover_modules
        where module_key = $1 and is_enabled and case when $2 = 'web' then show_on_web else show_on_app end`,
      [String(module_key), String(surface)],
    );
    return c.json({ ok: true, allowed: module !== null });
  });
};
