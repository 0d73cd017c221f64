/*
 * Checks what may happen before and after a visitor accepts the privacy policy. The first test
 * declines it with a session already in storage, lets a minute pass on a controlled clock and
 * compares the requests sent with the policy's own. The second accepts it and follows the screens
 * that come next.
 */
import { expect, test } from 'vitest';
import { newWorld, openPhone } from './phone';

test('requests nothing but the policy until it is accepted, even with a stored session', async () => {
  const world = newWorld();
  await world.shortenTokens(-60);
  const { session } = await world.createAccount();
  const stored = { 'vesaro-app-auth': JSON.stringify(session) };
  const { page, open, sent, crashes } = await openPhone({ world, stored });
  const policy = page.getByRole('dialog', { name: '请先阅读隐私政策' });

  // Installed before the app is opened, so that its timers run on this clock and the minute below
  // passes at once.
  await page.clock.install();
  await open('/discover-v2');
  await policy.getByRole('heading', { name: 'VESARO 隐私政策' }).waitFor();
  await page.getByRole('button', { name: '拒绝并退出' }).click();
  await page.getByRole('alert').getByText('未同意隐私政策').waitFor();
  await page.clock.runFor(60_000);
  // Once this later request is answered, everything that the timers have sent has arrived.
  await page.evaluate(() => fetch('/').then(({ status }) => status));
  // The set merges repeats, so the policy may be requested more than once, but one other request
  // fails the comparison.
  expect(new Set(await sent())).toEqual(new Set(['GET /api/app/agreements']));

  await page.getByRole('button', { name: '重新查看' }).click();
  await page.getByRole('button', { name: '同意并继续' }).click();
  await page.getByRole('navigation').waitFor();
  expect(crashes).toEqual([]);
});

test('a first visit leads from the policy through the splash to the sign-in', async () => {
  const { page, open, crashes } = await openPhone();
  await open('/');
  await page.getByRole('button', { name: '同意并继续' }).click();
  await page.locator('h1:focus', { hasText: 'VESARO' }).waitFor();
  await page.getByRole('button').click();
  await page.getByRole('button', { name: '本机号码一键登录 / 注册' }).waitFor();

  // The sign-in has to come back without another click, so the consent must survive a reload.
  await page.reload();
  await page.getByRole('button', { name: '本机号码一键登录 / 注册' }).waitFor();
  expect(crashes).toEqual([]);
});
