/*
 * Checks units by language, rounding down and bad input.
 */
import { expect, it } from 'vitest';
import { formatStatCount } from './formatStatCount';

// 9999 in English gives 99 tenths of a thousand, so 9.9K.
it.each([
  [999, 'en', '999'],
  [1050, 'en', '1K'],
  [9999, 'en', '9.9K'],
  [12_345, 'en', '12K'],
  [2_300_000, 'en', '2.3M'],
  [9999, 'zh-CN', '9999'],
  [12_345, 'zh-TW', '1.2万'],
  [-3, 'en', '0'],
  [undefined, 'zh-CN', '0'],
])('shows %s in %s as %s', (count, language, shown) => {
  expect(formatStatCount(count, language)).toBe(shown);
});
