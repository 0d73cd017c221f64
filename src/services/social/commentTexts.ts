import { formatLocalDate } from '@/services/time/dateFormats';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';

const MINUTE_MS = 60_000;

/** How long ago a comment was written; its date after a week. */
export function formatCommentTime(time: string): string {
  const say = (key: TextKey<'common'>, n?: number) => i18next.t(key, { ns: 'common', n });
  const minutes = Math.floor((Date.now() - Date.parse(time)) / MINUTE_MS);
  if (minutes < 1) return say('time.just_now');
  if (minutes < 60) return say('time.minutes_ago', minutes);
  const hours = Math.floor(minutes / 60);
  if (hours < 24) return say('time.hours_ago', hours);
  const days = Math.floor(hours / 24);
  return days < 7 ? say('time.days_ago', days) : formatLocalDate(time);
}

/** 999 and below in full, then in thousands with one decimal: "1.2K", "12K". */
export function formatCommentCount(count: number): string {
  const whole = Math.max(0, Math.floor(count));
  return whole < 1000 ? String(whole) : `${Math.round(whole / 100) / 10}K`;
}
