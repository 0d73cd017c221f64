import { openSignInPage } from '@testing/signInPage';
import { signInAsNewAccount, signOutOfPage, world } from '@testing/world';
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { getAuthUid } from '@/platform/storedSession';
import { signIn } from '../account/credentials';
import type { SignInState } from './signInState';

let page: ReturnType<typeof openSignInPage>;

async function open(query = ''): Promise<void> {
  page = openSignInPage(query);
  await vi.waitFor(() => expect(page.flow.state().agreementsLoaded).toBe(true));
}

const calls = async (path: string) => (await world.calls()).filter((call) => call.path.startsWith(path));
const form = () => ({
  displayName: '新星',
  email: `${crypto.randomUUID()}@example.com`,
  password: 'secret-123',
  confirmation: 'secret-123',
  agreed: true,
});
const codeFor = async (email: string) => [...(await world.mails(email)).at(-1)!.code];

/** Sends the form, and returns what was typed into it. */
async function register() {
  const input = form();
  page.flow.type(input);
  await page.flow.handleRegister();
  return input;
}

/** Opens the page as somebody who has forgotten the password of their account. */
async function typeRecoveryCode() {
  const account = await world.createAccount();
  const email = account.email!;
  await open();
  page.flow.type({ identifier: email });
  page.flow.openRecovery();
  await page.flow.sendRecoveryCode();
  page.flow.type({ boxes: await codeFor(email) });
  return { account, email };
}

beforeEach(async () => {
  sessionStorage.clear();
  localStorage.clear();
  await signOutOfPage();
  await world.clearFaults();
  await world.forgetCalls();
});
afterEach(() => page.close());

test('what was typed outlives a reload, except passwords', async () => {
  await open();
  page.flow.type({ email: 'nova@example.com', password: 'secret-123' });
  page.flow.typeInvitationCode('ABC');
  page.close();
  await open();
  expect(page.flow.state()).toMatchObject({ email: 'nova@example.com', invitationCode: 'ABC', password: '' });
  expect(JSON.stringify({ ...sessionStorage })).not.toContain('secret-123');
});

describe('with a password', () => {
  test.each([
    ['?redirect=/profile', '/profile'],
    ['?redirect=//elsewhere.example', '/discover-v2'],
  ])('%s leads to %s, with the agreements accepted', async (query, place) => {
    const { email, password } = await world.createAccount();
    await open(query);
    page.flow.type({ identifier: email!, loginPassword: password, agreed: true });
    await page.flow.handleLogin();
    await vi.waitFor(() => expect(page.went).toEqual([place]));
    expect(await calls('/api/app/agreements/accept')).toMatchObject([
      { json: { channel: 'app_email_login', client_platform: 'web' }, status: 200 },
    ]);
  });

  const typed = { identifier: 'someone@example.com', loginPassword: 'secret-123', agreed: true };
  test.each<[Partial<SignInState>, string]>([
    [{ ...typed, identifier: ' ' }, '请输入手机号或邮箱地址'],
    [{ ...typed, loginPassword: '12345 ' }, '请输入密码（至少6位）'],
    [{ ...typed, agreed: false }, '请先阅读并同意全部 APP 协议'],
    [typed, '账号或密码错误'],
  ])('%o is refused with "%s", and nothing typed is lost', async (input, text) => {
    await open();
    page.flow.type(input);
    await page.flow.handleLogin();
    expect(page.said()).toBe(text);
    expect(page.flow.state()).toMatchObject({ ...input, submitting: false, arrival: null });
    expect(page.went).toEqual([]);
  });

  test("the sign-in fails if the acceptance can't be recorded", async () => {
    const { email, password } = await world.createAccount();
    await world.addFault({ path: '/api/app/agreements/accept', status: 503, body: { detail: '服务繁忙' } });
    await world.addFault({ path: '/auth/v1/logout', status: 500 });
    await open();
    page.flow.type({ identifier: email!, loginPassword: password, agreed: true });
    await page.flow.handleLogin();
    expect(page.said()).toBe('服务繁忙');
    expect(await calls('/api/app/agreements/accept')).toHaveLength(3);
    expect(getAuthUid()).toBeNull();
    await vi.waitFor(() => expect(page.account.state().user).toBeNull());
    expect(page.went).toEqual([]);
  });

  test('a server error without a reason still shows a readable message', async () => {
    await world.addFault({ path: '/auth/v1/token', status: 503 });
    await open();
    page.flow.type(typed);
    await page.flow.handleLogin();
    expect(page.said()).toBe('登录失败');
  });

  test.each(['someone@example.com', '13800000000'])('%s sees a lost connection', async (identifier) => {
    await world.addFault({ path: '/auth/v1/token', cut: true });
    await world.addFault({ path: '/api/phone-auth/password-login', cut: true });
    await open();
    page.flow.type({ ...typed, identifier });
    await page.flow.handleLogin();
    expect(page.said()).toContain('网络连接已断开');
  });

  test('users who are already signed in are sent to the home page', async () => {
    await signInAsNewAccount();
    await open('?redirect=/profile');
    await vi.waitFor(() => expect(page.went).toEqual(['/discover-v2']));
  });
});

