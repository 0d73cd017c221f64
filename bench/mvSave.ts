import { setTimeout as delay } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import type { ReportFigure } from './scenario';

/** Longer than the writes to the device that follow a server response. */
const QUIET_MS = 1000;

/** Times an edit in the MV workspace until the draft is stored on the server and the device. */
export async function reportSaveTasks(page: Page, report: ReportFigure, edit: () => Promise<void>) {
  await delay(QUIET_MS);
  await page.evaluate(() => {
    benchProbe.longestTaskMs = 0;
  });
  await edit();
  await page.waitForResponse((response) => response.request().method() === 'PATCH');
  await delay(QUIET_MS);
  report({ name: 'no task over 50 ms', value: await page.evaluate(() => benchProbe.longestTaskMs === 0) });
}
