/** "3:05", "03:05.20" or "03:05:20"; captures minutes, seconds and the fraction. */
const TIME = String.raw`(\d{1,3}):(\d{1,2})(?:[.:](\d{1,3}))?`;

export const TIME_TAGS = new RegExp(String.raw`\[${TIME}\]`, 'g');
export const LEADING_TIME_TAGS = new RegExp(String.raw`^\s*(?:\[${TIME}\]\s*)+`);
export const WORD_TAGS = new RegExp(`<${TIME}>`, 'g');

export const secondsOfTag = ([, minutes, seconds, fraction = '0']: RegExpMatchArray): number =>
  Number(minutes) * 60 + Number(`${seconds}.${fraction}`);
