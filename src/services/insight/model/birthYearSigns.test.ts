import { expect, it } from 'vitest';
import { birthYearPillar } from '@/lib/calendar/lunarToSolar';
import { elementOf, pillarOfYear, zodiacAnimalOf } from './birthYearSigns';

it.each([
  ['solar', 1995, 1, 1, 'dog wood'],
  ['solar', 1995, 2, 1, 'dog wood'],
  ['solar', 1995, 2, 5, 'pig wood'],
  ['solar', 2000, 1, 31, 'rabbit earth'],
  ['lunar', 1995, 1, 1, 'dog wood'],
  ['lunar', 1995, 12, 29, 'rat fire'],
] as const)('the %s date %i-%i-%i has the signs %s', (calendar, year, month, day, signs) => {
  const pillar = birthYearPillar({ calendar, year, month, day, hour: 12, minute: 0 })!;
  expect(`${zodiacAnimalOf(pillar)?.key} ${elementOf(pillar)?.key}`).toBe(signs);
});

it('names the pillar of a calendar year', () => {
  expect([1984, 1995, 2020].map(pillarOfYear)).toEqual(['甲子', '乙亥', '庚子']);
});
