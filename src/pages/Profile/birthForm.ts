/*
 * Defines the birth form and its conversion from the stored profile and into the calculation
 * request. The form may hold a day that its month lacks, or a time that is marked as unknown.
 * `effectiveBirth` resolves both, and whatever is sent or calculated has to go through it, while
 * the form itself keeps what was chosen.
 */
import { finiteNumber, type JsonRecord } from '@/lib/values';
import type { BaziCalculationRequest } from '@/services/insight/model/baziData';

export interface BirthForm {
  calendar: BaziCalculationRequest['birth_calendar'];
  gender: BaziCalculationRequest['gender'];
  year: number;
  month: number;
  /** The day that was last chosen. It is kept while a shorter month is selected: see `effectiveDay`. */
  day: number;
  hour: number;
  minute: number;
  isTimeUnknown: boolean;
  timeZone: string;
}

/**
 * Lunar months have 29 or 30 days. The form allows 30 for all of them, so a chosen lunar date need
 * not exist.
 */
const LUNAR_MONTH_DAYS = 30;
const NOON = { hour: 12, minute: 0 };

export const blankBirthForm = (timeZone: string): BirthForm => ({
  calendar: 'solar',
  gender: 1,
  year: 1995,
  month: 1,
  day: 1,
  ...NOON,
  isTimeUnknown: false,
  timeZone,
});

/** The fields that the profile has a value for. */
export function storedBirthFields(
  profile: JsonRecord,
  isValidZone: (zone: string) => boolean,
): Partial<BirthForm> {
  const { birth_timezone: zone } = profile;
  // Zero counts as unset for year, month and day, but is valid for gender, hour and minute, which
  // therefore lack the `|| null`.
  const fields = {
    calendar: profile.birth_calendar || null,
    gender: finiteNumber(profile.gender),
    year: finiteNumber(profile.birth_year) || null,
    month: finiteNumber(profile.birth_month) || null,
    day: finiteNumber(profile.birth_day) || null,
    hour: finiteNumber(profile.birth_hour),
    minute: finiteNumber(profile.birth_minute),
    timeZone: typeof zone === 'string' && isValidZone(zone) ? zone : null,
  };
  // Null fields are removed because the result is spread over a form, where they would overwrite
  // its defaults.
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== null));
}

/**
 * Day 0 is the last day of the month before, and `Date` counts months from 0. So `new Date(2024,
 * 2, 0)` is 29 February 2024 for month 2.
 */
export const daysInMonth = ({ calendar, year, month }: BirthForm): number =>
  calendar === 'lunar' ? LUNAR_MONTH_DAYS : new Date(year, month, 0).getDate();

export const effectiveDay = (form: BirthForm): number => Math.min(form.day, daysInMonth(form));

/** The form with an existing day, and with noon for an unknown time. */
export const effectiveBirth = (form: BirthForm): BirthForm => ({
  ...form,
  day: effectiveDay(form),
  ...(form.isTimeUnknown && NOON),
});

export function calculationRequest(form: BirthForm): BaziCalculationRequest {
  // Calendar, time zone and gender are read from `form` below, since `effectiveBirth` leaves them
  // as they are.
  const { year, month, day, hour, minute } = effectiveBirth(form);
  return {
    birth_year: year,
    birth_month: month,
    birth_day: day,
    birth_hour: hour,
    birth_minute: minute,
    birth_calendar: form.calendar,
    birth_timezone: form.timeZone,
    gender: form.gender,
  };
}
