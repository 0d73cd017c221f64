declare module 'virtual:texts' {
  import type { TextTable } from './dictionary';

  export type LanguageTables = Record<string, TextTable>;
  export const namespaceNames: string[];
  /** The language's texts by namespace; an empty table for a language that has none. */
  export function loadLanguage(language: string): Promise<LanguageTables>;
}
