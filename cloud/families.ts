import { readdir } from 'node:fs/promises';
import type { Family } from './contract';

/** The families of the own API: each file of `api/` is one, and exports it under the file's own name. */
export async function readFamilies(): Promise<Family[]> {
  const files = await readdir(new URL('api/', import.meta.url));
  const names = files.flatMap((file) => /^(\w+)\.ts$/.exec(file)?.[1] ?? []);
  return Promise.all(
    names.sort().map(async (name) => {
      const family: unknown = (await import(`./api/${name}.ts`))[name];
      if (typeof family === 'function') return family as Family;
      throw new Error(`cloud/api/${name}.ts must export its family as "${name}"`);
    }),
  );
}
