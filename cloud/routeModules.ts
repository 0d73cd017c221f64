import { readdir } from 'node:fs/promises';
import type { RouteModule } from './contract';

/**
 * Loads the route modules of the own API: each file `api/<domain>/<name>.ts` exports one under the file's
 * name. Deeper folders contain helpers.
 */
export async function loadRouteModules(): Promise<RouteModule[]> {
  const files = await readdir(new URL('api/', import.meta.url), { recursive: true });
  const found = files.sort().map((file) => /^(\w+)[\\/](\w+)\.ts$/.exec(file));
  return Promise.all(
    found
      .filter((match) => match !== null)
      .map(async ([, domain, name = '']) => {
        const addRoutes: unknown = (await import(`./api/${domain}/${name}.ts`))[name];
        if (typeof addRoutes === 'function') return addRoutes as RouteModule;
        throw new Error(`cloud/api/${domain}/${name}.ts must export its route module as "${name}"`);
      }),
  );
}
