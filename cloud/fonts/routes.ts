import { readFile } from 'node:fs/promises';
import { Hono } from 'hono';
import { sendBytes } from '../bytes';
import type { CloudEnv } from '../contract';

const installed = new URL('../../node_modules/', import.meta.url);
const cacheForOneDay = { 'cache-control': 'max-age=86400' };

/**
 * The style sheets of a font package, from the first scope that has it; variable fonts contain every weight.
 */
const sheets = [
  ['@fontsource-variable', ['wght.css', 'wght-italic.css']],
  ['@fontsource', ['index.css']],
] as const;

/** The package of this font is far too large; systems that support Chinese have a similar one. */
const systemSerif = `@font-face {
  font-family: 'Noto Serif SC';
  src: local('Noto Serif SC'), local('Noto Serif CJK SC'), local('Source Han Serif SC'), local('Songti SC'), local('SimSun');
}
`;

/** Machines without an emoji font would show boxes, so this font of the app includes emoji. */
const FAMILY_WITH_EMOJI = 'DM Sans';
/** The system's own emoji fonts take precedence. */
const SYSTEM_EMOJI = "local('Apple Color Emoji'), local('Segoe UI Emoji'), local('Noto Color Emoji')";

/** Excludes the symbols that text fonts contain, too. */
const onlyEmoji = (ranges: string): string =>
  ranges
    .split(',')
    .filter((range) => /^U\+(?:1f|2728$)/i.test(range))
    .join();

/** Web fonts from the installed packages, under "/fonts"; fonts without a package are left out. */
export function fontRoutes(packages = installed): Hono<CloudEnv> {
  const routes = new Hono<CloudEnv>();

  async function rulesOf(family: string): Promise<string> {
    if (family === 'Noto Serif SC') return systemSerif;
    const rules = await packageRules(family);
    if (family !== FAMILY_WITH_EMOJI) return rules;
    const emoji = (await packageRules('Noto Emoji'))
      .replaceAll("'Noto Emoji'", `'${family}'`)
      .replaceAll('src: ', `src: ${SYSTEM_EMOJI}, `)
      // Browsers combine only font faces with the same range of weights.
      .replaceAll('font-weight: 400', 'font-weight: 100 1000')
      .replace(/(?<=unicode-range: )[^;]+/g, onlyEmoji);
    return emoji + rules;
  }

  async function packageRules(family: string): Promise<string> {
    const name = family.toLowerCase().replaceAll(' ', '-');
    if (!/^[a-z0-9-]+$/.test(name)) return '';
    for (const [scope, files] of sheets) {
      const texts = await Promise.all(
        files.map((file) => readFile(new URL(`${scope}/${name}/${file}`, packages), 'utf8').catch(() => '')),
      );
      const rules = texts.join('');
      if (rules) {
        return rules
          .replaceAll(`'${family} Variable'`, `'${family}'`)
          .replaceAll('url(./files/', `url(/fonts/files/${scope}/${name}/`);
      }
    }
    return '';
  }

  routes.get('/css2', async (c) => {
    const families = (c.req.queries('family') ?? []).map((family) => family.split(':')[0]!);
    const rules = await Promise.all(families.map(rulesOf));
    return c.body(rules.join(''), 200, { ...cacheForOneDay, 'content-type': 'text/css; charset=utf-8' });
  });

  routes.get(
    '/files/:scope{@fontsource(?:-variable)?}/:name{[a-z0-9-]+}/:file{[\\w-]+\\.woff2}',
    async (c) => {
      const { scope, name, file } = c.req.param();
      const bytes = await readFile(new URL(`${scope}/${name}/files/${file}`, packages)).catch(() => null);
      return bytes ? sendBytes(c, new Uint8Array(bytes), 'font/woff2', cacheForOneDay) : c.notFound();
    },
  );
  return routes;
}
