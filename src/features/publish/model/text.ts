import type { JsonRecord } from '@/lib/values';

/** Converts the value to one line, with each run of white space collapsed to a space. */
export const collapseText = (value: unknown, fallback = ''): string =>
  String(value || '')
    .trim()
    .replace(/\s+/g, ' ') || fallback;

/** The first of the values that contains any text, collapsed. */
export const firstText = (...values: unknown[]): string =>
  values.map((value) => collapseText(value)).find(Boolean) ?? '';

/** Keeps the line breaks of a prompt, but drops blank lines. */
const cleanPromptText = (value: unknown): string =>
  String(value || '')
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
    .join('\n');

export const pickPromptText = (metadata: JsonRecord, keys: readonly string[], fallback = ''): string =>
  keys.map((key) => cleanPromptText(metadata[key])).find(Boolean) ?? cleanPromptText(fallback);
