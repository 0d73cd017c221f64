/*
 * Brings sessions into awkward states and checks who is signed in afterwards and whose data is
 * left. Token lifetimes, a movable clock and faults on the token path produce expired sessions,
 * lost answers and rejections, while the list of sent calls shows how many refreshes went out.
 * takeOldPhone prepares the expired sessions. signInByPassword expects the sign-in page to be open
 * already, since it doesn't navigate there itself.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { TestAccount } from '../cloud/controls/client';
import { newWorld, openPhone, type Phone, pathOf, press, says } from './phone';
import { navigate } from './tour/visit';

/** A phone whose session expired while it wasn't used. */
async function takeOldPhone(): Promise<Phone> {
  const world = newWorld();
  // The account's first session is created under this setting, so it has expired from the start.
  // The lifetime must be positive again before the app refreshes, or each refresh would bring
  // another expired token.
  await world.shortenTokens(-60);
  const account = await world.createAccount();
  await world.shortenTokens(3600);
  return openPhone({ world, account });
}

async function signInByPassword(page: Page, { email, password }: TestAccount): Promise<void> {
  await page.getByRole('button', { name: '使用密码或邮箱登录、注册' }).click();
  // The type allows an account without an address, so callers must pass one that has it.
  await page.getByLabel('手机号 / 邮箱').fill(email!);
  await page.getByLabel('PASSWORD').fill(password);
  await page.getByRole('checkbox').check();
  await page.getByRole('button', { name: '登 录' }).click();
  await page.waitForURL('**/discover-v2');
  await page.getByRole('navigation').waitFor();
}

/**
 * The prefix matches whatever query follows the path. A password sign-in posts to the same path,
 * so the count is right only in tests without one.
 */
const refreshes = (calls: string[]) => calls.filter((call) => call.startsWith('POST /auth/v1/token'));

test('an old session is refreshed once and survives a reload', async () => {
  const { page, open, sent, crashes } = await takeOldPhone();
  const tabs = page.getByRole('navigation');
  await open('/discover-v2');
  await tabs.waitFor();
  await page.reload();
  await tabs.waitFor();
  // A surplus refresh could still be on its way when the tabs appear, so the count waits until the
  // network is quiet.
  await page.waitForLoadState('networkidle');
  expect(refreshes(await sent())).toHaveLength(1);
  expect(pathOf(page)).toBe('/discover-v2');
  expect(crashes).toEqual([]);
});

test('a refresh whose answer is lost signs nobody out', async () => {
  const { page, open, world, sent } = await takeOldPhone();
  await world.addFault({ path: '/auth/v1/token', held: true });
  await open('/discover-v2');
  // The reload must not come before the request has gone out, or there would be no lost answer to
  // recover from.
  await expect.poll(async () => refreshes(await sent())).toHaveLength(1);
  await world.clearFaults();
  // The second attempt with the old session comes a minute after the first by the world's clock.
  await world.advanceClock(60_000);
  await page.reload();
  await page.getByRole('navigation').waitFor();
  expect(pathOf(page)).toBe('/discover-v2');
});

test('after a long sleep, a module opens as soon as the session is refreshed', async () => {
  const world = newWorld();
  const { page, open } = await openPhone({ world, account: await world.createAccount() });
  await open('/discover-v2');
  await page.getByRole('navigation').waitFor();
  // Two hours pass while the page stays open. The module then has to wait for a refresh that takes
  // two seconds, instead of giving up.
  await world.advanceClock(2 * 3_600_000);
  await world.addFault({ path: '/auth/v1/token', delayMs: 2000 });
  await navigate(page, '/music-studio');
  await page.locator('.studio-entry-head').first().waitFor();
});

test('a session that the server rejects leads to the sign-in page', async () => {
  const { page, open, world, crashes } = await takeOldPhone();
  // This is a definite refusal. In the test of the lost answer nothing comes back, and there the
  // user has to stay signed in.
  await world.addFault({ path: '/auth/v1/token', status: 400, body: { msg: '登录已失效，请重新登录' } });
  await open('/profile');
  await page.getByRole('button', { name: '本机号码一键登录 / 注册' }).waitFor();
  expect(pathOf(page)).toBe('/auth');
  expect(crashes).toEqual([]);
});

