import { FALLBACK_LANGUAGE, LANGUAGES, uiLanguage } from '@/texts/languages';
import { i18next } from '@/texts/setup';
import { getEffectiveTimeZone } from './clientTimeZone';

/** ISO-8601 text, milliseconds since the epoch, or a date. */
export type DateValue = string | number | Date;

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
/** The phone's clock may be behind the server's by this much. */
const FUTURE_TOLERANCE = 2 * MINUTE;

const dateParts = { year: 'numeric', month: '2-digit', day: '2-digit' } as const;
const timeParts = { hour: '2-digit', minute: '2-digit' } as const;

/**
 * Cached, because creating a formatter takes far longer than using it, and lists show a date in every row.
 */
const formatters = new Map<string, Intl.DateTimeFormat>();

function formatterFor(locale: string, options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = JSON.stringify([locale, options]);
  const known = formatters.get(key) ?? new Intl.DateTimeFormat(locale, options);
  formatters.set(key, known);
  return known;
}

/** Returns an empty text for an invalid date or zone, so that no screen crashes because of one. */
function formatInZone(
  value: DateValue,
  language: string,
  zone: string,
  parts: Intl.DateTimeFormatOptions,
): string {
  try {
    return formatterFor(LANGUAGES[uiLanguage(language)].locale, { ...parts, timeZone: zone }).format(
      new Date(value),
    );
  } catch {
    return '';
  }
}

export const formatDateTimeInZone = (value: DateValue, language: string, zone: string): string =>
  formatInZone(value, language, zone, { ...dateParts, ...timeParts });

export const formatDateInZone = (value: DateValue, language: string, zone: string): string =>
  formatInZone(value, language, zone, dateParts);

export const formatTimeInZone = (value: DateValue, language: string, zone: string): string =>
  formatInZone(value, language, zone, timeParts);

const RELATIVE_TIME_WORDS = {
  justNow: 'time.just_now',
  minutesAgo: 'time.minutes_ago',
  hoursAgo: 'time.hours_ago',
  daysAgo: 'time.days_ago',
} as const;

export const relativeTimeWord = (
  key: keyof typeof RELATIVE_TIME_WORDS,
  language: string,
  count?: number,
): string => i18next.t(RELATIVE_TIME_WORDS[key], { ns: 'common', lng: uiLanguage(language), n: count });

/** How long ago it was, up to a week; then the date. */
export function formatRelativeTime(value: DateValue, language: string, zone: string): string {
  const age = Date.now() - new Date(value).getTime();
  if (Number.isNaN(age)) return '';
  const distance = Math.abs(age);
  if (distance < MINUTE || (age < 0 && distance < FUTURE_TOLERANCE)) {
    return relativeTimeWord('justNow', language);
  }
  if (distance < HOUR) return relativeTimeWord('minutesAgo', language, Math.floor(distance / MINUTE));
  if (distance < DAY) return relativeTimeWord('hoursAgo', language, Math.floor(distance / HOUR));
  if (distance < 7 * DAY) return relativeTimeWord('daysAgo', language, Math.floor(distance / DAY));
  return formatDateInZone(value, language, zone);
}

export const currentLanguage = (): string => i18next.language || FALLBACK_LANGUAGE;

/** In the user's language and time zone, for display. */
export const formatLocalDateTime = (value: DateValue): string =>
  formatDateTimeInZone(value, currentLanguage(), getEffectiveTimeZone());

export const formatLocalDate = (value: DateValue): string =>
  formatDateInZone(value, currentLanguage(), getEffectiveTimeZone());

export const formatLocalTime = (value: DateValue): string =>
  formatTimeInZone(value, currentLanguage(), getEffectiveTimeZone());

export const formatRelativeTimeLocal = (value: DateValue): string =>
  formatRelativeTime(value, currentLanguage(), getEffectiveTimeZone());
