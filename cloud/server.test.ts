import { cpSync } from 'node:fs';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { get } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it, onTestFinished } from 'vitest';
import { openCloud } from './fixture';
import { startCloud } from './server';

const UPGRADE_HEADERS = {
  connection: 'Upgrade',
  upgrade: 'websocket',
  'sec-websocket-version': '13',
  'sec-websocket-key': Buffer.alloc(16).toString('base64'),
};

/** `fetch` doesn't allow the headers that are tested here. */
const statusOf = (port: number, path: string, headers: Record<string, string>) =>
  new Promise((resolve, reject) => {
    get({ host: '127.0.0.1', port, path, headers }, (reply) => resolve(reply.resume().statusCode))
      .on('upgrade', (reply, socket) => {
        socket.destroy();
        resolve(reply.statusCode);
      })
      .on('error', reject);
  });

let folder: string;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'cloud-'));
});
afterAll(() => rm(folder, { recursive: true }));

it('keeps accounts and sessions through restarts and kills, until it is told to start afresh', {
  timeout: 60_000,
}, async () => {
  const [dataDir, killedDir] = [join(folder, 'data'), join(folder, 'killed')];
  const first = await openCloud({ dataDir });
  const { account } = await first.person();
  await expect(startCloud({ dataDir, fresh: true })).rejects.toThrow(`in use by process ${process.pid}`);
  // The files as a killed process would leave them behind.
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

it('starts over when its first start was interrupted', async () => {
  const dataDir = join(folder, 'cut');
  cpSync(join(folder, 'killed'), dataDir, { recursive: true });
  await rm(join(dataDir, 'database', 'global'), { recursive: true });
  await writeFile(join(dataDir, 'database.unfinished'), '');
  const cloud = await openCloud({ dataDir });
  const { data } = await cloud.client().from('public_profiles').select('avatar_url').limit(1).single();
  expect(data?.avatar_url).toMatch(`${cloud.world.origin}/media/`);
  const image = await fetch(data!.avatar_url);
  expect([image.status, image.headers.get('access-control-allow-origin')]).toEqual([200, '*']);
  await cloud.close();
});

it('answers only its own page outside tests, over HTTP and sockets', async () => {
  const { port, origin, close } = await startCloud();
  onTestFinished(close);
  const host = new URL(origin).host;
  const statuses = (headers: Record<string, string>) =>
    Promise.all([
      statusOf(port, '/api/feature-toggles', headers),
      statusOf(port, '/realtime/v1/websocket', { ...headers, ...UPGRADE_HEADERS }),
    ]);

  expect(await statuses({ host, origin })).toEqual([200, 101]);
  expect(await statuses({ host, origin: 'https://other.example' })).toEqual([403, 403]);
  expect(await statuses({ host, origin: 'http://app.localhost:1' })).toEqual([403, 403]);
  expect(await statuses({ host: 'other.example', origin: 'http://other.example' })).toEqual([421, 403]);
});
