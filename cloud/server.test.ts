import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openCloud } from './fixture';
import { startCloud } from './server';

let dataDir: string;
beforeAll(async () => {
  dataDir = await mkdtemp(join(tmpdir(), 'cloud-'));
});
afterAll(() => rm(dataDir, { recursive: true }));

it('keeps accounts and sign-ins between starts, until it is told to begin afresh', {
  timeout: 60_000,
}, async () => {
  const first = await openCloud({ dataDir });
  const { account } = await first.person();
  await first.close();

  const second = await openCloud({ dataDir });
  const membership = await second.request('/api/membership/me', {}, account);
  const renewed = await second.client().auth.refreshSession(account.session);
  await second.close();
  expect([membership.status, renewed.error]).toEqual([200, null]);

  const fresh = await openCloud({ dataDir, fresh: true });
  const forgotten = await fresh.request('/api/membership/me', {}, account);
  await fresh.close();
  expect(forgotten.status).toBe(401);
});

it('leaves data alone that another process works on', async () => {
  const file = join(dataDir, 'process-id');
  await writeFile(file, String(process.ppid));
  await expect(startCloud({ dataDir, fresh: true })).rejects.toThrow(`process ${process.ppid}`);
  expect(await readFile(file, 'utf8')).toBe(String(process.ppid));
});

it('shows the seeded people with pictures that any page can load', async () => {
  const cloud = await openCloud();
  const { data } = await cloud.client().from('public_profiles').select('avatar_url').limit(1).single();
  expect(data?.avatar_url).toMatch(`${cloud.world.origin}/media/`);
  const picture = await fetch(data!.avatar_url);
  expect([picture.status, picture.headers.get('access-control-allow-origin')]).toEqual([200, '*']);
  await cloud.close();
});
