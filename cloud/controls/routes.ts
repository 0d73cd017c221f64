import { randomUUID } from 'node:crypto';
import { type Context, Hono } from 'hono';
import type { Accounts } from '../auth/accounts';
import type { Mail } from '../auth/codes';
import { type CloudEnv, type Database, HttpError } from '../contract';
import { jsonBody } from '../requests';
import { type Fault, letGo, type World } from './worlds';

/** What tests may turn and ask, under "/cloud-controls". */
export function controlRoutes(
  worldOf: (c: Context<CloudEnv>) => World,
  db: Database,
  accounts: Accounts,
  mails: Mail[],
): Hono<CloudEnv> {
  const routes = new Hono<CloudEnv>();

  routes.post('/faults', async (c) => {
    const fault = await jsonBody(c);
    if (typeof fault.path !== 'string') throw new HttpError(400, 'A fault needs a path');
    worldOf(c).faults.push(fault as unknown as Fault);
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
    world.clockAheadMs += await numberIn(c, 'advanceMs');
    return c.json({ now: Date.now() + world.clockAheadMs });
  });

  routes.post('/tokens', async (c) => {
    worldOf(c).tokenSeconds = await numberIn(c, 'lifetimeSeconds');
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
    const wish = await jsonBody(c);
    const words = (name: string) => (typeof wish[name] === 'string' ? wish[name] : null);
    const phone = words('phone');
    const account = {
      email: words('email') ?? (phone ? null : `${randomUUID()}@example.com`),
      phone,
      password: words('password') ?? 'secret-123',
      displayName: words('displayName') ?? '测试用户',
    };
    const session = await accounts.create(account, c.var);
    const profile = await db.one<{ id: string }>(
      'insert into user_profiles (auth_id, display_name, phone_number) values ($1, $2, $3) returning id',
      [session.user.id, account.displayName, phone],
    );
    return c.json({ ...account, session, profileId: profile!.id });
  });

  return routes;
}

async function numberIn(c: Context<CloudEnv>, name: string): Promise<number> {
  const value = (await jsonBody(c))[name];
  if (typeof value !== 'number') throw new HttpError(400, `${name} must be a number`);
  return value;
}
