import { asList, finiteNumber, isRecord, type JsonRecord } from '@/lib/values';

/*
 * Readers for single values. Projects are written by several services and app versions, so unlike the strict
 * readers of `lib/values`, these coerce any value and never throw.
 */

/** Empty for null, false, 0 and objects. */
export function toText(value: unknown): string {
  if (Array.isArray(value)) return value.map(toText).join(',');
  return value && typeof value !== 'object' ? String(value) : '';
}

export const toTrimmedString = (value: unknown): string => toText(value).trim();
export const optionalText = (value: unknown): string | undefined => toText(value) || undefined;
export const optionalTrimmedText = (value: unknown): string | undefined =>
  toTrimmedString(value) || undefined;

export const trimmedTextList = (value: unknown): string[] =>
  asList(value).map(toTrimmedString).filter(Boolean);

/** A single text counts as a list of one. */
export const toStringList = (value: unknown): string[] =>
  (typeof value === 'string' ? [value.trim()] : asList(value).map(toText)).filter(Boolean);

/** Pairs with an empty key or value are dropped. */
export function trimmedTextMap(value: unknown): Record<string, string> {
  const pairs = entriesOf(value).map(([key, text]) => [key.trim(), toTrimmedString(text)] as const);
  return Object.fromEntries(pairs.filter(([key, text]) => key && text));
}

/** Like `Number`, which can throw on an object. Null and the empty text give 0, an absent value NaN. */
export const toNumber = (value: unknown): number =>
  typeof value === 'object' && value !== null ? Number.NaN : Number(value);

export const toFiniteNumber = (value: unknown): number => finiteNumber(toNumber(value)) ?? 0;
export const roundedNumber = (value: unknown): number => Math.round(toFiniteNumber(value));
export const nonNegativeInt = (value: unknown): number => Math.max(0, roundedNumber(value));
export const positiveInt = (value: unknown): number => Math.max(1, roundedNumber(value));

export function optionalNumber(value: unknown): number | undefined {
  return value === null || value === '' ? undefined : (finiteNumber(toNumber(value)) ?? undefined);
}

export function optionalRoundedNumber(value: unknown): number | undefined {
  const number = optionalNumber(value);
  return number === undefined ? undefined : Math.round(number);
}

export function optionalNonNegativeInt(value: unknown): number | undefined {
  const number = optionalNumber(value);
  return number === undefined || number < 0 ? undefined : Math.round(number);
}

export const isTrue = (value: unknown): boolean => value === true;

export const recordList = (value: unknown): JsonRecord[] => asList(value).filter(isRecord);
export const optionalRecord = (value: unknown): JsonRecord | undefined =>
  isRecord(value) ? value : undefined;
export const recordOrNull = (value: unknown): JsonRecord | null => (isRecord(value) ? value : null);
export const entriesOf = (value: unknown): [string, unknown][] =>
  isRecord(value) ? Object.entries(value) : [];

/** Accepts exactly the given values; anything else gives the fallback. */
export function oneOf<const Choice>(choices: readonly Choice[]): (value: unknown) => Choice | undefined;
export function oneOf<const Choice, const Fallback>(
  choices: readonly Choice[],
  fallback: Fallback,
): (value: unknown) => Choice | Fallback;
export function oneOf(choices: readonly unknown[], fallback?: unknown) {
  return (value: unknown) => (choices.includes(value) ? value : fallback);
}
