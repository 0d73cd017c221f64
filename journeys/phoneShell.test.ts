import type { PluginAnswer } from '@testing/phoneShell';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { newPhoneNumber } from '../cloud/controls/client';
import { PRIVACY_VERSION } from '../cloud/seed/agreements';
import { agreedEarlier, newWorld, openPhone, pathOf, press, says } from './phone';

/** The phone's side: the calls that its plugins have received, and their answers. */
const calls = (page: Page, call: string) => page.evaluate((name) => phoneShell.calls(name), call);
const answer = (page: Page, call: string, given: PluginAnswer) =>
  page.evaluate(([name, how]) => phoneShell.answer(name, how), [call, given] as const);
const fire = (page: Page, event: string, data: object) =>
  page.evaluate(([name, what]) => phoneShell.fire(name, what), [event, data] as const);

test('somebody refuses the policy, comes back, signs in with one tap and has to choose a password', async () => {
  const world = newWorld();
  const phoneNumber = newPhoneNumber();
  const { session } = await world.createAccount({ phone: phoneNumber });
  const { page, open, sent, crashes } = await openPhone({ world, shell: {} });

  // The first start of an update succeeds without a connection, too, and while the policy is read.
  const confirmed = () => expect.poll(() => calls(page, 'CapacitorUpdater.notifyAppReady')).toHaveLength(1);
  await world.addFault({ path: '/api/app/agreements', cut: true });
  await open('/');
  await page.getByRole('alert').waitFor();
  await confirmed();
  await world.clearFaults();
  await open('/');
  await confirmed();
  expect((await sent()).filter((call) => !call.endsWith('/api/app/agreements'))).toEqual([]);
  await press(page, '拒绝并退出');
  await expect.poll(() => calls(page, 'App.exitApp')).toHaveLength(1);
  await fire(page, 'App.backButton', { canGoBack: false });
  await expect.poll(() => calls(page, 'App.exitApp')).toHaveLength(2);

  await page.clock.install();
  await open('/');
  await press(page, '同意并继续');
  await page.locator('#sp-cta button').click();
  await page.getByRole('checkbox').check();
  const verify = () => press(page, '本机号码一键登录 / 注册');
  await answer(page, 'VesaroPhoneAuth.start', { refuses: '用户取消登录' });
  await verify();
  await says(page, '用户取消登录');
  await answer(page, 'VesaroPhoneAuth.start', { gives: { phoneNumber } });
  await verify();
  await says(page, '手机号验证成功，但登录态创建失败');
  await answer(page, 'VesaroPhoneAuth.start', { gives: { session, phoneNumber }, afterMs: 140_000 });
  await verify();
  await expect.poll(() => calls(page, 'VesaroPhoneAuth.start')).toHaveLength(3);
  await page.clock.fastForward(131_000);
  await says(page, '手机认证超时，请确认已开启移动数据网络后重试');
  await page.clock.fastForward(10_000);
  await answer(page, 'VesaroPhoneAuth.start', { gives: { session, phoneNumber } });
  expect(pathOf(page)).toBe('/auth');
  await verify();

  await page.waitForURL('**/discover-v2');
  const dialog = page.getByRole('dialog', { name: '设置登录密码' });
  await dialog.waitFor();
  await page.mouse.click(10, 10);
  await page.keyboard.press('Escape');
  await dialog.getByLabel('新密码').fill('new-secret');
  await dialog.getByLabel('确认密码').fill('new-secret');
  await press(page, '保存密码');
  await dialog.waitFor({ state: 'detached' });
  await open('/my');
  await page.getByRole('main').waitFor();
  expect(await dialog.count()).toBe(0);
  expect(crashes).toEqual([]);
});

test('a newcomer reads outside pages over the app and signs in with the link of the mail', async () => {
  const world = newWorld();
  const email = `${world.name}@example.com`;
  const terms = { slug: 'user_service', title: '条款', version: PRIVACY_VERSION, is_active: true };
  const text = '[监管机构](https://authority.invalid/rules)';
  await world.addFault({
    path: '/api/app/agreements',
    status: 200,
    body: {
      ok: true,
      data: [
        { ...terms, content: text },
        { ...terms, slug: 'privacy', title: '隐私', content: text },
      ],
    },
  });
  const { page, open, crashes } = await openPhone({ world, shell: {} });
  await open('/auth');
  await press(page, '同意并继续');
  await press(page, '《条款》');
  await page.getByRole('link', { name: '监管机构' }).click();
  await expect.poll(() => calls(page, 'Browser.open')).toEqual([{ url: 'https://authority.invalid/rules' }]);
  expect(page.context().pages()).toHaveLength(1);
  await press(page, '关闭');
  await world.clearFaults();

  await open('/auth');
  await page.getByText('其他登录方式').click();
  await page.getByRole('tab', { name: '注 册' }).click();
  await page.getByLabel('DISPLAY NAME').fill('小河');
  await page.getByLabel('EMAIL').fill(email);
  await page.getByLabel('PASSWORD', { exact: true }).fill('secret-123');
  await page.getByLabel('CONFIRM PASSWORD').fill('secret-123');
  await page.getByRole('checkbox').check();
  await press(page, '注册账号');
  await expect.poll(() => world.mails(email)).toHaveLength(1);
  const [mail] = await world.mails(email);

  const link = (query: string) => ({ url: `https://web.vesaro.invalid/auth-callback?${query}` });
  await fire(page, 'App.appUrlOpen', link('error_description=access_denied'));
  await fire(page, 'App.appUrlOpen', {
    url: `https://elsewhere.invalid/auth-callback?code=${mail!.linkCode}`,
  });
  expect(pathOf(page)).toBe('/auth');

  // The mail is read later: its link starts the app again.
  await page.addInitScript((data) => phoneShell.fire('App.appUrlOpen', data), link(`code=${mail!.linkCode}`));
  await open('/');
  await page.getByLabel('新密码').fill('secret-456');
  await page.getByLabel('CONFIRM PASSWORD').fill('secret-456');
  await press(page, '完成注册');
  await page.waitForURL('**/discover-v2');
  const accepted = (await world.calls()).filter(({ path }) => path === '/api/app/agreements/accept');
  expect(accepted).toMatchObject([{ status: 200, json: { channel: 'app_email_register' } }]);

  await press(page, '我的');
  await page.waitForURL('**/my');
  await fire(page, 'App.backButton', { canGoBack: true });
  await page.waitForURL('**/discover-v2');
  expect(await calls(page, 'App.exitApp')).toEqual([]);
  await fire(page, 'App.backButton', { canGoBack: false });
  await expect.poll(() => calls(page, 'App.exitApp')).toHaveLength(1);
  expect(crashes).toEqual([]);
});

test('an update that cannot show the app is not confirmed', async () => {
  const { page, open } = await openPhone({ shell: {}, stored: agreedEarlier });
  await page.route(/AcceptedApp-[^/]*\.js$/, (route) =>
    route.fulfill({ contentType: 'text/javascript', body: 'throw new Error("broken")' }),
  );
  await open('/');
  await page.getByRole('alert').waitFor();
  expect(await calls(page, 'CapacitorUpdater.notifyAppReady')).toEqual([]);
});
