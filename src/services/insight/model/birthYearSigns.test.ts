import { expect, it } from 'vitest';
import { birthYearPillar } from '@/lib/calendar/lunarToSolar';
import { elementOf, pillarOfDate, pillarOfYear, zodiacAnimalOf } from './birthYearSigns';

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

it('knows the pillar of the first and last days of a chart year without the library', () => {
  for (let year = 1900; year <= 2100; year++) {
    for (const [month, day, hour, minute] of [
      [1, 1, 0, 0],
      [2, 2, 23, 59],
      [2, 6, 0, 0],
      [12, 31, 23, 59],
    ] as const) {
      const exact = birthYearPillar({ calendar: 'solar', year, month, day, hour, minute });
      expect(pillarOfDate(year, month, day), `${year}-${month}-${day}`).toBe(exact);
    }
  }
});
