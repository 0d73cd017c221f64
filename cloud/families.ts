import { readdir } from 'node:fs/promises';
import type { Family } from './contract';

/**
 * The families of the own API: each file `api/<domain>/<name>.ts` is one, and exports it under the file's own
 * name. Deeper folders hold their helpers.
 */
export async function readFamilies(): Promise<Family[]> {
  const files = await readdir(new URL('api/', import.meta.url), { recursive: true });
  const found = files.sort().map((file) => /^(\w+)[\\/](\w+)\.ts$/.exec(file));
  return Promise.all(
    found
      .filter((match) => match !== null)
      .map(async ([, domain, name = '']) => {
        const family: unknown = (await import(`./api/${domain}/${name}.ts`))[name];
        if (typeof family === 'function') return family as Family;
        throw new Error(`cloud/api/${domain}/${name}.ts must export its family as "${name}"`);
      }),
  );
}
