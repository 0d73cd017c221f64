declare module 'virtual:texts' {
  import type { TextTable } from './dictionary';

  /** Fetches one namespace in one of the interface's languages. */
  export function fetchTextTable(language: string, namespace: string): Promise<TextTable>;
}
