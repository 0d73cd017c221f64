/*
 * Words a timestamp as its age in whole minutes, hours or days, rounded down: 90 minutes reads as
 * 1 hour, and 47 hours as 1 day.
 */
import type { TFunction } from 'i18next';

export function formatInboxTime(time: string, t: TFunction<'my'>, now = Date.now()): string {
  // A time slightly in the future, as from differing clocks, gives negative minutes and ends as
  // "just now".
  const minutes = Math.floor((now - Date.parse(time)) / 60_000);
  const hours = Math.floor(minutes / 60);
  if (hours >= 24) return t('time_days_ago', { count: Math.floor(hours / 24) });
  if (hours >= 1) return t('time_hours_ago', { count: hours });
  return minutes >= 1 ? t('time_minutes_ago', { count: minutes }) : t('time_just_now');
}
