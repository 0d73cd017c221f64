/*
 * Takes users through registration, a forgotten password, one-tap sign-in and sign-out, and
 * interrupts them on the way. typeCode reads the code from the world's mails, so it may run only
 * after a mail has been sent. A restart yields a new phone with its own page and crash list but
 * the same world; the tests switch to that page, and enterFromStart leads back to the step that
 * the app should have remembered. Faults hold single requests, so that an interruption falls at a
 * known moment.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { type CloudWorld, newPhoneNumber } from '../cloud/controls/client';
import { people } from '../cloud/seed/people';
import { agreedEarlier, newWorld, openPhone, type Phone, press, says } from './phone';

/**
 * Without exact, "PASSWORD" would also match "CONFIRM PASSWORD", and an action on two fields
 * fails.
 */
const field = (page: Page, label: string) => page.getByLabel(label, { exact: true });
const agree = (page: Page) => page.getByRole('checkbox').check();

async function enterFromStart({ page, open }: Phone): Promise<void> {
  await open('/');
  await page.locator('#sp-cta button').click();
}

async function typeCode(page: Page, world: CloudWorld, email: string): Promise<void> {
  // A second request adds a second mail, and the last one counts. With no mail at all this throws.
  const { code } = (await world.mails(email)).at(-1)!;
  await page.getByRole('group').getByRole('textbox').first().focus();
  await page.keyboard.type(code);
}

test('a newcomer registers, reads the mail in between, and comes back later', async () => {
  let phone = await openPhone({ shell: {}, stored: agreedEarlier });
  const { open, world } = phone;
  let { page } = phone;
  // A random address keeps this registration's mails apart from those of other runs.
  const email = `nova.${crypto.randomUUID()}@example.com`;

  await open('/auth');
  await press(page, '使用密码或邮箱登录、注册');
  await page.getByRole('tab', { name: '注 册' }).click();
  await field(page, 'DISPLAY NAME').fill('新星');
  await field(page, 'EMAIL').fill(email);
  await field(page, 'PASSWORD').fill('secret-123');
  await field(page, 'CONFIRM PASSWORD').fill('secret-132');
  await agree(page);
  await press(page, '注册账号');
  await says(page, '两次输入的密码不一致');
  await field(page, 'CONFIRM PASSWORD').fill('secret-123');
  await press(page, '注册账号');
  await says(page, '验证码已发送至邮箱');

  // A tap on a tab clears the agreement's checkbox, even on the active one, so the code step has to offer it
  // again.
  await page.getByRole('tab', { name: '注 册' }).click();
  await agree(page);

  // The phone ends the app while the mail is read, and again while the code is checked.
  await world.addFault({ path: '/auth/v1/verify', held: true, times: 1 });
  for (const restart of ['first', 'second']) {
    phone = await phone.restart();
    page = phone.page;
    await enterFromStart(phone);
    // The address can be shown only if the unfinished registration outlived the restart.
    await page.getByText(email).waitFor();
    await agree(page);
    await typeCode(page, world, email);
    await press(page, '验证并完成注册');
    // Without this wait, the restart could come before the request has left, and the code would be
    // checked only once.
    if (restart === 'first') await expect.poll(phone.sent).toContain('POST /auth/v1/verify');
  }
  // The first try may not have arrived, so this must not say that the code was right.
  await page.getByRole('status').getByText('请登录后继续', { exact: true }).waitFor();
  await field(page, 'PASSWORD').fill('secret-123');
  await agree(page);
  await press(page, '登 录');
  await page.waitForURL('**/discover-v2');
  expect(phone.crashes).toEqual([]);
});

test('the keyboard finds the next form, and the field that is wrong', async () => {
  const { page, open } = await openPhone({ stored: agreedEarlier });
  // press focuses the element and sends the key to it, so no pointer is involved.
  const pressKey = (role: 'button' | 'tab', name: string) => page.getByRole(role, { name }).press('Enter');

  await open('/auth');
  await pressKey('button', '使用密码或邮箱登录、注册');
  // The form itself has to receive the focus, so that the next Tab leads into it.
  await page.locator('form[aria-label="登 录"]:focus').waitFor();
  await pressKey('tab', '注 册');
  await field(page, 'DISPLAY NAME').fill('新星');
  // The name is filled in and the address is empty, so the address is the first field that can be
  // wrong.
  await pressKey('button', '注册账号');
  await page.locator('[type="email"][aria-invalid="true"]:focus').waitFor();
});

