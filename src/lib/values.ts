/** Readers for values of unknown type. Each returns the value in its own type, or an empty value. */

export type JsonRecord = Record<string, unknown>;

export function isRecord(value: unknown): value is JsonRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

export const asRecord = (value: unknown): JsonRecord => (isRecord(value) ? value : {});

export const asList = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

export const asText = (value: unknown): string => (typeof value === 'string' ? value : '');

/** The text without surrounding white space, or null when nothing is left. */
export function trimmedText(value: unknown): string | null {
  return typeof value === 'string' ? value.trim() || null : null;
}

export const firstNonBlank = (...values: unknown[]): string => values.map(trimmedText).find(Boolean) ?? '';

/** Milliseconds since 1970; 0 for a date that can't be read, so that it sorts as the oldest. */
export const timestampMs = (date: string | null | undefined): number => Date.parse(date ?? '') || 0;

/** A finite number, also from a numeric text. */
export function finiteNumber(value: unknown): number | null {
  if (value === null || value === undefined || value === '' || typeof value === 'boolean') return null;
  const number = Number(value);
  return Number.isFinite(number) ? number : null;
}

export function parseJson(text: string | null | undefined): unknown {
  if (!text) return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
