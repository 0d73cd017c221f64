import { twoDigits } from '../numbers';

/** Seconds as "1:05"; the minutes go on past an hour. */
export function clockTime(seconds: number): string {
  const whole = seconds > 0 && Number.isFinite(seconds) ? Math.floor(seconds) : 0;
  return `${Math.floor(whole / 60)}:${twoDigits(whole % 60)}`;
}
