import { createCanvas } from '@napi-rs/canvas';
import { expect, it } from 'vitest';
import { composeFrom } from './composition';

const photo = {
  bytes: createCanvas(30, 20).toBuffer('image/png'),
  keep: async () => 'photo',
  without: async () => null,
};

it.each([
  ['Add a boat to this photo', { reference: 'photo', words: 'plain', shot: 'beside-with-boat' }],
  ['让画面更温暖', { reference: 'photo', words: 'autumn-plain' }],
  ['把背景换成沙漠', { words: 'desert-plain', shot: 'close', pictures: { leads: ['photo'] } }],
  ['@图1 的女孩骑着自行车', { shot: 'full-with-bike', pictures: { leads: ['photo'] } }],
])('makes of a photo and "%s" what the words ask for', async (prompt, composition) => {
  const made = await composeFrom(prompt, [photo]);

  expect(made).toMatchObject(composition);
  expect(made.reference === undefined).toBe(made.pictures !== undefined);
});
