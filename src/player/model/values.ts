/*
 * Narrows values of unknown type to the text, number, flag or list a caller expects, without
 * throwing for a wrong type itself. The number readers build on each other: the null of
 * finiteNumber becomes undefined first, then zero is dropped or the fraction is cut off.
 */
import { finiteNumber, trimmedText } from '@/lib/values';

/** Readers for track fields, which return undefined for a missing value. */

export const trimmedString = (value: unknown): string | undefined => trimmedText(value) ?? undefined;

export function nonNegativeNumber(value: unknown): number | undefined {
  const number = finiteNumber(value);
  return number !== null && number >= 0 ? number : undefined;
}

/**
 * Zero is falsy, so it counts as missing here: 0 gives undefined, 0.5 stays 0.5.
 */
export const positiveNumber = (value: unknown): number | undefined => nonNegativeNumber(value) || undefined;

/**
 * The sign is tested before rounding, so 3.9 gives 3, but -0.5 gives undefined and not -1.
 */
export function nonNegativeInteger(value: unknown): number | undefined {
  const number = nonNegativeNumber(value);
  return number === undefined ? undefined : Math.floor(number);
}

export const booleanOrNone = (value: unknown): boolean | undefined =>
  typeof value === 'boolean' ? value : undefined;

export const trueOrNone = (value: unknown): true | undefined => (value === true ? true : undefined);

/**
 * Trimming only decides whether an entry stays; kept entries are returned untrimmed. An array
 * without a usable text gives [], not undefined.
 */
export const textsOrNone = (value: unknown): string[] | undefined =>
  Array.isArray(value)
    ? value.filter((entry): entry is string => trimmedString(entry) !== undefined)
    : undefined;

/**
 * Returns the same array, not a copy, and doesn't check that its entries are texts.
 */
export const listOrEmpty = (value: unknown): string[] => (Array.isArray(value) ? value : []);

/** The tempo is either a text ("96 BPM") or a number. */
export const readTempo = (value: unknown): string | number | undefined =>
  trimmedString(value) ?? (typeof value === 'number' ? positiveNumber(value) : undefined);
