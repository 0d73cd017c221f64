import { type TextEntry, UI_LANGUAGES, type UiLanguage } from './languages';

/** Texts by key. Groups can be nested, and a key may itself contain dots ("dialog.title"). */
export interface TextGroup {
  [key: string]: TextEntry | TextGroup;
}

export type TextTable = Record<string, string>;

const isGroup = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;
const isEntry = (value: Record<string, unknown>): value is TextEntry => 'zh-CN' in value;

/** The entries of a group by their full keys, joined by dots. */
export function flattenTextEntries(group: object, prefix = ''): Record<string, TextEntry> {
  const entries: Record<string, TextEntry> = {};
  for (const [key, value] of Object.entries(group)) {
    const flatKey = prefix ? `${prefix}.${key}` : key;
    if (!isGroup(value)) continue;
    if (isEntry(value)) entries[flatKey] = value;
    else Object.assign(entries, flattenTextEntries(value, flatKey));
  }
  return entries;
}

/** One table for each language and namespace; every language has the same keys. */
export function buildLanguageResources(
  namespaces: Record<string, object>,
): Record<string, Record<string, TextTable>> {
  const flat = Object.entries(namespaces).map(([name, group]) => [name, flattenTextEntries(group)] as const);
  const tableOf = (entries: Record<string, TextEntry>, language: UiLanguage): TextTable =>
    Object.fromEntries(Object.entries(entries).map(([key, entry]) => [key, entry[language]]));
  return Object.fromEntries(
    UI_LANGUAGES.map((language) => [
      language,
      Object.fromEntries(flat.map(([name, entries]) => [name, tableOf(entries, language)])),
    ]),
  );
}