describe('registration', () => {
  test.each<[Partial<SignInState>, string]>([
    [{ displayName: ' ' }, '请输入显示名称'],
    [{ email: '' }, '请输入邮箱地址'],
    [{ password: '      ', confirmation: '      ' }, '密码长度应为 6-20 位'],
    [{ confirmation: 'secret-124' }, '两次输入的密码不一致'],
    [{ agreed: false }, '请先同意用户协议'],
    [{ invitationCode: 'NOBODY' }, '邀请码无效，请核对后重试'],
  ])('%o is refused with "%s"', async (change, text) => {
    await open();
    const input = { ...form(), ...change };
    page.flow.type(input);
    await page.flow.handleRegister();
    expect(page.said()).toBe(text);
    expect(page.flow.state()).toMatchObject({ ...input, submitting: false });
    expect(await calls('/auth/v1/signup')).toEqual([]);
  });

  test('outlasts a reload before the code is typed, and binds the invitation of the link', async () => {
    await signInAsNewAccount({ displayName: '林见月' });
    const { getTaskOverview } = await import('@/services/tasks/taskOverview');
    const code = (await getTaskOverview()).chains[0]!.invite_code!;
    await signOutOfPage();

    await open(`?invite=${code.toLowerCase()}`);
    await vi.waitFor(() => expect(page.flow.state().invitation?.inviter.display_name).toBe('林见月'));
    const input = await register();
    expect(page.said()).toBe('验证码已发送至邮箱');
    page.flow.backToForm();
    page.flow.type({ displayName: '晨星' });
    await page.flow.handleRegister();
    page.close();
    sessionStorage.clear();

    await open();
    expect(page.flow.state()).toMatchObject({ tab: 'register', registerStep: 'otp', codeEmail: input.email });
    expect(page.flow.state().resendInSeconds).toBeGreaterThan(0);
    page.flow.type({ boxes: await codeFor(input.email) });
    await page.flow.handleVerifySignupOtp();
    expect(page.said()).toBe('请先阅读并同意全部 APP 协议');
    expect(await calls('/auth/v1/verify')).toEqual([]);

    page.flow.type({ agreed: true });
    await page.flow.handleVerifySignupOtp();
    expect(page.said()).toBe('注册成功，邀请码已绑定');
    expect(page.flow.state().forgotStep).toBe('first');
    page.close();

    const sharedWork = '/mv-work/1?share=2';
    await open(`?redirect=${encodeURIComponent(sharedWork)}`);
    expect(page.flow.state()).toMatchObject({ view: 'forgot', forgotStep: 'first' });
    page.flow.type({ newPassword: 'secret-456', newConfirmation: 'secret-456' });
    await page.flow.handleResetPassword();
    await vi.waitFor(() => expect(page.went).toEqual([sharedWork]));
    expect(page.account.state().profile).toMatchObject({ display_name: '晨星' });
    await signOutOfPage();
    await signIn(input.email, 'secret-456');
  });

  test('says that an address has an account', async () => {
    const { email } = await world.createAccount();
    await open();
    const input = { ...form(), email: email! };
    page.flow.type(input);
    await page.flow.handleRegister();
    expect(page.said()).toBe('该邮箱已注册，请直接登录');
    expect(page.flow.state()).toMatchObject({ ...input, registerStep: 'form', submitting: false });
  });

  test('finds the code of a form whose answer was lost', async () => {
    await world.addFault({ path: '/auth/v1/signup', cut: 'answer', times: 1 });
    await open();
    const { email } = await register();
    expect(page.said()).toContain('网络连接已断开');
    await page.flow.handleRegister();
    page.flow.type({ boxes: await codeFor(email) });
    await page.flow.handleVerifySignupOtp();
    await vi.waitFor(() => expect(page.went).toEqual(['/discover-v2']));
  });

  test('stays at the form when the service has no mails left', async () => {
    const body = { error_code: 'over_email_send_rate_limit', msg: 'email rate limit exceeded' };
    await world.addFault({ path: '/auth/v1/signup', status: 429, body });
    await open();
    await register();
    expect(page.said()).toBe('暂时无法发送邮件，请稍后再试');
    expect(page.flow.state().registerStep).toBe('form');
  });

  test('keeps the corrected name and password, even if setting it fails at first', async () => {
    await open();
    const input = await register();
    page.flow.backToForm();
    await world.advanceClock(20_000);
    page.flow.type({ displayName: '晨星', password: 'secret-456', confirmation: 'secret-456' });
    await page.flow.handleRegister();
    expect(page.said()).toBe('刚刚已发送过验证码，请查收邮件');
    expect(page.flow.state().resendInSeconds).toBeLessThanOrEqual(40);
    page.flow.type({ boxes: await codeFor(input.email) });
    await world.addFault({ path: '/auth/v1/verify', cut: true, times: 1 });
    await page.flow.handleVerifySignupOtp();
    expect(page.flow.state()).toMatchObject({ tab: 'register', registerStep: 'otp' });
    await world.addFault({ method: 'PUT', path: '/auth/v1/user', cut: true });
    await page.flow.handleVerifySignupOtp();
    await vi.waitFor(() => expect(page.account.state().profile).not.toBeNull());
    expect(page.went).toEqual([]);

    await world.clearFaults();
    await page.flow.handleResetPassword();
    await vi.waitFor(() => expect(page.went).toEqual(['/discover-v2']));
    expect(page.account.state().profile).toMatchObject({ display_name: '晨星' });
    await signOutOfPage();
    await signIn(input.email, 'secret-456');
  });

  test('goes on at the next sign-in if the code was never entered', async () => {
    await open();
    const input = await register();
    page.close();
    localStorage.clear();

    await open();
    page.flow.type({ identifier: ` ${input.email}`, loginPassword: input.password, agreed: true });
    await page.flow.handleLogin();
    expect(page.said()).toBe('刚刚已发送过验证码，请查收邮件');
    expect(page.flow.state()).toMatchObject({ tab: 'register', registerStep: 'otp', submitting: false });
    page.flow.type({ boxes: await codeFor(input.email) });
    await page.flow.handleVerifySignupOtp();
    await vi.waitFor(() => expect(page.went).toEqual(['/discover-v2']));
  });

  test('a wrong code can be corrected, and a failed acceptance signs out again', async () => {
    await open();
    const input = await register();
    const boxes = await codeFor(input.email);
    const wrong = boxes.with(0, boxes[0] === '1' ? '2' : '1');
    page.flow.type({ boxes: wrong });
    await page.flow.handleVerifySignupOtp();
    expect(page.said()).toBe('验证码无效或已过期');
    expect(page.flow.state()).toMatchObject({ registerStep: 'otp', boxes: wrong });

    await world.addFault({ path: '/api/app/agreements/accept', status: 500 });
    page.flow.type({ boxes });
    await page.flow.handleVerifySignupOtp();
    expect(page.said()).toBe('APP 协议确认记录失败');
    expect(page.flow.state()).toMatchObject({ registerStep: 'otp', submitting: false });
    expect(getAuthUid()).toBeNull();
  });
});

