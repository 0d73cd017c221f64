/*
 * Checks what the app does when the connection goes away and returns, first with its files kept on
 * the device, then in a browser that must also download code. Most tests begin with `startApp`,
 * which opens the home page under a controllable clock and returns the page, its stops and the
 * offline switch. Stops are opened through the helpers of the tour, so each page is left through
 * `BLANK_PATH` before the next one opens. The long tour gathers flaws as text and asserts once at
 * the end, whereas the short tests fail at the first wait that times out.
 */
import { join } from 'node:path';
import type { Page, Route } from 'playwright-core';
import { describe, expect, it } from 'vitest';
import { openPhone, pathOf, press } from '../phone';
import { signedInPhone } from '../signedInPhone';
import { fillAccount, newcomerContent } from './accounts';
import { findErrorsShown } from './checks/failures';
import { type Traffic, watchTraffic } from './checks/traffic';
import { answerGuards, keepBundleOnDevice } from './network';
import { OFFLINE_TEXTS, UNREACHABLE_STOPS } from './offlineStates';
import { takeScreenshots } from './screenshots';
import { isChosen, NARROW_PHONE, ownServices, TOUR_SHOTS, TOUR_TIMEOUT_MS } from './setup';
import { appStops, documentStops, panelStops, type Stop } from './stops';
import { BLANK_PATH, goTo, navigate, shown, untilContentShows, visit } from './visit';

/** The backend client retries a read three times, with at most this long a pause. */
const LONGEST_BACKOFF_MS = 4000;
/** Enough for two such reads in a row. The limit is for pages that poll. */
const MAX_BACKOFFS = 7;
/** Long enough that advancing the clock doesn't end the session. */
const TOKEN_SECONDS = 86_400;

/**
 * `join` puts commas between the entries, which makes one selector list: an element matching any
 * entry counts as loading.
 */
const LOADING = [
  '.page-loader, .bouncing-dots, [aria-busy="true"]',
  // The task centre's card keeps retrying.
  ':text-matches("加载中|读取中|正在(加载|读取)"):not(.task-center-entry *)',
].join();

/**
 * Called while the file loads, because it registers the hooks that start and stop the services.
 * The returned function works only once those hooks have run, so it is called inside the tests.
 */
const newWorld = ownServices();

/** Advances the clock until the page has stopped retrying. Returns the failures. */
async function skipRetries(page: Page, traffic: Traffic): Promise<string[]> {
  const failures: string[] = [];
  // If a second read starts when the first gives up, rounds 1 to 4 cover the first try and three
  // retries of one, and rounds 4 to 7 those of the other.
  for (let turn = 0; turn < MAX_BACKOFFS; turn++) {
    await traffic.untilQuiet();
    const latest = traffic.takeFailures();
    failures.push(...latest);
    // Only failed reads under `/rest/` are worth another round. Other failures are kept for the
    // result but don't prolong the loop.
    if (!latest.some((failure) => failure.startsWith('failed call: GET /rest/'))) break;
    await page.clock.fastForward(LONGEST_BACKOFF_MS);
  }
  return failures;
}

/**
 * Judges a page only after its retries have run out, since before that it may rightly still show
 * that it is loading.
 */
async function findOfflineFlaws(page: Page, traffic: Traffic, stop: Stop): Promise<string[]> {
  await goTo(page, stop);
  const failures = await skipRetries(page, traffic);
  const text = OFFLINE_TEXTS[stop.name];
  // Either outcome passes, because data cached by an earlier stop can make the content show
  // instead of the message.
  if (text) await shown(page.locator(stop.content).or(page.getByText(text))).waitFor();
  else await untilContentShows(page, stop);
  // A page that keeps a visible loading sign offline fails here by timeout.
  await shown(page.locator(LOADING)).waitFor({ state: 'hidden' });

  return findErrorsShown(page, traffic, failures);
}

