import { createCanvas } from '@napi-rs/canvas';
import { expect, it } from 'vitest';
import { paint } from './paint';
import { tintOf } from './tint';
import { readSeed, seedOf } from './vocabulary';

it.each([
  ['雨夜里骑单车回家的人', { figures: ['bicycle'], weather: 'rain', hour: 'night' }],
  ['水墨竹林，古琴', { figures: ['zither'], place: 'garden', finish: 'ink' }],
  [
    'A cat on a neon street, pixel art',
    { figures: ['cat'], place: 'street', hour: 'neon', finish: 'pixels' },
  ],
  ['海边彈吉他的少年，日落，油畫', { figures: ['guitarist'], place: 'sea', hour: 'dusk', finish: 'oil' }],
  ['A singer on a concert stage', { figures: ['singer'], place: 'stage' }],
  ['灯塔下的橘猫，黑色的天空', { figures: ['lighthouse', 'cat'], place: 'heights', fur: 'ginger' }],
  ['雨夜的街道', { place: 'street', weather: 'rain', hour: 'night' }],
  ['zzz', { figures: [], place: undefined }],
])('paints what "%s" names', (text, motif) => {
  expect(readSeed(seedOf(text, 'a1b2'))).toMatchObject(motif);
});

it('takes its colours from a reference image', async () => {
  const reference = createCanvas(8, 8);
  const ctx = reference.getContext('2d');
  ctx.fillStyle = '#1f7a3c';
  ctx.fillRect(0, 0, 8, 8);
  const seed = seedOf('mountains', '1', (await tintOf(reference.toBuffer('image/png')))!);

  const { data } = paint(seed, { width: 64, height: 64 }).getImageData(0, 0, 64, 64);

  const sum = (channel: number) =>
    data.reduce((total, value, at) => total + (at % 4 === channel ? value : 0), 0);
  expect(sum(1)).toBeGreaterThan(1.3 * sum(0));
  expect(sum(1)).toBeGreaterThan(1.3 * sum(2));
});
