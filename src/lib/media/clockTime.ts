import { twoDigits } from '../numbers';

/** Formats seconds as "1:05". There are no hours: 61 minutes are "61:00". */
export function clockTime(seconds: number): string {
  const whole = seconds > 0 && Number.isFinite(seconds) ? Math.floor(seconds) : 0;
  return `${Math.floor(whole / 60)}:${twoDigits(whole % 60)}`;
}