test.each([
  ['registration', undefined],
  ['registration', 'answer'],
  ['recovery', 'answer'],
] as const)('the code of a %s, sent again, can be entered after a reload (cut: %s)', async (kind, cut) => {
  const later = async (ms: number) => {
    page.close();
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + ms });
    await world.advanceClock(ms);
    await open();
  };
  onTestFinished(() => void vi.useRealTimers());
  const isRecovery = kind === 'recovery';
  if (!isRecovery) await open();
  const { email } = await (isRecovery ? typeRecoveryCode() : register());
  await later(9 * 60_000);
  if (cut) await world.addFault({ path: `/auth/v1/${isRecovery ? 'recover' : 'resend'}`, cut, times: 1 });
  await (isRecovery ? page.flow.resendRecoveryCode() : page.flow.resendSignupOtp());
  expect(await world.mails(email)).toHaveLength(2);
  await later(2 * 60_000);
  expect(page.flow.state()).toMatchObject(
    isRecovery ? { forgotStep: 'otp', forgotEmail: email } : { registerStep: 'otp', codeEmail: email },
  );
});

test('a code whose answer was lost still signs the new account in', async () => {
  await open();
  const { email } = await register();
  page.flow.type({ boxes: await codeFor(email) });
  await world.addFault({ path: '/auth/v1/verify', cut: 'answer', times: 1 });
  await world.addFault({ path: '/auth/v1/token', cut: true, times: 1 });
  await page.flow.handleVerifySignupOtp();
  expect(page.said()).toContain('网络连接已断开');
  await page.flow.handleVerifySignupOtp();
  await vi.waitFor(() => expect(page.went).toEqual(['/discover-v2']));
});

