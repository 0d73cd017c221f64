/*
 * Checks dates in several languages and zones, and the wording of relative times, against a fixed
 * clock. The English texts are loaded explicitly once, and every test runs on fake timers because
 * relative times are measured from the current time.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { loadTexts } from '@/texts/setup';
import {
  formatDateInZone,
  formatDateTimeInZone,
  formatRelativeTime,
  formatTimeInZone,
  relativeTimeWord,
} from './dateFormats';

/** Newer versions of the language data use narrow no-break spaces. */
const plain = (text: string) => text.replace(/\s/g, ' ');

/**
 * At 15:05 UTC it is 23:05 in Shanghai but already 03:05 of the next day in Auckland, so the rows
 * also cover a change of date.
 */
const now = Date.parse('2026-08-01T15:05:00Z');
const SECOND = 1000;
const MINUTE = 60 * SECOND;
const DAY = 24 * 60 * MINUTE;

beforeAll(() => loadTexts('en'));
beforeEach(() => vi.useFakeTimers({ now }));
afterEach(() => vi.useRealTimers());

test.each([
  ['zh-CN', 'Asia/Shanghai', '2026/08/01 23:05', '2026/08/01', '23:05'],
  ['zh-TW', 'Pacific/Auckland', '2026/08/02 上午03:05', '2026/08/02', '上午03:05'],
  ['en', 'America/Los_Angeles', '08/01/2026, 08:05 AM', '08/01/2026', '08:05 AM'],
  ['fr', 'UTC', '2026/08/01 15:05', '2026/08/01', '15:05'],
  ['en', 'Mars/Olympus', '', '', ''],
])('a date in %s and %s', (language, zone, dateTime, date, time) => {
  // The three calls pass a number, a date and ISO text, so each form of input is covered.
  expect(plain(formatDateTimeInZone(now, language, zone))).toBe(dateTime);
  expect(plain(formatDateInZone(new Date(now), language, zone))).toBe(date);
  expect(plain(formatTimeInZone(new Date(now).toISOString(), language, zone))).toBe(time);
});

// Units are rounded down: 7 days less an hour reads as 6 days, and a full 7 days gives the date. A
// time 90 seconds ahead is within the tolerance of 2 minutes; one 3 minutes ahead is worded by its
// distance.
test.each([
  [-59 * SECOND, '刚刚'],
  [-MINUTE, '1 分钟前'],
  [-59 * MINUTE, '59 分钟前'],
  [-60 * MINUTE, '1 小时前'],
  [-DAY, '1 天前'],
  [-7 * DAY + 60 * MINUTE, '6 天前'],
  [-7 * DAY, '2026/07/25'],
  [90 * SECOND, '刚刚'],
  [3 * MINUTE, '3 分钟前'],
  [Number.NaN, ''],
])('a date %d ms from now reads "%s"', (distance, text) => {
  expect(formatRelativeTime(now + distance, 'zh-CN', 'Asia/Shanghai')).toBe(text);
});

test('an unknown language uses the texts of the first one', () => {
  expect(relativeTimeWord('minutesAgo', 'fr', 5)).toBe('5 分钟前');
  expect(relativeTimeWord('minutesAgo', 'en', 5)).toBe('5 min ago');
});
