import { Lunar, Solar } from 'lunar-typescript';

export type LunarToSolar = typeof lunarToSolar;

/** Null for a date that the lunar calendar doesn't have. The library is heavy: import this module on demand. */
export function lunarToSolar(
  year: number,
  month: number,
  day: number,
): { month: number; day: number } | null {
  try {
    const solar = Lunar.fromYmd(year, month, day).getSolar();
    return { month: solar.getMonth(), day: solar.getDay() };
  } catch {
    return null;
  }
}

interface BirthTime {
  calendar: 'solar' | 'lunar';
  year: number;
  month: number;
  day: number;
  hour: number;
  minute: number;
}

/**
 * The stem and branch of the year in a birth chart, such as "甲戌". That year begins at the start of spring, around
 * 4 February, and not at the lunar new year. Null for a date that the lunar calendar doesn't have.
 */
export function birthYearPillar({ calendar, year, month, day, hour, minute }: BirthTime): string | null {
  const time = [year, month, day, hour, minute, 0] as const;
  try {
    const birth = calendar === 'lunar' ? Lunar.fromYmdHms(...time) : Solar.fromYmdHms(...time).getLunar();
    return birth.getYearInGanZhiExact();
  } catch {
    return null;
  }
}
