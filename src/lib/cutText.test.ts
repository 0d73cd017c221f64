import { expect, it } from 'vitest';
import { cutText } from './cutText';

it.each([
  ['小月', 1, '小…'],
  ['🌙小月', 1, '🌙…'],
  ['👩‍🚀', 1, '👩‍🚀'],
  ['晚安🌙', 3, '晚安…'],
  ['晚安🌙', 4, '晚安🌙'],
  ['', 1, ''],
  [`a${'\u0301'.repeat(5000)}`, 300, `a${'\u0301'.repeat(63)}…`],
])('cuts %j to %i without halving a character', (text, maxLength, shown) => {
  expect(cutText(text, maxLength, '…')).toBe(shown);
});
