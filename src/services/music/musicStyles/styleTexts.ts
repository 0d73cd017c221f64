import { ANY_STYLE_VALUE } from './vocabulary';

/** Readers for styles, which several services have stored as texts, numbers or lists. */

const ANY_WORDS = [ANY_STYLE_VALUE, 'any', 'unlimited', 'no limit', 'no_limit', '不限', '不限制'];

export const isAnyStyle = (text: string): boolean => {
  const plain = text.trim().toLowerCase().replace(/\s+/g, ' ');
  return plain === '' || ANY_WORDS.includes(plain);
};

export const styleText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';

/** The chosen entries of a list, without "any". */
export const styleEntries = (values: readonly unknown[]): string[] =>
  values.map(styleText).filter((entry) => !isAnyStyle(entry));

/** The same for values in which one text may contain several styles. */
export const splitStyles = (value: unknown): string[] =>
  styleEntries(Array.isArray(value) ? value : styleText(value).split(/\s+\/\s+|[,，、]/));