test('somebody who forgot the password sets a new one and signs in with it', async () => {
  const phone = await openPhone({ shell: {}, stored: agreedEarlier });
  const { open, world } = phone;
  let { page } = phone;
  const { email } = await world.createAccount();

  await open('/profile');
  await press(page, '使用密码或邮箱登录、注册');
  await field(page, '手机号 / 邮箱').fill(email!);
  await field(page, 'PASSWORD').fill('not-my-password');
  await agree(page);
  await press(page, '登 录');
  await says(page, '账号或密码错误');
  expect(await field(page, 'PASSWORD').inputValue()).toBe('not-my-password');

  // Starts at the sign-in form with the address filled in and ends at the form for the new
  // password. It reads the outer page variable at each call, so after the restart it works on the
  // new page.
  async function confirmAddress(): Promise<void> {
    await press(page, '忘记密码？');
    expect(await field(page, 'EMAIL').inputValue()).toBe(email);
    await press(page, '发送验证码');
    await says(page, '验证码已发送');
    await typeCode(page, world, email!);
    await press(page, '验证');
    await field(page, '新密码').waitFor();
  }
  await confirmAddress();
  const restarted = await phone.restart();
  page = restarted.page;
  await enterFromStart(restarted);
  await page.getByText(email!).waitFor();
  await press(page, '返回登录');
  // The restart abandoned the first code, so a second one is requested, a minute later by the
  // world's clock.
  await world.advanceClock(60_000);
  await confirmAddress();
  await field(page, '新密码').fill('a-new-secret');
  await field(page, 'CONFIRM PASSWORD').fill('a-new-secret');
  await press(page, '确认重置');
  await says(page, '密码重置成功');

  expect(await field(page, '手机号 / 邮箱').inputValue()).toBe(email);
  await field(page, 'PASSWORD').fill('a-new-secret');
  await agree(page);
  await press(page, '登 录');
  await page.waitForURL('**/discover-v2');
  expect([...phone.crashes, ...restarted.crashes]).toEqual([]);
});

test('an account made with one tap needs a password, which opens it elsewhere', async () => {
  const world = newWorld();
  const phoneNumber = newPhoneNumber();
  const { session } = await world.createAccount({ phone: phoneNumber });
  // The phone's own sign-in hands over a session of an account that exists already, together with
  // its number.
  const shell = { 'VesaroPhoneAuth.start': { gives: { session, phoneNumber } } };
  const first = await openPhone({ world, shell, stored: agreedEarlier });
  await first.open('/auth');
  await first.page.getByRole('button', { name: '《VESARO 隐私政策》' }).waitFor();
  await press(first.page, '本机号码一键登录 / 注册');
  await says(first.page, '请先阅读并同意全部 APP 协议');
  await agree(first.page);
  await press(first.page, '本机号码一键登录 / 注册');
  const dialog = first.page.getByRole('dialog', { name: '设置登录密码' });
  await dialog.waitFor();
  // If the dialog didn't keep the focus, Tab could reach the page behind it, which is in #root.
  for (let stop = 0; stop < 4; stop++) await first.page.keyboard.press('Tab');
  expect(await first.page.locator('#root :focus').count()).toBe(0);
  await field(first.page, '新密码').fill('phone-secret');
  await field(first.page, '确认密码').fill('phone-secret');
  await press(first.page, '保存密码');
  await dialog.waitFor({ state: 'hidden' });

  // The second phone shares the world but not the first one's session, so it has to use the new
  // password.
  const second = await openPhone({ world, stored: agreedEarlier });
  // The sign-in in between must keep both the path and the query of the link.
  const sharedLink = `/user/${people[1]!.id}?share=1`;
  await second.open(sharedLink);
  await press(second.page, '使用密码或邮箱登录、注册');
  await field(second.page, '手机号 / 邮箱').fill(phoneNumber);
  await field(second.page, 'PASSWORD').fill('phone-secret');
  await agree(second.page);
  await press(second.page, '登 录');
  await second.page.waitForURL(`**${sharedLink}`);
  // A request to set a password could still appear after the page has loaded, so the check waits
  // for a quiet network.
  await second.page.waitForLoadState('networkidle');
  expect(await second.page.getByRole('dialog').count()).toBe(0);
  expect([...first.crashes, ...second.crashes]).toEqual([]);
});

test('an interrupted sign-in signs nobody in, and signing out does not wait for the server', async () => {
  const { page, open, world, sent } = await openPhone({ stored: agreedEarlier });
  const { email, password } = await world.createAccount();
  async function signIn(): Promise<void> {
    await press(page, '使用密码或邮箱登录、注册');
    await field(page, '手机号 / 邮箱').fill(email!);
    await field(page, 'PASSWORD').fill(password);
    await agree(page);
    await press(page, '登 录');
  }

  await world.addFault({ path: '/api/app/agreements/accept', held: true });
  await open('/auth');
  await signIn();
  // Here the password has been accepted but the agreement isn't recorded yet. Loading another page
  // at this point must lead back to the sign-in.
  await expect.poll(sent).toContain('POST /api/app/agreements/accept');
  await open('/discover-v2');
  await page.waitForURL('**/auth');

  await world.clearFaults();
  await signIn();
  await page.waitForURL('**/discover-v2');
  await world.addFault({ path: '/auth/v1/logout', held: true });
  await press(page, '设置');
  await press(page, '退出登录');
  await page.waitForURL('**/splash');
  // The logout request is still held, so the session must have been removed from the phone without
  // an answer.
  expect(await page.evaluate(() => localStorage.getItem('vesaro-app-auth'))).toBeNull();
  await expect.poll(sent).toContain('POST /auth/v1/logout?scope=local');
});
