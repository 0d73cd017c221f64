import { Lunar } from 'lunar-typescript';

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
