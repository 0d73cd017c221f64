import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type CloudFixture, openCloud } from './fixture';

let folder: string;
let cloud: CloudFixture;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'site-'));
  const files = {
    'secret.txt': 'secret',
    'site/index.html': '<p>http://local-services.invalid ws://local-services.invalid</p>',
    'site/download/index.html': 'download',
    'site/assets/main-Ab3_dE-9.js': '0123456789',
    'site/favicon.png': 'icon',
    'site/assets/logo.png': 'logo',
  };
  for (const [name, text] of Object.entries(files)) {
    await mkdir(join(folder, name, '..'), { recursive: true });
    await writeFile(join(folder, name), text);
  }
  cloud = await openCloud({ siteDir: join(folder, 'site') });
});
afterAll(async () => {
  await cloud.close();
  await rm(folder, { recursive: true });
});

/** Sends the path exactly as written, without normalising it. */
function get(path: string, headers: Record<string, string> = {}) {
  return new Promise<{ status: number; text: string; headers: Record<string, unknown> }>(
    (resolve, reject) => {
      const { port } = new URL(cloud.world.origin);
      request({ port, path, headers, host: '127.0.0.1' }, (reply) => {
        let text = '';
        reply.on('data', (chunk) => {
          text += chunk;
        });
        reply.on('end', () => resolve({ status: reply.statusCode!, text, headers: reply.headers }));
      })
        .on('error', reject)
        .end();
    },
  );
}

it('writes the requested origin into the page', async () => {
  const host = `app.localhost:${new URL(cloud.world.origin).port}`;
  expect((await get('/memo/1?x=2', { host })).text).toBe(`<p>http://${host} ws://${host}</p>`);
  expect((await get('/', { host: 'elsewhere.example' })).status).toBe(421);
});

it('refuses requests with a referrer on the media host alone', async () => {
  const statusOn = async (host: string) =>
    (await get('/favicon.png', { host, referer: 'http://app.localhost/' })).status;
  expect([await statusOn('media.app.localhost'), await statusOn('app.localhost')]).toEqual([403, 200]);
});

it.each([
  ['/download/', 200, 'download', 'no-cache'],
  ['/favicon.png', 200, 'icon', 'public, max-age=86400'],
  ['/assets/logo.png', 200, 'logo', 'no-cache'],
  ['/assets/main-Ab3_dE-9.js', 200, '0123456789', 'public, max-age=31536000, immutable'],
  ['/assets/gone.js', 404, 'Not found', undefined],
  ['/media/gone', 404, '{"ok":false,"detail":"接口不存在"}', undefined],
  ['/api/gone', 404, '{"ok":false,"detail":"接口不存在"}', undefined],
])('answers %s with %i', async (path, status, text, cacheControl) => {
  const reply = await get(path);
  expect(reply).toMatchObject({ status, text });
  expect(reply.headers['cache-control']).toBe(cacheControl);
});

it.each([
  '/../secret.txt',
  '/..%2fsecret.txt',
  '/%2e%2e/secret.txt',
  '/assets/..%2f..%2f..%2fsecret.txt',
  '/%00',
  '/%zz',
])('serves no file outside its folder for %s', async (path) => {
  expect((await get(path)).text).not.toContain('secret');
});

it.each([
  ['bytes=0-3', 206, '0123', 'bytes 0-3/10'],
  ['bytes=7-', 206, '789', 'bytes 7-9/10'],
  ['bytes=-2', 206, '89', 'bytes 8-9/10'],
  ['bytes=8-99', 206, '89', 'bytes 8-9/10'],
  ['bytes=10-', 416, '', 'bytes */10'],
  ['bytes=5-2', 200, '0123456789', undefined],
])('answers the range %s', async (range, status, text, contentRange) => {
  const reply = await get('/assets/main-Ab3_dE-9.js', { range });
  expect(reply).toMatchObject({ status, text });
  expect(reply.headers['content-range']).toBe(contentRange);
});
