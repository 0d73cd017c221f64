export const clamp = (value: number, least: number, most: number): number =>
  Math.min(most, Math.max(least, value));

export const randomBetween = (least: number, most: number): number => least + Math.random() * (most - least);

export const randomAngle = (): number => randomBetween(0, 2 * Math.PI);

export const randomSign = (): number => (Math.random() < 0.5 ? -1 : 1);

/** The list must not be empty. */
export const randomItem = <Item>(items: readonly Item[]): Item =>
  items[Math.floor(Math.random() * items.length)]!;

/** 1.5 is "+1.5"; zero has no sign. */
export const withSign = (value: number): string => `${value > 0 ? '+' : ''}${value}`;

export const formatBadgeCount = (count: number): string => (count > 99 ? '99+' : String(count));

export const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** Deterministic noise from 0 to 1: the one-line hash that is common in shaders. */
export const sineHash = (seed: number): number => hashOfSine(Math.sin(seed));

/** `sineHash` for a caller that has already computed the seed's sine. */
export function hashOfSine(sine: number): number {
  const value = sine * 43758.5453;
  return value - Math.floor(value);
}
