import { z } from 'zod';
import {
  type AppVersionRules,
  passesAppVersionRules,
} from '@/services/config/discoverModules/model/versionRules';
import type { RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { requireCaller } from '../../requests';

export const discoverModules: RouteModule = (routes, { db }) => {
  /**
   * Returns the whole list. The app applies the surfaces and version rules itself, and caches them for later
   * starts.
   */
  routes.get('/api/discover/modules', async (c) => {
    requireCaller(c);
    const rows = await db.query('select * from discover_modules order by default_sort_order, module_key');
    return c.json({ ok: true, data: rows });
  });

  /** Whether the caller may open a module's pages. */
  routes.post('/api/discover/modules/access', async (c) => {
    requireCaller(c);
    const {
      module_key,
      surface,
      app_version = null,
      app_build = null,
    } = await readBody(c, {
      module_key: field.key,
      surface: z.enum(['app', 'web']),
      app_version: field.key.nullish(),
      app_build: field.key.nullish(),
    });
    const module = await db.one<{ rules: AppVersionRules }>(
      `select app_version_rules as rules from discover_modules
        where module_key = $1 and is_enabled and case when $2 = 'web' then show_on_web else show_on_app end`,
      [module_key, surface],
    );
    // Version rules apply only to installed apps; a browser always runs the newest version.
    const app = { appVersion: app_version, appBuild: app_build };
    const allowed = module !== null && (surface === 'web' || passesAppVersionRules(module.rules, app));
    return c.json({ ok: true, allowed });
  });
};
