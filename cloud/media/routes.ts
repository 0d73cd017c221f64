import { readFile } from 'node:fs/promises';
import { Hono } from 'hono';
import { sendBytes } from '../bytes';
import type { CloudEnv } from '../contract';
import { drawAvatar } from './avatars';
import { drawCover } from './covers';
import { synthesizeTune } from './tunes';

const MOST_KEPT_BYTES = 100_000_000;
const cacheForADay = { 'cache-control': 'max-age=86400' };
const clip = new URL('clip.webm', import.meta.url);

/** The media behind the addresses of `addresses.ts`, under "/media". */
export function mediaRoutes(): Hono<CloudEnv> {
  const routes = new Hono<CloudEnv>();
  const kept = new Map<string, Uint8Array<ArrayBuffer>>();

  // A player asks for many ranges of one file, which shouldn't be made anew for each.
  const made = (key: string, make: () => Uint8Array<ArrayBuffer>) => {
    const bytes = kept.get(key) ?? make();
    // The one that was asked for last stands last.
    kept.delete(key);
    kept.set(key, bytes);
    let size = 0;
    for (const [other, { length }] of [...kept].reverse()) {
      size += length;
      if (size > MOST_KEPT_BYTES) kept.delete(other);
    }
    return bytes;
  };

  routes.get('/covers/:file{[a-z0-9-]+\\.png}', (c) => {
    const bytes = made(c.req.path, () => drawCover(c.req.param('file').slice(0, -4)));
    return sendBytes(c, bytes, 'image/png', cacheForADay);
  });
  routes.get('/avatars/:file{[a-z0-9-]+\\.png}', (c) => {
    const bytes = made(c.req.path, () => drawAvatar(c.req.param('file').slice(0, -4)));
    return sendBytes(c, bytes, 'image/png', cacheForADay);
  });
  routes.get('/tunes/:seed{[a-z0-9-]+}/:file{[1-9][0-9]{0,2}\\.wav}', (c) => {
    const { seed, file } = c.req.param();
    const bytes = made(c.req.path, () => synthesizeTune(seed, Number.parseInt(file, 10)));
    return sendBytes(c, bytes, 'audio/wav', cacheForADay);
  });
  routes.get('/clip.webm', async (c) =>
    sendBytes(c, new Uint8Array(await readFile(clip)), 'video/webm', cacheForADay),
  );
  return routes;
}