test("agreements that couldn't be read are loaded again on a tap", async () => {
  await world.addFault({ path: '/api/app/agreements', status: 503, times: 1 });
  await open();
  page.flow.type({ identifier: 'someone@example.com', loginPassword: 'secret-123' });
  await page.flow.handleLogin();
  expect(page.said()).toContain('加载中');
  await vi.waitFor(() => expect(page.flow.state().agreements).not.toEqual([]));
});

test('a forgotten password can be replaced, and the page stays until that is done', async () => {
  const { email } = await typeRecoveryCode();
  await page.flow.verifyRecoveryCode();
  expect(page.flow.state().forgotStep).toBe('reset');
  await vi.waitFor(() => expect(page.account.state().profile).not.toBeNull());
  expect(page.went).toEqual([]);

  page.close();
  await open();
  await vi.waitFor(() => expect(page.account.state().profile).not.toBeNull());
  expect(page.flow.state()).toMatchObject({ view: 'forgot', forgotStep: 'reset', forgotEmail: email });
  expect(page.went).toEqual([]);

  page.flow.type({ newPassword: 'a-new-secret', newConfirmation: 'a-new-secret' });
  await page.flow.handleResetPassword();
  expect(page.said()).toBe('密码重置成功，请用新密码登录');
  expect(page.flow.state()).toMatchObject({ view: 'auth', tab: 'login', identifier: email });
  expect(getAuthUid()).toBeNull();

  page.flow.type({ loginPassword: 'a-new-secret', agreed: true });
  await page.flow.handleLogin();
  await vi.waitFor(() => expect(page.went).toEqual(['/discover-v2']));
});

