/*
 * Checks the short counts and relative times shown with comments, mostly at the values where the
 * wording changes.
 */
import { expect, test } from 'vitest';
import { formatLocalDate } from '@/services/time/dateFormats';
import { formatCommentCount, formatCommentTime } from './commentTexts';

test('counts are short', () => {
  // 1050 makes 10.5 hundreds, which round up to 11 and show as 1.1K; 1950 rounds to 20 and shows
  // as 2K.
  const shown = [-5, 999.9, 1000, 1050, 1234, 1950, 12000].map(formatCommentCount);
  expect(shown).toEqual(['0', '999', '1K', '1.1K', '1.2K', '2K', '12K']);
});

test('times are relative for a week, and then shown as dates', () => {
  const minute = 60_000;
  const ago = (minutes: number) => new Date(Date.now() - minutes * minute).toISOString();
  const day = 24 * 60;
  const shown = [-5, 0.5, 59, 23 * 60, 6 * day].map((minutes) => formatCommentTime(ago(minutes)));
  expect(shown).toEqual(['刚刚', '刚刚', '59 分钟前', '23 小时前', '6 天前']);
  expect(formatCommentTime(ago(7 * day))).toBe(formatLocalDate(ago(7 * day)));
});
