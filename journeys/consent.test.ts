import { expect, test } from 'vitest';
import { newWorld, takePhone } from './phone';

test('an expired sign-in does not let anything but the policy be asked for', async () => {
  const world = newWorld();
  await world.shortenTokens(-60);
  const { session } = await world.createAccount();
  const stored = { 'vesaro-app-auth': JSON.stringify(session) };
  const { page, open, sent, crashes } = await takePhone({ world, stored });

  await open('/');
  await page.getByRole('dialog').waitFor();
  await page.waitForTimeout(1000);
  expect(await sent()).toEqual(['GET /api/app/agreements']);
  expect(crashes).toEqual([]);
});
