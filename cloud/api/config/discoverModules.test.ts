/*
 * Runs the module access route against a single database row with version rules, calling the Hono
 * app in memory with no server. The setup inserts the row, sets a caller and then adds the route,
 * and the cases share all three.
 */
import { Hono } from 'hono';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Cloud, CloudEnv } from '../../contract';
import { type DatabaseHandle, openDatabase } from '../../db';
import { discoverModules } from './discoverModules';

let db: DatabaseHandle;
const routes = new Hono<CloudEnv>();

beforeAll(async () => {
  db = await openDatabase();
  await db.query(
    "insert into discover_modules (module_key, module_name, thread_key, app_version_rules) values ('m1', '', '', $1)",
    [{ min_version: '1.9', exclude_builds: [42] }],
  );
  // Hono runs handlers in the order they were added, so the caller must be set before the route.
  routes.use((c, next) => {
    c.set('caller', { authUid: 'anybody', email: null, profileId: null });
    return next();
  });
  discoverModules(routes, { db } as unknown as Cloud);
});
afterAll(() => db.close());

// 1.10 passes a minimum of 1.9 because the parts compare as numbers; as text it would sort lower.
it.each([
  ['app', '1.10', '41', true],
  ['app', '1.8', '41', false],
  ['app', '1.10', '42', false],
  ['app', null, null, false],
  ['web', null, null, true],
])('applies the version rules to %s %s, build %s', async (surface, app_version, app_build, allowed) => {
  const body = JSON.stringify({ module_key: 'm1', surface, app_version, app_build });
  const reply = await routes.request('/api/discover/modules/access', { method: 'POST', body });
  expect(await reply.json()).toEqual({ ok: true, allowed });
});
