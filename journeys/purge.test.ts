/*
 * Opens the app with a flag in localStorage that marks an unfinished removal, and checks that each
 * start carries it on. The first start meets two obstacles, a native call that doesn't answer in
 * time and a database held open by a second tab; the second start meets neither. The flag ties the
 * two together: it has to outlive the first start and be gone after the second.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { newWorld, openPhone } from './phone';

const PENDING = 'vesaro-account-purge-pending';
const QUERY_CACHE = 'vesaro-account-query-cache';

const stored = (page: Page): Promise<Record<string, string>> => page.evaluate(() => ({ ...localStorage }));
const databases = (page: Page) =>
  page.evaluate(async () => (await indexedDB.databases()).map(({ name }) => name));

/** A tab that keeps the database open. */
async function holdDatabase(page: Page, name: string): Promise<Page> {
  const tab = await page.context().newPage();
  // IndexedDB is separate for each origin, so the tab must first load something from the page's
  // own origin.
  await tab.goto(new URL('/held.txt', page.url()).href);
  await tab.evaluate(
    (held) =>
      new Promise((resolve) => {
        // Nothing closes this connection, so a deletion of the database stays blocked until the
        // tab is closed.
        indexedDB.open(held).onsuccess = resolve;
      }),
    name,
  );
  return tab;
}

test('all data of a deleted account are removed, however often the removal is interrupted', async () => {
  const world = newWorld();
  const { page, open, crashes } = await openPhone({
    world,
    account: await world.createAccount(),
    stored: { i18n_lang: 'en', 'vesaro-app-theme': 'light' },
    shell: { 'VesaroMusicPlayer.clearAudioCache': {} },
  });
  await open('/my');
  await page.getByRole('button', { name: 'Me', exact: true }).waitFor();

  // The app was killed during the removal. Now the player doesn't respond, and another tab blocks the
  // database.
  await page.evaluate((flag) => {
    localStorage.setItem(flag, '1');
    localStorage.setItem('vesaro_history', '[]');
  }, PENDING);
  const tab = await holdDatabase(page, QUERY_CACHE);
  // Init scripts run when a page loads, so this has to come before open. The answer would take an
  // hour.
  await page.addInitScript(() => phoneShell.answer('VesaroMusicPlayer.stop', { afterMs: 3_600_000 }));
  await open('/my');
  await page.waitForURL('**/auth');
  await page.getByRole('button', { name: 'Log In / Sign Up by Phone' }).waitFor();
  expect(await stored(page)).toMatchObject({
    [PENDING]: expect.any(String),
    i18n_lang: 'en',
    'vesaro-app-theme': 'light',
  });
  expect(await stored(page)).not.toHaveProperty('vesaro_history');
  expect(await page.evaluate(() => phoneShell.calls('VesaroMusicPlayer.clearAudioCache'))).toHaveLength(1);

  await tab.close();
  await page.addInitScript(() => phoneShell.answer('VesaroMusicPlayer.stop', {}));
  await open('/my');
  await page.waitForURL('**/auth');
  expect(await stored(page)).not.toHaveProperty(PENDING);
  expect(await databases(page)).not.toContain(QUERY_CACHE);
  expect(crashes).toEqual([]);
});
