import { type PluginAnswer, simulatePhoneShell } from '@testing/phoneShell';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { newPhoneNumber } from '../../../cloud/controls/client';

const shell = simulatePhoneShell();
const { openSignInPage } = await import('@testing/signInPage');
const { signOutOfPage, world } = await import('@testing/world');
const { getAuthUid } = await import('@/platform/storedSession');

let page: ReturnType<typeof openSignInPage>;

beforeEach(async () => {
  await signOutOfPage();
  page = openSignInPage();
  await vi.waitFor(() => expect(page.flow.state().agreementsLoaded).toBe(true));
  page.flow.type({ agreed: true });
});
afterEach(() => page.close());

test('one tap signs the verified number in', async () => {
  const phone = newPhoneNumber();
  const { session } = await world.createAccount({ phone });
  shell.answer('VesaroPhoneAuth.start', { gives: { session, phoneNumber: phone } });
  page.flow.typeInvitationCode('nobody');
  await page.flow.handlePhoneOneTap();
  expect(page.said()).toBe('邀请码无效，请核对后重试');
  await vi.waitFor(() => expect(page.went).toEqual(['/discover-v2']));
  expect(getAuthUid()).toBe(session.user.id);
  expect(shell.calls('VesaroPhoneAuth.start')).toMatchObject([
    { templateId: '100001', bffBaseUrl: world.origin, agreements: [{ version: '1.0' }, { version: '1.0' }] },
  ]);
});

test('a new number gets the name that the service asks for', async () => {
  shell.answer('VesaroPhoneAuth.start', { refuses: 'no name', code: 'DisplayNameRequired' });
  await page.flow.handlePhoneOneTap();
  expect(page.flow.state().asksName).toBe(true);
  page.flow.type({ displayName: ' 新星 ' });
  await page.flow.handlePhoneOneTap();
  expect(shell.calls('VesaroPhoneAuth.start').at(-1)).toMatchObject({ displayName: '新星' });
});

test.each<[string, PluginAnswer]>([
  ['首次使用手机号注册时，请先填写您的名称', { refuses: 'no name', code: 'DisplayNameRequired' }],
  ['首次使用手机号注册时，请先填写您的名称', { refuses: 'Display name is required' }],
  ['手机号验证成功，但登录态创建失败', { gives: { phoneNumber: '13800000000' } }],
  ['运营商网络不可用', { refuses: '运营商网络不可用' }],
])('"%s" answers %o', async (text, answer) => {
  shell.answer('VesaroPhoneAuth.start', answer);
  await page.flow.handlePhoneOneTap();
  expect(page.said()).toBe(text);
  expect(page.flow.state()).toMatchObject({ tab: 'phone', busy: false, verifying: false });
  expect(page.went).toEqual([]);
});

test('a phone whose keystore refuses everything can sign in all the same', async () => {
  for (const method of ['get', 'set', 'remove']) {
    shell.answer(`SecureStoragePlugin.${method}`, { refuses: 'keystore locked' });
  }
  const { email, password } = await world.createAccount();
  page.flow.type({ identifier: email!, loginPassword: password });
  await page.flow.handleLogin();
  await vi.waitFor(() => expect(page.went).toEqual(['/discover-v2']));
});
