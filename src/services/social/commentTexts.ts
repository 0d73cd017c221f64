import { formatRelativeTimeLocal } from '@/services/time/dateFormats';

/** How long ago a comment was written; its date after a week. A phone whose clock is behind shows it as new. */
export const formatCommentTime = (time: string): string =>
  formatRelativeTimeLocal(Math.min(Date.parse(time), Date.now()));

/** 999 and below in full, then in thousands with one decimal: "1.2K", "12K". */
export function formatCommentCount(count: number): string {
  const whole = Math.max(0, Math.floor(count));
  return whole < 1000 ? String(whole) : `${Math.round(whole / 100) / 10}K`;
}
