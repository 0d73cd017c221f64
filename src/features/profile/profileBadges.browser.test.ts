/*
 * Checks the badges and fallback names of profiles, with the real lunar converter and the real
 * texts. The cases sit mostly at the edges: the first and last days of signs, impossible dates and
 * text that doesn't belong in a profile.
 */
import { expect, it } from 'vitest';
import { lunarToSolar } from '@/lib/calendar/lunarToSolar';
import { profileDisplayName, shortProfileId } from '@/services/social/profileDisplay';
import { profileBadges } from './profileBadges';

const born = (birth_month: number, birth_day: number) => ({ birth_month, birth_day });
const lunar = { birth_calendar: 'lunar', birth_year: 2023 };

// The published sign columns win over the birth date: '3' and '21' give Aries although the
// birthday is 1 August. A published month of 0 is out of range, and with no birth date beside it
// there is no sign.
it.each([
  [born(1, 19), 'capricorn'],
  [born(1, 20), 'aquarius'],
  [born(12, 21), 'sagittarius'],
  [born(12, 22), 'capricorn'],
  [born(13, 1), undefined],
  [{ zodiac_month: '3', zodiac_day: '21', ...born(8, 1) }, 'aries'],
  [{ zodiac_month: 0, zodiac_day: 21 }, undefined],
  [{ ...lunar, ...born(1, 1) }, 'aquarius'],
  // That lunar month had only 29 days.
  [{ ...lunar, ...born(1, 30) }, undefined],
])('finds the sign of %o', (profile, sign) => {
  expect(profileBadges(profile, lunarToSolar).zodiac?.key).toBe(sign);
});

it('takes the day master from the published columns, else from the chart', () => {
  // The chart differs from the published columns in both stem and element, so the label shows
  // which source was used.
  const bazi_data = { 日主: '丙', 日柱: { 天干: { 五行: '火' } } };
  const label = (profile: object) => profileBadges(profile).dayMasterLabel;
  expect(label({ day_master: ' 甲 ', day_master_element: '木', bazi_data })).toBe('甲木命');
  // A blank element makes the published pair incomplete, so the chart decides.
  expect(label({ day_master: '甲', day_master_element: ' ', bazi_data })).toBe('丙火命');
  expect(label({ day_master: '甲' })).toBeNull();
  // Text with placeholder syntax must be rejected before it gets into a translation.
  expect(label({ day_master: '甲', day_master_element: '{{defaultValue}}'.repeat(99) })).toBeNull();
  expect(label({ day_master: '甲乙', day_master_element: '木' })).toBeNull();
});

it('names a profile that has no name', () => {
  expect(profileDisplayName({ display_name: '' }, { email: 'mona@example.invalid' })).toBe('mona');
  expect(profileDisplayName(null)).toBe('旅行者');
  expect([shortProfileId('3f2a9c1e-0000'), shortProfileId(null)]).toEqual(['3F2A9C1E', '--------']);
});
