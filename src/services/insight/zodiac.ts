import { i18next } from '@/texts/setup';

/** A sign begins on its first day of `month` and ends on its last day of the month after. */
const SIGNS = [
  { key: 'aquarius', glyph: '♒', month: 1, firstDay: 20, lastDay: 18 },
  { key: 'pisces', glyph: '♓', month: 2, firstDay: 19, lastDay: 20 },
  { key: 'aries', glyph: '♈', month: 3, firstDay: 21, lastDay: 19 },
  { key: 'taurus', glyph: '♉', month: 4, firstDay: 20, lastDay: 20 },
  { key: 'gemini', glyph: '♊', month: 5, firstDay: 21, lastDay: 21 },
  { key: 'cancer', glyph: '♋', month: 6, firstDay: 22, lastDay: 22 },
  { key: 'leo', glyph: '♌', month: 7, firstDay: 23, lastDay: 22 },
  { key: 'virgo', glyph: '♍', month: 8, firstDay: 23, lastDay: 22 },
  { key: 'libra', glyph: '♎', month: 9, firstDay: 23, lastDay: 23 },
  { key: 'scorpio', glyph: '♏', month: 10, firstDay: 24, lastDay: 22 },
  { key: 'sagittarius', glyph: '♐', month: 11, firstDay: 23, lastDay: 21 },
  { key: 'capricorn', glyph: '♑', month: 12, firstDay: 22, lastDay: 19 },
] as const;

/** A western sign in the current language. */
export interface Zodiac {
  key: (typeof SIGNS)[number]['key'];
  /** Glyph. */
  i: string;
  /** Name. */
  n: string;
  /** Element. */
  e: string;
  /** Description. */
  d: string;
}

export function zodiacForDate(month: number, day: number): Zodiac | null {
  const sign = SIGNS.find(
    (row) =>
      (month === row.month && day >= row.firstDay) || (month === (row.month % 12) + 1 && day <= row.lastDay),
  );
  if (!sign) return null;
  const text = (part: 'name' | 'element' | 'desc') =>
    i18next.t(`zodiac.${sign.key}_${part}`, { ns: 'common' });
  return { key: sign.key, i: sign.glyph, n: text('name'), e: text('element'), d: text('desc') };
}