/** The app on its home page, fully loaded and with the player ready. */
async function startApp(addContent = newcomerContent) {
  const world = newWorld();
  // The session lasts a day, while `skipRetries` advances the clock by at most 7 × 4 = 28 seconds
  // for a stop.
  await world.shortenTokens(TOKEN_SECONDS);
  const account = await world.createAccount();
  const content = await addContent(world, account);
  const phone = await openPhone({ world, account, ...NARROW_PHONE });
  const { page } = phone;
  const traffic = watchTraffic(page);
  // Must precede the page load, so that the app's timers run on the clock that `fastForward`
  // moves.
  await page.clock.install();
  await phone.open('/discover-v2');
  await page.locator('.dv2-module').first().waitFor();
  await page.locator('.gmp-dot-hit').waitFor();
  await traffic.untilQuiet();
  // No song plays here, so the player is still collapsed. Opened, it would cover what later stops tap.
  const unfoldPlayer = (stop: Stop): Stop =>
    stop.name === 'player' ? { ...stop, content: '.gmp-bar', taps: ['.gmp-dot-hit'] } : stop;
  const stops = [...appStops(content), ...panelStops(content)].map(unfoldPlayer);
  return {
    ...phone,
    account,
    traffic,
    stops,
    // The name must be among `stops`, which leaves out the standalone documents. An unknown one
    // yields undefined in spite of the type.
    stopNamed: (name: string) => stops.find((stop) => stop.name === name)!,
    setOffline: (isOffline: boolean) => page.context().setOffline(isOffline),
  };
}

describe('with the app’s files on the device', () => {
  it('every page shows something offline, and its content once online again', {
    timeout: TOUR_TIMEOUT_MS,
  }, async () => {
    const { page, world, account, traffic, stops, setOffline } = await startApp(fillAccount);
    const flaws: string[] = [];
    async function check(stop: Stop, when: string, find: () => Promise<string[]>) {
      // A timeout becomes a flaw of this stop, so that the tour goes on and reports the others,
      // too.
      const found = await find().catch((error: Error) => [error.message]);
      flaws.push(...found.map((flaw) => `${stop.name}, ${when}: ${flaw}`));
    }
    async function tourOffline(route: Stop[]) {
      await keepBundleOnDevice(page);
      await answerGuards(page, world, account);
      await setOffline(true);
      for (const stop of route.filter(isChosen)) {
        await check(stop, 'offline', () => findOfflineFlaws(page, traffic, stop));
        if (TOUR_SHOTS) await takeScreenshots(page, traffic, join(TOUR_SHOTS, 'offline'), stop.name);
      }
      await setOffline(false);
      // Removes every route set on the page and waits for handlers that are still running. The
      // next tour therefore sets up its own again.
      await page.unrouteAll({ behavior: 'wait' });
    }

    // The stops left out here are still visited in the loop below, when the page is online again.
    await tourOffline(stops.filter(({ name }) => !UNREACHABLE_STOPS.includes(name)));
    // The player is still open from the offline tour.
    for (const stop of stops.filter(isChosen).filter(({ name }) => name !== 'player')) {
      await check(stop, 'back online', () => visit(page, stop).then(() => []));
    }
    // Comes last, because a document replaces the app.
    await tourOffline(documentStops);
    expect(flaws).toEqual([]);
  });

  it('a post is kept until it can be sent, and a guarded page offers a retry', async () => {
    const { page, stopNamed, setOffline, crashes } = await startApp();
    // Done before the connection goes, because the following steps use the app offline.
    await keepBundleOnDevice(page);
    await visit(page, stopNamed('compose'));
    await page.getByRole('textbox').fill('写在隧道里的一句');
    await press(page, '✧ 梦境');
    await setOffline(true);
    await press(page, '发布');
    await page.getByText('网络连接已断开').waitFor();
    await setOffline(false);
    // The text isn't typed again: this press succeeds only if the form has kept it.
    await press(page, '发布');
    // `visit` passed through `BLANK_PATH` on its way to the form, so arriving there shows that the
    // form has been left.
    await expect.poll(() => pathOf(page)).toBe(BLANK_PATH);
    await navigate(page, '/circles');
    await press(page, '✧ 梦境');
    await page.getByText('写在隧道里的一句').waitFor();

    await setOffline(true);
    // `answerGuards` isn't called in this test, so both pages show the load failure. In the
    // offline tour, which does call it, `memo` has no entry in `OFFLINE_TEXTS` and must show its
    // content.
    for (const name of ['memo', 'mv-projects']) {
      await goTo(page, stopNamed(name));
      await page.getByText('加载失败，请检查网络后重试').waitFor();
    }
    expect(crashes).toEqual([]);
  });
});

