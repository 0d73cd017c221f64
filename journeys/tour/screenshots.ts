import { join } from 'node:path';
import type { Page } from 'playwright-core';
import type { Traffic } from './checks/traffic';

const MAX_SCREENS = 5;

/**
 * Runs in the page. Scrolls the page's scroll container down by most of a screen; returns false at the end.
 */
function scrollOn(): boolean {
  const MIN_STEP_PX = 24;
  const root = document.documentElement;
  const scroller = [...document.elementsFromPoint(innerWidth / 2, innerHeight / 2), root].find(
    (element) =>
      element.scrollHeight - element.clientHeight - element.scrollTop > MIN_STEP_PX &&
      (element === root || /auto|scroll/.test(getComputedStyle(element).overflowY)),
  );
  scroller?.scrollBy({ top: scroller.clientHeight * 0.8, behavior: 'instant' });
  return scroller !== undefined;
}

/** Writes `<name>.png`, and `<name>.2.png` and so on for the parts further down. */
export async function takeScreenshots(page: Page, traffic: Traffic, folder: string, name: string) {
  for (let screen = 1; screen <= MAX_SCREENS; screen++) {
    await page.screenshot({ path: join(folder, screen === 1 ? `${name}.png` : `${name}.${screen}.png`) });
    if (!(await page.evaluate(scrollOn))) return;
    await traffic.untilQuiet();
  }
}
