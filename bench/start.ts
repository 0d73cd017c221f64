import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Browser } from 'playwright-core';
import { build } from 'vite';
import { median } from './median';
import { CPU_SLOWDOWN, VIEWPORT } from './phone';
import { SITE_DIR } from './site';

const EMPTY_PAGE = fileURLToPath(new URL('./emptyPage/index.html', import.meta.url));
const EMPTY_PATH = '/empty-page/';
const VISITS = 9;

/** Adds a page to the built site that contains only the app's libraries. */
export async function buildEmptyPage(): Promise<void> {
  await build({
    configFile: false,
    root: dirname(EMPTY_PAGE),
    base: EMPTY_PATH,
    publicDir: false,
    logLevel: 'warn',
    build: { outDir: fileURLToPath(new URL(`../${SITE_DIR}${EMPTY_PATH}`, import.meta.url)) },
  });
}

/** Milliseconds until first paint, with an empty cache. */
async function firstPaint(browser: Browser, url: string): Promise<number> {
  const context = await browser.newContext({ viewport: VIEWPORT, isMobile: true, locale: 'zh-CN' });
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
  await page.goto(url, { waitUntil: 'commit' });
  const time = await page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        new PerformanceObserver((paints) => {
          for (const { name, startTime } of paints.getEntries())
            if (name === 'first-contentful-paint') resolve(startTime);
        }).observe({ type: 'paint', buffered: true });
      }),
  );
  await context.close();
  return time;
}

/** The two pages are measured alternately, so that other load on the machine affects both. */
export async function measureStart(browser: Browser, port: number) {
  const origin = `http://start.localhost:${port}`;
  const times = { app: [] as number[], empty: [] as number[] };
  for (let visit = 0; visit < VISITS; visit++) {
    times.empty.push(await firstPaint(browser, `${origin}${EMPTY_PATH}index.html`));
    times.app.push(await firstPaint(browser, origin));
  }
  return { appMs: median(times.app), emptyMs: median(times.empty) };
}