test.each(['reset', 'first'] as const)('the page for a new password can be left (%s)', async (step) => {
  let email: string;
  if (step === 'reset') {
    ({ email } = await typeRecoveryCode());
    await page.flow.verifyRecoveryCode();
  } else {
    await open();
    ({ email } = await register());
    page.flow.type({ password: '', boxes: await codeFor(email) });
    await page.flow.handleVerifySignupOtp();
  }
  expect(page.flow.state().forgotStep).toBe(step);
  await page.flow.backToLogin();
  expect(page.flow.state()).toMatchObject({
    view: 'auth',
    tab: 'login',
    identifier: email,
    submitting: false,
  });
  expect(getAuthUid()).toBeNull();
  page.close();
  await open();
  expect(page.flow.state()).toMatchObject({ view: 'auth', tab: 'phone', recovering: false });
  expect(page.account.state().user).toBeNull();
});

test('leads to the sign-in when another device ends the session before the new password is set', async () => {
  const { account, email } = await typeRecoveryCode();
  await page.flow.verifyRecoveryCode();
  await world.callAs(account, 'POST', '/auth/v1/logout');
  page.flow.type({ newPassword: 'a-new-secret', newConfirmation: 'a-new-secret' });
  await page.flow.handleResetPassword();
  expect(page.said()).toBe('登录已失效，请重新登录');
  const login = { view: 'auth', tab: 'login', identifier: email, recovering: false };
  await vi.waitFor(() => expect(page.flow.state()).toMatchObject(login));
});

test('a recovery whose code was being checked when the app ended goes on with the code', async () => {
  const { email } = await typeRecoveryCode();
  await world.addFault({ path: '/auth/v1/verify', held: true, times: 1 });
  void page.flow.verifyRecoveryCode();
  page.close();
  await open();
  expect(page.flow.state()).toMatchObject({ view: 'forgot', forgotStep: 'otp', forgotEmail: email });
  expect(page.flow.state().resendInSeconds).toBeGreaterThan(0);
});

test('a recovery that was left unfinished is not offered to the next account', async () => {
  await typeRecoveryCode();
  await page.flow.verifyRecoveryCode();
  page.close();
  await signInAsNewAccount();
  await open();
  await vi.waitFor(() => expect(page.went).toEqual(['/discover-v2']));
});

test.each([
  [60_000, '验证码已失效，新的验证码已发送至邮箱', 2],
  [0, '验证码错误或已过期', 1],
])(
  'a recovery code whose answer was lost is replaced as soon as that is possible',
  async (ms, text, mails) => {
    const { email } = await typeRecoveryCode();
    await world.addFault({ path: '/auth/v1/verify', cut: 'answer', times: 1 });
    await page.flow.verifyRecoveryCode();
    expect(page.said()).toContain('网络连接已断开');
    await world.advanceClock(ms);
    await page.flow.verifyRecoveryCode();
    expect(page.said()).toBe(text);
    expect(page.flow.state().resendInSeconds).toBeGreaterThan(0);
    expect(await world.mails(email)).toHaveLength(mails);
    if (mails === 1) return;
    page.flow.type({ boxes: await codeFor(email) });
    await page.flow.verifyRecoveryCode();
    expect(page.flow.state().forgotStep).toBe('reset');
  },
);

test('a message stays for its whole time, however soon it follows another one', async () => {
  await open();
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const isShown = [];
  for (const waitMs of [2000, 2000, 600]) {
    if (isShown.length < 2) await page.flow.handleLogin();
    vi.advanceTimersByTime(waitMs);
    isShown.push(page.flow.state().toast.visible);
  }
  expect(isShown).toEqual([true, true, false]);
});

test('one tap needs the Android app', async () => {
  await open();
  await page.flow.handlePhoneOneTap();
  expect(page.said()).toBe('请先阅读并同意全部 APP 协议');
  page.flow.type({ agreed: true });
  await page.flow.handlePhoneOneTap();
  expect(page.said()).toBe('手机号一键验证仅支持 Android App');
});
