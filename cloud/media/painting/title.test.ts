import { createCanvas } from '@napi-rs/canvas';
import { expect, it } from 'vitest';
import { fontOf } from './fonts';
import { wrapText } from './title';

it.each([
  ['我说 baby don’t go', ['我', '说', 'baby', 'don’t', 'go']],
  ['她说“再见”，走', ['她', '说', '“再', '见”，', '走']],
  ['爱人，goodbye', ['爱', '人，', 'goodbye']],
  ['走👨‍👩‍👧', ['走', '👨‍👩‍👧']],
])('breaks "%s" neither inside a word or an emoji nor before punctuation', (text, lines) => {
  const ctx = createCanvas(1, 1).getContext('2d');
  ctx.font = `10px ${fontOf(text)}`;
  expect(wrapText(ctx, text, 1).map((line) => line.trimEnd())).toEqual(lines);
});
