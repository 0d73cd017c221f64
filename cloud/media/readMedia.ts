import type { Hono } from 'hono';
import { type CloudEnv, HttpError, type Media } from '../contract';
import { LOCAL_ORIGIN } from '../origin';
import { isUnsealed } from './sealing';

const mediaPath = /^\/(?:media|storage\/v1\/object|api\/music-library\/[^/]+\/audio$)/;

/** The public response at a URL of these services; null for any other URL, and if there is nothing. */
export async function readMedia(routes: Hono<CloudEnv>, href: string, origin: string): Promise<Media | null> {
  const url = URL.canParse(href) ? new URL(href) : null;
  if (!url || ![origin, LOCAL_ORIGIN].includes(url.origin) || !mediaPath.test(url.pathname)) return null;
  const reply = await routes.request(url.pathname + url.search, { headers: { host: new URL(origin).host } });
  // Songs of the library redirect to a signed URL.
  if (reply.status === 302) return readMedia(routes, reply.headers.get('location')!, origin);
  if (!reply.ok) return null;
  return {
    bytes: new Uint8Array(await reply.arrayBuffer()),
    contentType: reply.headers.get('content-type') ?? 'application/octet-stream',
  };
}

/** The image at a URL that was sent by a client. */
export async function readGivenImage(routes: Hono<CloudEnv>, url: string, origin: string): Promise<Media> {
  const image = isUnsealed(url) ? null : await readMedia(routes, url, origin);
  if (!image?.contentType.startsWith('image/')) throw new HttpError(404, '图片不存在');
  return image;
}
