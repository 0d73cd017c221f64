import { readFile } from 'node:fs/promises';
import { type Context, Hono } from 'hono';
import { z } from 'zod';
import { sendBytes } from '../bytes';
import { type CloudEnv, HttpError, type ObjectStore } from '../contract';
import { parseInput } from '../input';
import { inLongThread, inThread } from '../threads/inThread';
import { createMediaCache } from './cache';
import { collectReel } from './clips/cuts';
import { clipSize, MAX_CLIP_SECONDS } from './clips/film';
import { type ImageExtension, imageTypes } from './images';
import { MAX_IMAGE_EDGE_PX, type Size } from './ratios';
import { isUnsealed, type MediaSealer } from './sealing';
import { readSource } from './sources';
import { MAX_TUNE_SECONDS } from './tunes/tunes';

const CACHE_BYTES = 100_000_000;
const CACHE_FOR_A_DAY = { 'cache-control': 'max-age=86400' };
const VISUAL_STYLES = new URL('visualStyles/', import.meta.url);
const ADS = new URL('ads/', import.meta.url);
const COVER_SIZE = { width: 400, height: 400 };
const AVATAR_EDGE_PX = 256;
const SAMPLE_CLIP_SECONDS = 4;
const POSTER_SECONDS = 0.1;

const SEED = '[a-z0-9-]+';
const CLIP = `/clips/:seed{${SEED}}/:size`;

const edge = z.coerce.number().int().min(1).max(MAX_IMAGE_EDGE_PX);
/** Older stored clips have a format name instead of a ratio in their URL. */
const clipFormats: Record<string, string> = { landscape: '16:9', portrait: '9:16', square: '1:1' };

type Bytes = Uint8Array<ArrayBuffer>;
type Generate = (c: Context, query: URLSearchParams) => Bytes | Promise<Bytes>;

/** The last segment of the path, without its extension. */
const fileStem = (c: Context) => c.req.path.replace(/^.*\/|\.\w+$/g, '');

const secondsOf = (c: Context, max: number) => parseInput(z.coerce.number().min(0.1).max(max), fileStem(c));

const sizeOf = (text: string): Size => {
  const [width, height] = parseInput(z.tuple([edge, edge]), text.split('x'));
  return { width, height };
};

const clipSizeOf = (c: Context): Size => {
  const size = c.req.param('size')!;
  return Object.hasOwn(clipFormats, size) ? clipSize(clipFormats[size]!) : sizeOf(size);
};

async function sendWebp(c: Context, folder: URL): Promise<Response> {
  const file = await readFile(new URL(c.req.param('file')!, folder)).catch(() => null);
  return file ? sendBytes(c, new Uint8Array(file), 'image/webp', CACHE_FOR_A_DAY) : c.notFound();
}

/**
 * Serves the media at the URLs of `urls.ts`, under "/media". `services` and `objects` provide the images that they
 * show.
 */
export function mediaRoutes(
  services: Hono<CloudEnv>,
  objects: ObjectStore,
  sealer: MediaSealer,
): Hono<CloudEnv> {
  const routes = new Hono<CloudEnv>();
  // Cached, since a player requests many ranges of one file.
  const cached = createMediaCache(CACHE_BYTES);
  const serve = (path: string, contentType: string, generate: Generate) =>
    routes.get(path, async (c) => {
      if (c.get('client') && isUnsealed(c.req.url)) return c.notFound();
      const query = sealer.queryOf(c.req.url);
      const bytes = await cached(`${c.req.path}?${query}`, () => generate(c, query));
      return sendBytes(c, bytes, contentType, CACHE_FOR_A_DAY);
    });

  const readFrom = (c: Context, url: string) => readSource(services, objects, url, c.get('origin'));

  const reelOf = (c: Context, query: URLSearchParams, seconds: number) =>
    collectReel(query.get('cuts'), c.req.param('seed')!, clipSizeOf(c), seconds, (url) => readFrom(c, url));

  for (const extension of Object.keys(imageTypes) as ImageExtension[]) {
    const serveImage = (path: string, generate: Generate) =>
      serve(`${path}\\.${extension}}`, imageTypes[extension], generate);
    serveImage(`/covers/:file{${SEED}`, (c) => inThread('drawImage', fileStem(c), COVER_SIZE, extension));
    serveImage(`/avatars/:file{${SEED}`, (c) =>
      inThread('drawAvatar', fileStem(c), AVATAR_EDGE_PX, extension),
    );
    serveImage(`/look-sheets/:file{${SEED}`, (c) => inThread('drawLookSheet', fileStem(c), extension));
    serveImage(`/images/:seed{${SEED}}/:file{\\d+x\\d+`, async (c, query) => {
      const size = sizeOf(fileStem(c));
      const title = query.get('title') ?? '';
      const reference = query.get('reference');
      const image = reference && (await readFrom(c, reference));
      const seed = c.req.param('seed')!;
      if (image) return inThread('redrawImage', image, seed, size, extension, title);
      const place = query.get('place') ?? '';
      const leads = query.getAll('lead');
      if (!place && leads.length === 0) return inThread('drawImage', seed, size, extension, title);
      const [placeImage, ...leadImages] = await Promise.all([place, ...leads].map((url) => readFrom(c, url)));
      return inThread('drawFrame', seed, size, extension, placeImage, leadImages, title);
    });
    serveImage(`${CLIP}/:file{poster`, async (c, query) =>
      inThread('drawPoster', await reelOf(c, query, POSTER_SECONDS), extension),
    );
    serveImage(`${CLIP}/sprites/:file{[\\d.]+`, async (c, query) => {
      const seconds = secondsOf(c, MAX_CLIP_SECONDS);
      return inThread('drawSprite', await reelOf(c, query, seconds), seconds, extension);
    });
  }

  serve(`/tunes/:seed{${SEED}}/:file{\\d+\\.wav}`, 'audio/wav', async (c, query) => {
    const [seed, seconds] = [c.req.param('seed')!, secondsOf(c, MAX_TUNE_SECONDS)];
    const recording = query.get('recording');
    if (!recording) return inThread('synthesizeTune', seed, seconds);
    const song = await readFrom(c, recording);
    if (!song) throw new HttpError(404, '音频不存在');
    return inLongThread('playAlong', seed, seconds, song);
  });

  serve(`${CLIP}/:file{[\\d.]+\\.webm}`, 'video/webm', async (c, query) =>
    inThread('renderClip', await reelOf(c, query, secondsOf(c, MAX_CLIP_SECONDS))),
  );
  routes.get('/visual-styles/:file{vsm_[a-z_]+(?:\\.thumb)?\\.webp}', (c) => sendWebp(c, VISUAL_STYLES));
  routes.get('/ads/:file{[a-z-]+\\.webp}', (c) => sendWebp(c, ADS));
  // For tests that need any video.
  serve('/clip.webm', 'video/webm', () =>
    inThread('renderClip', {
      size: clipSize('16:9'),
      cuts: [['', SAMPLE_CLIP_SECONDS]],
      images: {},
      seed: 'sea-dusk',
    }),
  );

  return routes;
}
