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