test('the late answer to a deletion leaves whoever has signed in meanwhile alone', async () => {
  const world = newWorld();
  const [gone, next] = await Promise.all([world.createAccount(), world.createAccount()]);
  const { page, open } = await openPhone({ world, account: gone });
  await open('/discover-v2');
  for (const name of ['设置', '账户与安全', '用户注销']) await press(page, name);
  await page.getByLabel('当前登录密码').fill(gone.password);
  await page.getByRole('checkbox').check();
  await world.addFault({ path: '/api/account-deletion/submit', held: true });
  await press(page, '验证并注销');
  // A single event could come before the server has handled the deletion, so each poll sends
  // another.
  await expect
    .poll(async () => {
      // Other calls notice the deletion first.
      await page.evaluate(() => window.dispatchEvent(new Event('online')));
      return pathOf(page);
    })
    .toBe('/auth');
  await signInByPassword(page, next);

  const stored = (key: string) => page.evaluate((name) => localStorage.getItem(name), key);
  // This key is a marker: its disappearance proves that the late answer has been handled. Without
  // it, the check of the new session could pass before anything had happened.
  await page.evaluate(() => localStorage.setItem('vesaro_of_nobody', '1'));
  await world.letGo();
  await expect.poll(() => stored('vesaro_of_nobody')).toBeNull();
  expect(await stored('vesaro-app-auth')).toContain(next.session.user.id);
});

test('when the browser clears the data of an open page, it asks for a new sign-in, which brings back what was typed', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const { page, open, crashes } = await openPhone({ world, account });
  await open('/develop-image');
  await page.getByRole('textbox').first().fill('雨里的灯');
  const devTools = await page.context().newCDPSession(page);
  const { origin } = new URL(page.url());
  // This empties the storage of the origin while the page keeps running with its memory intact.
  await devTools.send('Storage.clearDataForOrigin', { origin, storageTypes: 'all' });
  await says(page, '登录已失效，请重新登录');

  await signInByPassword(page, account);
  await navigate(page, '/develop-image');
  await expect.poll(() => page.getByRole('textbox').first().inputValue()).toBe('雨里的灯');
  expect(crashes).toEqual([]);
});

test('a user who signs in after another one finds none of their data', async () => {
  const world = newWorld();
  const [first, second] = await Promise.all([world.createAccount(), world.createAccount()]);
  // The follow gives the first user one piece of news, which the "1" in the image's name shows.
  // Nobody follows the second user, so that name must not appear for them.
  await world.callAs(second, 'POST', `/api/social/follows/${first.profileId}`);
  const { page, open, crashes } = await openPhone({ world, account: first });
  await open('/discover-v2');
  const news = page.getByRole('img', { name: '我的 1' });
  await news.waitFor();

  await navigate(page, '/develop-image');
  await page.getByRole('textbox').first().fill('只画给你看');
  await navigate(page, '/guardian');
  await page.getByRole('textbox').fill('只说给你听');
  await page.getByRole('button', { name: '发送' }).click();
  await page.locator('[role=log][aria-busy=false]').waitFor();

  // A storage event reaches only other documents, so the key has to be removed in another tab for
  // this page to notice. The page isn't reloaded, so whatever it holds in memory about the first
  // user has to be cleared as well.
  const otherTab = await page.context().newPage();
  await otherTab.goto(page.url());
  await otherTab.evaluate(() => localStorage.removeItem('vesaro-app-auth'));
  await otherTab.close();
  await signInByPassword(page, second);
  // count doesn't wait, so an earlier check could pass just because the news hadn't loaded yet.
  await page.waitForLoadState('networkidle');
  expect(await news.count()).toBe(0);
  await navigate(page, '/guardian');
  await page.getByRole('button', { name: '历史对话' }).click();
  await page.getByText('暂无历史对话').waitFor();
  await navigate(page, '/develop-image');
  expect(await page.getByRole('textbox').first().inputValue()).toBe('');
  expect(crashes).toEqual([]);
});
