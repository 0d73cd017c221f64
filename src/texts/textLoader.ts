import { singleFlight } from '@/lib/async/singleFlight';
import type { TextTable } from './dictionary';

export interface TextLoaderDependencies {
  fetchTable(language: string, namespace: string): Promise<TextTable>;
  hasTable(language: string, namespace: string): boolean;
  addTable(language: string, namespace: string, table: TextTable): void;
}

/** Keeps track of the namespaces in use and fetches them by language. A failed fetch is tried again next time. */
export function createTextLoader({ fetchTable, hasTable, addTable }: TextLoaderDependencies) {
  const inUse = new Set<string>();
  const running = new Map<string, Promise<void>>();

  const fetchOnce = (language: string, namespace: string) =>
    singleFlight(running, `${language}/${namespace}`, async () => {
      addTable(language, namespace, await fetchTable(language, namespace));
    });

  return {
    require(namespaces: readonly string[]): void {
      for (const namespace of namespaces) inUse.add(namespace);
    },

    /** Resolves when all namespaces in use are loaded, including those that were added meanwhile. */
    async load(language: string): Promise<void> {
      const missing = () => [...inUse].filter((namespace) => !hasTable(language, namespace));
      while (missing().length > 0) {
        await Promise.all(missing().map((namespace) => fetchOnce(language, namespace)));
      }
    },
  };
}
