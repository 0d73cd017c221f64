import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { expect, it } from 'vitest';
import { fontRoutes } from './routes';

it('serves the families whose packages are installed, under their plain names', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'fonts-'));
  const font = join(folder, '@fontsource-variable/dm-sans');
  await mkdir(join(font, 'files'), { recursive: true });
  await writeFile(
    join(font, 'wght.css'),
    "@font-face{font-family:'DM Sans Variable';src:url(./files/dm-1.woff2)}",
  );
  await writeFile(join(font, 'files/dm-1.woff2'), 'outlines');

  const routes = fontRoutes(pathToFileURL(`${folder}/`));
  const sheet = await routes.request(
    '/css2?family=DM+Sans:ital,wght@0,300..800&family=Missing&family=..%2F..',
  );
  const text = await sheet.text();
  expect(text).toBe(
    "@font-face{font-family:'DM Sans';src:url(/fonts/files/@fontsource-variable/dm-sans/dm-1.woff2)}",
  );
  const url = /url\(\/fonts(.+?)\)/.exec(text)![1]!;
  expect(await (await routes.request(url)).text()).toBe('outlines');

  // The text font includes emoji, but keeps its own digits.
  const emoji = join(folder, '@fontsource/noto-emoji');
  await mkdir(emoji, { recursive: true });
  const rule =
    "@font-face{font-family:'Noto Emoji';src: url(./files/e.woff2);unicode-range: U+30-39,U+1f4ac}";
  await writeFile(join(emoji, 'index.css'), rule);
  const withEmoji = await (await routes.request('/css2?family=DM+Sans')).text();
  expect(withEmoji).toMatch(/^@font-face{font-family:'DM Sans';.+;unicode-range: U\+1f4ac}/);
  expect(withEmoji).toContain(text);
  await rm(folder, { recursive: true });
});
