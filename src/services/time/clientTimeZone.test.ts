/*
 * Checks which time zone calls carry and how a region is found, on faked devices and browsers. The
 * module keeps an override and a cached device zone between calls, so each test's state has to be
 * cleared afterwards.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  detectRegionCode,
  getEffectiveTimeZone,
  isValidRegionCode,
  isValidTimeZone,
  regionFromLanguageTag,
  setClientTimeZoneOverride,
} from './clientTimeZone';

/**
 * Only the reported zone is faked. Formatters are still really created, so "Nowhere/Land" fails
 * the validity check and ends as UTC.
 */
const deviceIn = (timeZone: string) =>
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue({ timeZone } as never);

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  setClientTimeZoneOverride('');
});

test.each([
  ['', 'Asia/Taipei', 'Asia/Taipei'],
  ['Europe/Paris', 'Asia/Taipei', 'Europe/Paris'],
  ['UTC', 'Asia/Taipei', 'Asia/Taipei'],
  ['', 'Nowhere/Land', 'UTC'],
])('with the choice "%s" on a device in %s calls carry %s', (override, device, expected) => {
  deviceIn(device);
  // Even an empty choice drops the cached device zone, which the unchanged clock offset would
  // otherwise keep from the row before.
  setClientTimeZoneOverride(override);
  expect(getEffectiveTimeZone()).toBe(expected);
});

test.each([
  ['zh-Hans-CN', 'CN'],
  ['en-gb', 'GB'],
  ['es-419', null],
  ['en', null],
])('the region of %s is %s', (tag, region) => {
  expect(regionFromLanguageTag(tag)).toBe(region);
});

test('the region comes from the browser, then the interface, then the clock', () => {
  deviceIn('Asia/Taipei');
  // Neither "zh" nor "en" has a region, so the clock decides.
  vi.stubGlobal('navigator', { language: 'zh' });
  expect([detectRegionCode('en'), detectRegionCode('zh-CN')]).toEqual(['TW', 'CN']);
  vi.stubGlobal('navigator', { language: 'fr-CA' });
  expect(detectRegionCode('zh-CN')).toBe('CA');
});

test('invalid region codes and time zones are refused', () => {
  expect([' cn ', 'ZZ', 'C1', 'CHN'].map(isValidRegionCode)).toEqual([true, false, false, false]);
  expect(['Asia/Tokyo', '', 'x'.repeat(65)].map(isValidTimeZone)).toEqual([true, false, false]);
});
