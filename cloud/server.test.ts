import { cpSync } from 'node:fs';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openCloud } from './fixture';
import { startCloud } from './server';

let folder: string;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'cloud-'));
});
afterAll(() => rm(folder, { recursive: true }));

it('keeps accounts and sign-ins between starts, also after a kill, until it is told to begin afresh', {
  timeout: 60_000,
}, async () => {
  const [dataDir, killedDir] = [join(folder, 'data'), join(folder, 'killed')];
  const first = await openCloud({ dataDir });
  const { account } = await first.person();
  await expect(startCloud({ dataDir, fresh: true })).rejects.toThrow(`in use by process ${process.pid}`);
  // What a kill in this moment would leave behind.
  cpSync(dataDir, killedDir, { recursive: true });
  await first.close();

  for (const kept of [dataDir, killedDir]) {
    const next = await openCloud({ dataDir: kept });
    const membership = await next.request('/api/membership/me', {}, account);
    const renewed = await next.client().auth.refreshSession(account.session);
    await next.close();
    expect([membership.status, renewed.error]).toEqual([200, null]);
  }

  const fresh = await openCloud({ dataDir, fresh: true });
  const forgotten = await fresh.request('/api/membership/me', {}, account);
  await fresh.close();
  expect(forgotten.status).toBe(401);
});

it('begins again when its first start was cut off', async () => {
  const dataDir = join(folder, 'cut');
  cpSync(join(folder, 'killed'), dataDir, { recursive: true });
  await rm(join(dataDir, 'database', 'global'), { recursive: true });
  await writeFile(join(dataDir, 'database.unfinished'), '');
  const cloud = await openCloud({ dataDir });
  const { data } = await cloud.client().from('public_profiles').select('avatar_url').limit(1).single();
  expect(data?.avatar_url).toMatch(`${cloud.world.origin}/media/`);
  const picture = await fetch(data!.avatar_url);
  expect([picture.status, picture.headers.get('access-control-allow-origin')]).toEqual([200, '*']);
  await cloud.close();
});
