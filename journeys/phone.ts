import { removeNewerInterfaces } from '@testing/oldWebView';
import { type PhoneSystem, type PluginAnswers, simulatePhoneShell } from '@testing/phoneShell';
import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { afterAll, afterEach, inject } from 'vitest';
import { type CloudWorld, cloudWorld, type TestAccount } from '../cloud/controls/client';
import { PRIVACY_VERSION } from '../cloud/seed/agreements';
import { chromiumArguments, findChromium } from '../scripts/chromium';

export interface Phone {
  page: Page;
  world: CloudWorld;
  /** Opens a path of the app with a page load. */
  open(path: string): Promise<void>;
  /** The calls that the phone has sent, except for loading the app itself: "GET /api/…". */
  sent(): Promise<string[]>;
  /** The page's uncaught errors, and requests that media hosts refuse because they have a referrer. */
  crashes: string[];
  /** The phone after the system has ended the app, as it does while another one is used. Session storage is lost. */
  restart(): Promise<Phone>;
}

export interface PhoneOptions extends BrowserContextOptions {
  /** Runs the app inside a simulated phone shell, whose plugins give these answers. */
  shell?: PluginAnswers;
  /** The shell's phone, "android" by default. */
  system?: PhoneSystem;
  /** An account that accepted the policy and signed in on this phone earlier. */
  account?: TestAccount;
  /** Other values that the app has stored on this phone. */
  stored?: Record<string, string>;
  /** An existing world, if it was created before the phone. */
  world?: CloudWorld;
}

/** The stored values of a phone whose user has accepted the policy. */
export const agreedEarlier: Record<string, string> = {
  vesaro_privacy_consent_v1: JSON.stringify({
    version: PRIVACY_VERSION,
    acceptedAt: new Date(0).toISOString(),
    platform: 'web',
  }),
};

const signedIn = ({ session }: TestAccount): Record<string, string> => ({
  'vesaro-app-auth': JSON.stringify(session),
  ...agreedEarlier,
});

const services = /^\/(api|auth|rest|storage|realtime)\//;

/** Runs in the page: marks the time until a "popstate" event ends a navigation that the page started. */
function markMoves(): void {
  const { go } = History.prototype;
  History.prototype.go = function (delta) {
    Reflect.set(window, 'isMoving', true);
    go.call(this, delta);
  };
  window.addEventListener('popstate', () => Reflect.set(window, 'isMoving', false), true);
}

const untilMoved = (page: Page) => page.waitForFunction(() => !Reflect.get(window, 'isMoving'));

/**
 * The app removes the history entry of a closed layer with a short delay. A page load that has just begun would
 * be cancelled by that, and never end.
 */
async function untilLoadIsSafe(page: Page): Promise<void> {
  if (page.url() === 'about:blank') return;
  await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve, { timeout: 1000 })));
  await untilMoved(page);
}

let browser: Browser | null = null;
const open: { close(): Promise<void> }[] = [];

afterEach(async () => {
  await Promise.all(open.splice(0).map((context) => context.close()));
});
afterAll(() => browser?.close());

/** A separate view of the services for one journey; accounts can be created in it before there is a phone. */
export const newWorld = (): CloudWorld => cloudWorld(inject('cloudPort'));

/** A phone with empty storage, by default in its own world; it is closed after the test. */
export async function openPhone({
  shell,
  system = 'android',
  account,
  stored = {},
  world = newWorld(),
  ...options
}: PhoneOptions = {}): Promise<Phone> {
  const { port } = new URL(world.origin);
  browser ??= await chromium.launch({ executablePath: findChromium() ?? undefined, args: chromiumArguments });
  const origin = `http://${world.name}.localhost:${port}`;
  const entries = Object.entries({ ...(account && signedIn(account)), ...stored });
  const localStorage = entries.map(([name, value]) => ({ name, value }));
  const context = await browser.newContext({
    storageState: { cookies: [], origins: [{ origin, localStorage }] },
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    ...options,
  });
  open.push(context);
  context.setDefaultTimeout(60_000);
  await context.addInitScript(removeNewerInterfaces);
  const page = await context.newPage();
  await page.addInitScript(markMoves);
  const reload = page.reload.bind(page);
  page.reload = async (options) => {
    await untilLoadIsSafe(page);
    return reload(options);
  };
  // Playwright's own "back" counts from the entry that the browser's main process knows, and skips one that the
  // page has added a few milliseconds earlier.
  page.goBack = async () => {
    await page.evaluate(() => window.history.go(-1));
    await untilMoved(page);
    await page.waitForLoadState();
    return null;
  };
  const crashes: string[] = [];
  page.on('pageerror', (error) => crashes.push(error.message));
  page.on('response', (response) => {
    const url = new URL(response.url());
    if (response.status() === 403 && url.hostname.startsWith('media.')) crashes.push(`refused: ${url}`);
  });
  if (shell) {
    const start = `(${simulatePhoneShell})(${JSON.stringify(shell)}, ${JSON.stringify(system)})`;
    await page.addInitScript({ content: start });
  }
  return {
    page,
    world,
    crashes,
    async restart() {
      const storageState = await context.storageState({ indexedDB: true });
      const keystore = await page.evaluate(() => window.name);
      await context.close();
      const next = await openPhone({ ...options, shell, system, world, storageState });
      await next.page.addInitScript((kept) => {
        window.name ||= kept;
      }, keystore);
      return next;
    },
    async open(path) {
      await untilLoadIsSafe(page);
      await page.goto(origin + path);
    },
    async sent() {
      const calls = await world.calls();
      return calls.filter(({ path }) => services.test(path)).map(({ method, path }) => `${method} ${path}`);
    },
  };
}

export const press = (page: Page, name: string): Promise<void> =>
  page.getByRole('button', { name, exact: true }).click();

/** Waits for a toast with this text. */
export const says = (page: Page, text: string): Promise<void> =>
  page.getByRole('status').filter({ hasText: text }).waitFor();

/**
 * The app removes the history entry of the last closed layer with a short delay, which would interrupt a
 * navigation.
 */
export async function untilHistoryRests(page: Page): Promise<void> {
  await page.waitForFunction(() => !history.state?.layerSentinel);
}

export const pathOf = (page: Page): string => decodeURI(new URL(page.url()).pathname);
