/*
 * Breaks the scripts of single pages, and of the first texts, to see that the app confines the
 * damage and recovers. A first phone finds out which scripts belong to the app itself; a second
 * one, signed in, then has its page scripts answered by the test, with a status, an abort or a
 * body of its own. Flags in the tests switch these answers between broken and working. A mark on
 * the global object tells whether the app recovered in place or by a reload.
 */
import type { Page, Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { newWorld, openPhone, type Phone, press, says } from './phone';

/**
 * Waits for the app's code, which the document preloads, and returns the addresses loaded so far. It is text, as
 * the test runner would rewrite an import in a function.
 */
const LOADED_WITH_APP = `
  Promise.all([...document.querySelectorAll('link[rel=modulepreload]')].map(({ href }) => import(href)))
    .then(() => performance.getEntriesByType('resource').map(({ name }) => name))`;

/** Matches the scripts that only pages load: all except those that the app has loaded before its first page. */
async function findPageScripts({ world }: Pick<Phone, 'world'>): Promise<(url: URL) => boolean> {
  // This phone has no account and stops at the policy dialog, so no page has been opened when the
  // scripts are listed. It shares the world with the phone under test because whole addresses are
  // compared, origin included.
  const { page, open } = await openPhone({ world });
  await open('/');
  await page.getByRole('dialog').waitFor();
  const started = await page.evaluate<string[]>(LOADED_WITH_APP);
  return (url) => url.pathname.endsWith('.js') && !started.includes(url.href);
}

/** A phone with a signed-in user, on which `answer` handles the requests for the pages' scripts. */
async function openPhoneWithPages(answer: (route: Route) => Promise<void>): Promise<Phone> {
  const world = newWorld();
  const [account, isPageScript] = await Promise.all([world.createAccount(), findPageScripts({ world })]);
  const phone = await openPhone({ world, account });
  // The route is in place before the caller opens an address, so even the first page's script goes
  // through `answer`.
  await phone.page.route(isPageScript, answer);
  return phone;
}

const crash = (page: Page, heading: string) =>
  page.getByRole('alert').filter({ has: page.getByRole('heading', { name: heading }) });
/** A reload removes the mark, and would also stop the music. */
const mark = (page: Page) => page.evaluate('globalThis.isMarked = true');
const isMarked = (page: Page) => page.evaluate(() => 'isMarked' in window);

test('a page that cannot load does not affect the rest of the app, and opens once it can', async () => {
  let isGone = true;
  const { page, open, crashes } = await openPhoneWithPages((route) =>
    isGone ? route.fulfill({ status: 404 }) : route.continue(),
  );
  await open('/my');
  await crash(page, '页面加载异常').waitFor();
  await mark(page);
  await press(page, '发现');
  await crash(page, '发现页加载异常').waitFor();

  isGone = false;
  await press(page, '重新加载');
  await page.getByRole('main').waitFor();
  // This page failed first and was left without a retry. It has to open too, and the mark shows
  // that no reload helped.
  await press(page, '我的');
  await page.waitForURL('**/my');
  await page.getByRole('main').waitFor();
  expect(await page.getByRole('alert').count()).toBe(0);
  expect(await isMarked(page)).toBe(true);
  expect(crashes).toEqual([]);
});

test('a page that only lacks the connection says so, and opens when it is back', async () => {
  let isLost = true;
  const answer = (route: Route) => (isLost ? route.abort() : route.continue());
  const { page, open } = await openPhoneWithPages(answer);
  // The HEAD request for the root shares the fate of the page scripts, so both report a lost
  // connection. Other requests for the root pass, or the app itself could not be opened.
  await page.route(
    (url) => url.pathname === '/',
    (route) => (route.request().method() === 'HEAD' ? answer(route) : route.continue()),
  );
  await open('/my');
  await crash(page, '没有网络连接').waitFor();
  await mark(page);
  await press(page, '重试');
  await says(page, '网络连接已断开');
  isLost = false;
  // Aborted routes don't change the browser's own online state, so it would not fire this event by
  // itself.
  await page.evaluate(() => window.dispatchEvent(new Event('online')));
  await page.getByRole('main').waitFor();
  expect(await isMarked(page)).toBe(true);
});

async function reopenMyPage(page: Page): Promise<void> {
  await press(page, '发现');
  await crash(page, '发现页加载异常').waitFor();
  await press(page, '我的');
}

test.for<[string, (page: Page) => Promise<void>]>([
  ['tried again', (page) => press(page, '重新加载')],
  ['reopened', reopenMyPage],
])('after an update that removed the old pages, the new app is loaded when one is %s', async ([, retry]) => {
  let isOldApp = true;
  const { page, open } = await openPhoneWithPages((route) =>
    isOldApp ? route.fulfill({ status: 404 }) : route.continue(),
  );
  await open('/my');
  await crash(page, '页面加载异常').waitFor();
  await mark(page);
  // The old scripts stay missing until the browser requests a new document. An app that merely
  // imported the page again would get 404 each time and never show its main part.
  page.on('request', (request) => {
    if (request.isNavigationRequest()) isOldApp = false;
  });
  await retry(page);
  await page.getByRole('main').waitFor();
  expect(await isMarked(page)).toBe(false);
});

test('a page that throws can be retried or left', async () => {
  // Stands in for every page script. It throws while the mark is missing and otherwise renders the
  // text "fixed", so the test decides when a retry succeeds.
  const broken =
    'export default () => { if (!globalThis.isMarked) throw new Error("broken"); return "fixed"; }';
  const { page, open } = await openPhoneWithPages((route) =>
    route.fulfill({ contentType: 'text/javascript', body: broken }),
  );
  await open('/my');
  // Without the mark the retry throws again, so the same message has to come back, with its way
  // out to the splash.
  await press(page, '重新加载');
  await crash(page, '页面加载异常').waitFor();
  await press(page, '返回启动页');
  await page.waitForURL('**/splash');
  await open('/my');
  await crash(page, '页面加载异常').waitFor();
  await mark(page);
  // A reload would remove the mark and make the page throw again, so "fixed" can appear only if
  // the retry keeps the document.
  await press(page, '重新加载');
  await page.getByText('fixed').waitFor();
});

test('the app starts as soon as its first texts are available', async () => {
  const { page, open, crashes } = await openPhone();
  const firstTexts = 3;
  // Six requests are aborted, enough for each of the three texts to fail twice. The seventh finds
  // the counter at 0, goes through and leaves it at -1, which is why the check below expects a
  // negative number.
  let failures = 2 * firstTexts;
  await page.route(/\/assets\/(common|social|splash)-[^/]*\.js$/, (route) =>
    failures-- > 0 ? route.abort() : route.continue(),
  );
  await open('/');
  await page.getByRole('dialog').waitFor();
  expect(failures).toBeLessThan(0);
  expect(crashes).toEqual([]);
});
