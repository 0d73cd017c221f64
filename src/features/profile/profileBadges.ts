/*
 * Works out a profile's badges from loosely typed data: the zodiac sign, the MBTI type and the day
 * master. Each has its own order of sources, with published columns tried before the birth date or
 * the chart. Values that don't fit are turned into null or an empty string instead of throwing,
 * since users can write their own profile data.
 */
import type { LunarToSolar } from '@/lib/calendar/lunarToSolar';
import { asRecord, asText, type JsonRecord, trimmedText } from '@/lib/values';
import { resolveMbtiResult } from '@/services/insight/mbtiResult';
import { getMbtiTypeName } from '@/services/insight/mbtiTexts';
import { type Zodiac, zodiacForDate } from '@/services/insight/zodiac';
import { i18next } from '@/texts/setup';

export interface ProfileBadges {
  zodiac: Zodiac | null;
  /** May come from a test taken on this device, so only use it for the user's own profile. */
  mbtiType: string;
  /**
   * Empty when there is no type.
   */
  mbtiLabel: string;
  dayMasterLabel: string | null;
}

/**
 * The integer check also turns away NaN, which `Number` gives for text that isn't a number.
 */
const isBetween = (value: number, min: number, max: number) =>
  Number.isInteger(value) && value >= min && value <= max;

/**
 * The year is required because the converter can't place a lunar month and day without it.
 */
export function hasLunarBirthDate(profile: object | null | undefined): boolean {
  const { birth_calendar, birth_year } = asRecord(profile);
  return birth_calendar === 'lunar' && Boolean(birth_year);
}

/**
 * Published values win when both are in range, so '3' and '21' give month 3 and day 21. Otherwise
 * the birth date is used, and the result is null or undefined when that gives no solar date.
 */
function solarBirthday(profile: JsonRecord, lunarToSolar: LunarToSolar | undefined) {
  const published = { month: Number(profile.zodiac_month), day: Number(profile.zodiac_day) };
  if (isBetween(published.month, 1, 12) && isBetween(published.day, 1, 31)) return published;

  const month = Number(profile.birth_month);
  const day = Number(profile.birth_day);
  // Catches 0 as well as NaN. A month such as 13 still passes here.
  if (!month || !day) return null;
  // Without the converter a lunar birthday gives undefined. Reading it as a solar date would show
  // a wrong sign: lunar 1/1 of 2023 is 22 January, not 1 January.
  return hasLunarBirthDate(profile) ? lunarToSolar?.(Number(profile.birth_year), month, day) : { month, day };
}

/**
 * Split into single characters so that `includes` matches one whole stem. In a plain string, '甲乙'
 * would be found too.
 */
const STEMS = [...'甲乙丙丁戊己庚辛壬癸'];
const ELEMENTS = ['木', '火', '土', '金', '水'] as const;

/** Null for anything else that somebody has written into their profile. */
function formatDayMaster(stem: string, elementText: string): string | null {
  const element = ELEMENTS.find((name) => name === elementText);
  if (!element || !STEMS.includes(stem)) return null;
  const elementName = i18next.t(`wuxing.${element}`, { ns: 'common' });
  return i18next.t('day_master_fmt', { ns: 'common', stem, element: elementName });
}

function dayMasterLabel(profile: JsonRecord): string | null {
  const stem = trimmedText(profile.day_master);
  const element = trimmedText(profile.day_master_element);
  // Once both columns are filled they decide alone: a pair such as '甲乙' and '木' gives null, even
  // if the chart holds a valid one. The chart is read only when one of them is missing or blank.
  if (stem && element) return formatDayMaster(stem, element);

  const chart = asRecord(profile.bazi_data);
  const chartStem = asText(chart.日主);
  const chartElement = asText(asRecord(asRecord(chart.日柱).天干).五行);
  return chartStem && chartElement ? formatDayMaster(chartStem, chartElement) : null;
}

/**
 * Works for the user's own and for public profiles. The sign of a lunar birthday needs the converter: see
 * `useProfileBadges`.
 */
export function profileBadges(
  profile: object | null | undefined,
  lunarToSolar?: LunarToSolar,
): ProfileBadges {
  const row = asRecord(profile);
  const birthday = solarBirthday(row, lunarToSolar);
  const { mbtiType } = resolveMbtiResult(profile);
  return {
    zodiac: birthday ? zodiacForDate(birthday.month, birthday.day) : null,
    mbtiType,
    mbtiLabel: mbtiType && getMbtiTypeName(mbtiType),
    dayMasterLabel: dayMasterLabel(row),
  };
}
