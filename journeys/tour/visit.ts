import type { Locator, Page } from 'playwright-core';
import { isDocument, type Stop } from './stops';

/** No route has this path, so the app shows only its frame and a notice. */
export const BLANK_PATH = '/no-page';

/**
 * Some open layers aren't dialogs, and keep their history entry. The app removes that of a closed layer
 * within this time.
 */
const LEAVING_LIMIT_MS = 2000;

/** Navigates inside the running app, as a link does. */
export async function navigate(page: Page, url: string): Promise<void> {
  // The app goes back in the history after closing a dialog, which must not undo this navigation.
  await page
    .waitForFunction(
      () => !history.state?.layerSentinel || document.querySelector('[role$=dialog], [role=menu]'),
      null,
      { timeout: LEAVING_LIMIT_MS },
    )
    .catch(() => {});
  await page.evaluate((to) => {
    const idx = (history.state?.idx ?? 0) + 1;
    history.pushState({ idx, key: crypto.randomUUID() }, '', to);
    dispatchEvent(new PopStateEvent('popstate'));
  }, url);
}

export const shown = (locator: Locator): Locator => locator.filter({ visible: true }).first();

export async function untilContentShows(page: Page, { content, framed }: Stop): Promise<void> {
  await shown(page.locator(content)).waitFor();
  if (framed) await shown(page.frameLocator('iframe').locator(framed)).waitFor();
}

/**
 * Opens a stop: a page inside the running app, or a document, which replaces the app. Pages share components,
 * so the former page is left first. Otherwise its content could be mistaken for the next page's.
 */
export async function goTo(page: Page, stop: Stop): Promise<void> {
  if (isDocument(stop)) {
    await page.goto(new URL(stop.url, page.url()).href);
  } else {
    await navigate(page, BLANK_PATH);
    await page.locator(stop.content).first().waitFor({ state: 'detached' });
    await navigate(page, stop.url);
  }
  for (const tap of stop.taps ?? []) await page.locator(tap).first().click();
}

/** Starts a song, after which the player floats at its full size over the pages that allow it. */
export async function playMusic(page: Page): Promise<void> {
  await navigate(page, '/music-mv');
  await page.locator('.insp-track-play').first().click();
  await page.locator('.gmp-cover-btn.is-playing').waitFor();
}

/** Goes to the stop and waits for its content. */
export async function visit(page: Page, stop: Stop): Promise<void> {
  await goTo(page, stop);
  await untilContentShows(page, stop);
}
