import type { Page, Request } from 'playwright-core';
import { expect, it } from 'vitest';
import { openPhone, pathOf } from '../phone';
import { fillAccount } from './accounts';
import { findErrorsShown } from './checks/failures';
import { type Traffic, watchTraffic } from './checks/traffic';
import { isChosen, NARROW_PHONE, ownServices, TOUR_TIMEOUT_MS } from './setup';
import { appStops, type Stop } from './stops';
import { goTo, shown, untilContentShows } from './visit';

const SERVICE_PATH = /^\/(api|rest)\//;
/** POST calls that only read. */
const READING_POST = /\/modules\/access$|\/rpc\/get_/;
const RETRY = /重试|重新加载|刷新/;
const NOTHING_THERE = /暂无|还没有|没有|不存在/;

/** The reads of a page may depend on each other, and each one is refused once. */
const MAX_ROUNDS = 20;

const newWorld = ownServices();

const isRead = (request: Request): boolean =>
  request.method() === 'GET' || READING_POST.test(new URL(request.url()).pathname);

/** Refuses every read the first time. Returns the refused URLs; clear them for the next page. */
async function refuseFirstReads(page: Page): Promise<Set<string>> {
  const refused = new Set<string>();
  await page.route(
    ({ pathname }) => SERVICE_PATH.test(pathname),
    (route) => {
      const url = route.request().url();
      if (!isRead(route.request()) || refused.has(url)) return route.continue();
      refused.add(url);
      return route.fulfill({ status: 500, json: {} });
    },
  );
  return refused;
}

async function claimsOfNothing(page: Page): Promise<string[]> {
  const lines = (await page.locator('body').innerText()).split('\n');
  return lines.filter((line) => NOTHING_THERE.test(line));
}

/** Simulates the return of the connection repeatedly, until the page has read everything. */
async function findFlaws(page: Page, traffic: Traffic, stop: Stop, refused: Set<string>): Promise<string[]> {
  const content = shown(page.locator(stop.content));
  const flaws: string[] = [];
  const claims: string[] = [];
  let refusedBefore = 0;
  for (let round = 0; round < MAX_ROUNDS; round++) {
    await traffic.untilQuiet();
    if (refused.size === refusedBefore && (await content.isVisible())) break;
    refusedBefore = refused.size;
    await content
      .or(shown(page.getByRole('button', { name: RETRY })))
      .first()
      .waitFor();
    if (pathOf(page) !== stop.url.split('?')[0]) flaws.push(`led to ${pathOf(page)}`);
    claims.push(...(await claimsOfNothing(page)));
    flaws.push(...(await findErrorsShown(page, traffic)));
    await page.evaluate(() => dispatchEvent(new Event('online')));
  }
  await untilContentShows(page, stop);
  const trueClaims = await claimsOfNothing(page);
  return [...flaws, ...claims.filter((claim) => !trueClaims.includes(claim))];
}

it('every page reports what it could not read, and reads it once online again', {
  timeout: TOUR_TIMEOUT_MS,
}, async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const stops = appStops(await fillAccount(world, account)).filter(isChosen);
  const { page, open } = await openPhone({ world, account, ...NARROW_PHONE });
  const traffic = watchTraffic(page);
  const refused = await refuseFirstReads(page);

  const flaws: string[] = [];
  for (const [index, stop] of stops.entries()) {
    refused.clear();
    // The first stop is opened with a page load, so that the app's own reads at the start are refused, too.
    await (index === 0 ? open(stop.url) : goTo(page, stop));
    const found = await findFlaws(page, traffic, stop, refused).catch((error: Error) => [error.message]);
    flaws.push(...found.map((flaw) => `${stop.name}: ${flaw}`));
  }
  expect([...new Set(flaws)]).toEqual([]);
});
