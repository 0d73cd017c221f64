import { expect, test } from 'vitest';
import { takePhone } from './phone';

test('an expired sign-in does not let anything but the policy be asked for', async () => {
  const { page, world, open, sent, crashes } = await takePhone();
  await world.shortenTokens(-60);
  const account = await world.createAccount();
  await open('/favicon.ico');
  const session = JSON.stringify(account.session);
  await page.evaluate((text) => localStorage.setItem('vesaro-app-auth', text), session);
  await world.forgetCalls();

  await open('/');
  await page.getByRole('dialog').waitFor();
  await page.waitForTimeout(1000);
  expect(await sent()).toEqual(['GET /api/app/agreements']);
  expect(crashes).toEqual([]);
});
