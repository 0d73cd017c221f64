import { createCanvas, loadImage } from '@napi-rs/canvas';
import { Hono } from 'hono';
import { expect, it } from 'vitest';
import { createTokenSigner } from '../auth/tokens';
import type { CloudEnv, ObjectStore } from '../contract';
import { replyToError } from '../errorResponses';
import { LOCAL_ORIGIN } from '../origin';
import { frameAt } from './clips/film';
import { mediaRoutes } from './routes';
import { createMediaSealer } from './sealing';
import { readSource } from './sources';
import { clipPosterUrl, clipSprite, clipUrl, frameUrl, imageUrl, tuneUrl } from './urls';

const sealer = createMediaSealer(createTokenSigner(new Uint8Array(32)));
const objects = { get: async () => null } as Partial<ObjectStore> as ObjectStore;
const routes = mediaRoutes(new Hono(), objects, sealer).onError((error, c) =>
  replyToError(error, c, console.error),
);
const get = async (url: string) => routes.request(url.replace(`${LOCAL_ORIGIN}/media`, ''));

async function sizeOf(url: string): Promise<[width: number, height: number]> {
  const { width, height } = await loadImage(await (await get(url)).arrayBuffer());
  return [width, height];
}

it.each([
  ['16:9', 16 / 9],
  ['2:3', 2 / 3],
  ['21:9', 21 / 9],
  ['auto', 1],
])('draws an image in the ratio %s', async (ratio, aspect) => {
  const [width, height] = await sizeOf(imageUrl('any', ratio));
  expect(width / height).toBeCloseTo(aspect, 1);
});

it('still serves images that were stored as PNG', async () => {
  expect((await routes.request('/covers/city-night-3.png')).headers.get('content-type')).toBe('image/png');
});

it('draws a poster and a sprite sheet that fit the clip', async () => {
  expect(await sizeOf(clipPosterUrl('shot', '3:4'))).toEqual([416, 554]);

  const { url, layout } = clipSprite('shot', 65, '3:4');
  expect(await sizeOf(url)).toEqual([layout.columns * layout.tile_width, layout.rows * layout.tile_height]);
  expect(layout.frame_count * layout.interval_seconds).toBeGreaterThanOrEqual(65);
  expect(layout.frame_count).toBeLessThanOrEqual(layout.columns * layout.rows);
});

it('makes a film from images, in their order and with their durations', () => {
  const still = (colour: string) => {
    const canvas = createCanvas(90, 60);
    const ctx = canvas.getContext('2d');
    ctx.fillStyle = colour;
    ctx.fillRect(0, 0, 90, 60);
    return canvas;
  };
  const cuts = [
    { still: still('red'), seconds: 2 },
    { still: still('blue'), seconds: 3 },
  ];
  const coloursAt = (seconds: number) =>
    frameAt(cuts, { width: 16, height: 9 }, seconds).getContext('2d').getImageData(8, 4, 1, 1).data;

  expect([0, 1.9, 2, 4.9, 9].map((seconds) => coloursAt(seconds)[0])).toEqual([255, 255, 0, 0, 0]);
});

const photo = `${LOCAL_ORIGIN}/storage/v1/object/photo`;
it.each([
  imageUrl('sea', '1:1', 'Title', photo),
  frameUrl('sea--wide', '16:9', { place: photo, leads: [photo] }),
  clipUrl('sea', 4, '16:9', [[photo, 4]]),
  clipPosterUrl('sea', '16:9', [[photo, 4]]),
])('hides what the medium at %s is made from', (url) => {
  const { searchParams } = new URL(url);
  const sealed = sealer.seal(JSON.stringify({ url }));
  expect(sealed).not.toMatch(/photo|cuts/);
  const shown = JSON.parse(sealed).url;
  expect([...sealer.queryOf(shown)]).toEqual([...searchParams]);
  expect(() => sealer.queryOf(shown.replace('/sea', '/lake'))).toThrow('文件不存在');
});

it.each([
  '/tunes/a/999.wav',
  '/clips/a/square/601.webm',
  '/clips/a/square/1.2.3.webm',
  '/clips/a/constructor/4.webm',
  '/clips/a/square/sprites/0.png',
  '/images/a/9000x9000.png',
])('refuses to generate %s', async (path) => {
  expect((await get(path)).status).toBe(400);
});

it('shortens a tune to the maximum length', async () => {
  expect((await get(tuneUrl('a', 999))).status).toBe(200);
});

it('sends all the rest of a long song for a range without an end', async () => {
  const path = '/tunes/any/40.wav';
  const whole = Buffer.from(await (await routes.request(path)).arrayBuffer());
  const reply = await routes.request(path, { headers: { range: 'bytes=1000-' } });
  expect(reply.headers.get('content-range')).toBe(`bytes 1000-${whole.length - 1}/${whole.length}`);
  expect(Buffer.from(await reply.arrayBuffer()).equals(whole.subarray(1000))).toBe(true);
});

it('finds an uploaded photo after the services have moved to another port', async () => {
  const path = '/storage/v1/object/public/uploads/me.png';
  const services = new Hono<CloudEnv>().get(path, (c) => c.body('photo'));
  const bytes = await readSource(services, objects, `http://app.localhost:1${path}`, 'http://127.0.0.1:2');
  expect(Buffer.from(bytes!).toString()).toBe('photo');
});
