import { randomUUID } from 'node:crypto';
import { type Context, Hono } from 'hono';
import { z } from 'zod';
import type { Accounts } from '../auth/accounts';
import type { Mail } from '../auth/codes';
import type { CloudEnv, Database } from '../contract';
import { readBody } from '../input';
import { fillVault } from '../seed/vault';
import { letGo, type World } from './worlds';

const faultFields = {
  method: z.string().optional(),
  path: z.string(),
  times: z.number().optional(),
  delayMs: z.number().optional(),
  held: z.literal(true).optional(),
  status: z.number().optional(),
  body: z.unknown().optional(),
  cut: z.literal([true, 'answer']).optional(),
};

/** The test controls, under "/cloud-controls". */
export function controlRoutes(
  worldOf: (c: Context<CloudEnv>) => World,
  db: Database,
  accounts: Accounts,
  mails: Mail[],
): Hono<CloudEnv> {
  const routes = new Hono<CloudEnv>();

  routes.post('/faults', async (c) => {
    const fault = await readBody(c, faultFields);
    worldOf(c).faults.push(fault);
    return c.json({ ok: true });
  });
  routes.delete('/faults', (c) => {
    worldOf(c).faults = [];
    return c.json({ ok: true });
  });

  routes.post('/let-go', (c) => {
    letGo(worldOf(c));
    return c.json({ ok: true });
  });

  routes.post('/clock', async (c) => {
    const world = worldOf(c);
    const { advanceMs } = await readBody(c, { advanceMs: z.number() });
    world.clockAheadMs += advanceMs;
    return c.json({ now: Date.now() + world.clockAheadMs });
  });

  routes.post('/tokens', async (c) => {
    const { lifetimeSeconds } = await readBody(c, { lifetimeSeconds: z.number() });
    worldOf(c).tokenSeconds = lifetimeSeconds;
    return c.json({ ok: true });
  });

  routes.post('/capabilities', async (c) => {
    const { key, state } = await readBody(c, { key: z.string(), state: z.string() });
    worldOf(c).capabilityStates.set(key, state);
    return c.json({ ok: true });
  });

  routes.get('/mail', (c) => {
    const to = c.req.query('to')?.trim().toLowerCase();
    return c.json(mails.filter((mail) => !to || mail.to === to));
  });

  routes.get('/calls', (c) => c.json(worldOf(c).calls));
  routes.delete('/calls', (c) => {
    worldOf(c).calls = [];
    return c.json({ ok: true });
  });

  routes.post('/accounts', async (c) => {
    const {
      email,
      phone = null,
      ...details
    } = await readBody(c, {
      email: z.string().nullish(),
      phone: z.string().nullish(),
      password: z.string().default('secret-123'),
      displayName: z.string().default('测试用户'),
    });
    const account = { email: email ?? (phone ? null : `${randomUUID()}@example.com`), phone, ...details };
    const session = await accounts.create(account, c.var);
    const profile = await db.one<{ id: string }>(
      'insert into user_profiles (auth_id, display_name, phone_number) values ($1, $2, $3) returning id',
      [session.user.id, account.displayName, phone],
    );
    return c.json({ ...account, session, profileId: profile!.id });
  });
  routes.post('/accounts/:profileId/vault', async (c) => {
    const { extraSongs } = await readBody(c, { extraSongs: z.number().default(0) });
    await db.transaction((rows) => fillVault(rows, c.req.param('profileId'), c.get('now'), extraSongs));
    return c.json({ ok: true });
  });

  return routes;
}