describe('in a browser, which also has to load the code', () => {
  const pageError = (page: Page) => page.getByRole('heading', { name: '没有网络连接' });

  it('a page or its framed document loads when it is reopened online', async () => {
    const { page, stopNamed, setOffline, crashes } = await startApp();
    const frameHost = stopNamed('cooperation');
    await visit(page, frameHost);
    // Enabling routing disables the browser's cache, which would otherwise contain the framed document.
    await page.route('**/*.html*', (route) => route.continue());

    for (const stop of [frameHost, ...['my', 'vault', 'publish'].map(stopNamed)]) {
      await navigate(page, BLANK_PATH);
      await setOffline(true);
      await goTo(page, stop);
      await pageError(page).waitFor();
      await setOffline(false);
      // Leaves the failed page through `BLANK_PATH` and opens it anew, without reloading the app.
      await visit(page, stop);
    }
    expect(crashes).toEqual([]);
  });

  it('a page that was left before its download failed loads when it is reopened', async () => {
    const { page, stopNamed, traffic } = await startApp();
    const held: Route[] = [];
    // A route that is neither continued nor aborted stays pending, which keeps the download open
    // until the test ends it.
    await page.route('**/TaskCenterPage-*.js', (route) => held.push(route));
    await goTo(page, stopNamed('tasks'));
    await expect.poll(() => held.length).toBe(1);
    await visit(page, stopNamed('discover'));
    // The download fails only now, when another page is showing. The route is then removed, so
    // that the next attempt reaches the server.
    await held[0]!.abort();
    await page.unrouteAll();
    await traffic.untilQuiet();
    await page.clock.fastForward(LONGEST_BACKOFF_MS);
    await visit(page, stopNamed('tasks'));
  });

  it('parts that a page loads later load once online again', async () => {
    const { page, stopNamed, setOffline, traffic, crashes } = await startApp();
    const showcaseError = page.getByRole('alert').filter({ hasText: '该模块渲染异常' });
    // The bundle isn't kept on the device here, so parts that haven't been downloaded yet fail to
    // load.
    await setOffline(true);
    await page.locator('.dv2-compact').scrollIntoViewIfNeeded();
    await showcaseError.last().waitFor();
    await traffic.untilQuiet();
    await page.locator('.dv2-compact').click();
    await pageError(page).waitFor();

    await setOffline(false);
    await visit(page, stopNamed('discover'));
    await page.locator('.dv2-compact').scrollIntoViewIfNeeded();
    await page.locator('.dv2-canvas-area').last().locator('> *').first().waitFor();
    await expect.poll(() => showcaseError.count()).toBe(0);
    await page.locator('.dv2-compact').click();
    await untilContentShows(page, stopNamed('vault'));
    expect(crashes).toEqual([]);
  });

  it('the player and the 3D library load once online again, and the page works without them', async () => {
    const { page, open, crashes } = await signedInPhone(NARROW_PHONE);
    const parts = [/\/PlayerViews-[^/]+\.js$/, /\/Stage-[^/]+\.js$/];
    for (const part of parts) await page.route(part, (route) => route.abort());
    // The waits for both failures start together with the page load, so neither event can be
    // missed.
    await Promise.all([
      ...parts.map((part) => page.waitForEvent('requestfailed', (request) => part.test(request.url()))),
      open('/memo'),
    ]);
    await shown(page.locator('.memo-scene-action')).waitFor();

    // So far only the two routes have failed. Going offline and back makes the browser report a
    // returned connection, and the routes are removed in between so that the new downloads
    // succeed.
    await page.context().setOffline(true);
    await page.unrouteAll({ behavior: 'wait' });
    await page.context().setOffline(false);
    await page.locator('.gmp-dot-hit').waitFor();
    await navigate(page, BLANK_PATH);
    // Makes sure that the old stage is gone, so the canvas awaited below belongs to the reopened
    // page.
    await page.locator('.particle-stage').first().waitFor({ state: 'detached' });
    await navigate(page, '/memo');
    await page.locator('.particle-stage canvas').first().waitFor();
    expect(crashes).toEqual([]);
  });
});
