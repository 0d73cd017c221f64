/*
 * Cuts the reads of a profile that has birth data and checks that the page reports a failure
 * instead of treating the data as absent. When reading works again, the user reaches the form with
 * the saved year filled in.
 */
import { expect, test } from 'vitest';
import { pathOf } from './phone';
import { PROFILES, signedInPhone } from './signedInPhone';

test('birth data that could not be read are neither requested again nor replaced', async () => {
  const { page, open, world } = await signedInPhone({
    profile: { birth_year: 1990, birth_month: 6, birth_day: 15 },
  });
  await world.addFault({ method: 'GET', path: PROFILES, cut: true });
  await open('/bazi-detail');
  await page.getByText('加载失败').waitFor();
  expect(pathOf(page)).toBe('/bazi-detail');
  expect(await page.title()).toBe('BAZI 排盘 · VESARO');

  await world.clearFaults();
  // The fault didn't take the browser offline, so the event that makes the page read again is sent
  // by hand.
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await page.waitForURL('**/profile?from=edit');
  await expect
    .poll(() => page.getByRole('spinbutton', { name: '年' }).getAttribute('aria-valuenow'))
    .toBe('1990');
});
