import type { JsonRecord } from '@/lib/values';

/** One line, with every run of white space folded to a blank. */
export const collapseText = (value: unknown, fallback = ''): string =>
  String(value || '')
    .trim()
    .replace(/\s+/g, ' ') || fallback;

/** The first of the values that holds any text, collapsed. */
export const firstText = (...values: unknown[]): string =>
  values.map((value) => collapseText(value)).find(Boolean) ?? '';

/** Keeps the lines of a prompt, without the blank ones. */
const cleanPromptText = (value: unknown): string =>
  String(value || '')
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
    .join('\n');

export const pickPromptText = (metadata: JsonRecord, keys: readonly string[], fallback = ''): string =>
  keys.map((key) => cleanPromptText(metadata[key])).find(Boolean) ?? cleanPromptText(fallback);
