import { setTimeout as delay } from 'node:timers/promises';
import type { Browser, Request } from 'playwright-core';
import { cloudWorld } from '../cloud/controls/client';
import { PRIVACY_VERSION } from '../cloud/seed/agreements';
import { BLANK_PATH } from '../journeys/tour/visit';
import { compiledCodeKb } from './heapSnapshot';
import { installProbe } from './probe';

export const CPU_SLOWDOWN = 4;
export const VIEWPORT = { width: 390, height: 844 };
const SCROLL_PX = 2500;
const SCROLL_PX_PER_SECOND = 2500;
const NETWORK_QUIET_MS = 500;
const NETWORK_TIMEOUT_MS = 5000;

export type Phone = Awaited<ReturnType<typeof openPhone>>;

export interface Memory {
  heapKb: number;
  nodes: number;
  listeners: number;
}

/**
 * A slow phone with an empty cache and a new signed-in account. Create test data before `startApp`, so that
 * the app doesn't cache an older state.
 */
export async function openPhone(browser: Browser, port: number, slowdown = CPU_SLOWDOWN) {
  const world = cloudWorld(port);
  const account = await world.createAccount();
  const origin = `http://${world.name}.localhost:${port}`;
  const consent = { version: PRIVACY_VERSION, acceptedAt: new Date().toISOString(), platform: 'web' };
  const localStorage = [
    { name: 'vesaro-app-auth', value: JSON.stringify(account.session) },
    { name: 'vesaro_privacy_consent_v1', value: JSON.stringify(consent) },
  ];
  const context = await browser.newContext({
    storageState: { cookies: [], origins: [{ origin, localStorage }] },
    viewport: VIEWPORT,
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  });
  const page = await context.newPage();
  // tsx wraps named functions in this helper, also those that are sent to the page.
  await page.addInitScript('globalThis.__name = (fn) => fn');
  await page.addInitScript(installProbe);

  const requested: string[] = [];
  const pending = new Set<Request>();
  let lastActivity = Date.now();
  const onRequestEnd = (request: Request) => {
    pending.delete(request);
    lastActivity = Date.now();
  };
  page.on('request', (request) => {
    requested.push(new URL(request.url()).pathname);
    if (request.resourceType() !== 'media') pending.add(request);
  });
  page.on('requestfinished', onRequestEnd).on('requestfailed', onRequestEnd);

  /** Waits until the network is idle, up to a time limit for pages that poll. */
  async function settle(): Promise<void> {
    const deadline = Date.now() + NETWORK_TIMEOUT_MS;
    const isBusy = () => pending.size > 0 || Date.now() - lastActivity < NETWORK_QUIET_MS;
    do await delay(NETWORK_QUIET_MS);
    while (isBusy() && Date.now() < deadline);
  }

  const devtools = await context.newCDPSession(page);
  await devtools.send('Performance.enable');
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });

  /**
   * Opens the app on a blank page, and waits for the player: it is the last thing that the app loads by
   * itself, and must not count as a page's script.
   */
  async function startApp(): Promise<void> {
    await page.goto(origin + BLANK_PATH);
    await page.locator('.gmp-dot-hit').waitFor({ state: 'attached' });
    await settle();
  }

  async function metrics() {
    const { metrics } = await devtools.send('Performance.getMetrics');
    const read = (name: string) => metrics.find((metric) => metric.name === name)!.value;
    return {
      scriptMs: read('ScriptDuration') * 1000,
      heapKb: read('JSHeapUsedSize') / 1024,
      nodes: read('Nodes'),
      listeners: read('JSEventListeners'),
    };
  }

  return {
    page,
    world,
    account,
    settle,
    startApp,
    metrics,
    /** The paths that were requested since the last call. */
    takeRequests: () => requested.splice(0),
    compiledCodeKb: () => compiledCodeKb(devtools),
    close: () => context.close(),

    /** The memory in use once the network is idle and the garbage collected. */
    async memory(): Promise<Memory> {
      await settle();
      // Detached DOM nodes are freed only by the collection after the one that frees their wrappers.
      await devtools.send('HeapProfiler.collectGarbage');
      await devtools.send('HeapProfiler.collectGarbage');
      return metrics();
    },

    async scrollDownAndUp() {
      for (const yDistance of [-SCROLL_PX, SCROLL_PX]) {
        await devtools.send('Input.synthesizeScrollGesture', {
          x: VIEWPORT.width / 2,
          y: VIEWPORT.height / 2,
          yDistance,
          speed: SCROLL_PX_PER_SECOND,
          // A touch gesture can't travel further than the screen.
          gestureSourceType: 'mouse',
        });
      }
    },
  };
}
