import { signInAsNewAccount, signOutOfPage, untilCalled, world } from '@testing/world';
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { backendClient } from '@/platform/backendClient';
import { SESSION_STORAGE_KEY } from '@/platform/sessionShapes';
import {
  clearStoredSession,
  getAuthUid,
  readStoredSessionSync,
  writeStoredSession,
} from '@/platform/storedSession';
import { getCachedQuery } from '@/services/api/accountQueryCache';
import { restSelect, restUpdate } from '@/services/api/backendRest';
import { preparePlaylistCover } from '@/services/media/coverHandOff';
import { getTaskOverview } from '@/services/tasks/taskOverview';
import { i18next } from '@/texts/setup';
import { newPhoneNumber, type TestAccount } from '../../../cloud/controls/client';
import { type Account, createAccount } from './account';
import { signIn, signUp } from './credentials';

let account: Account;
let stop: () => void;

function open(): void {
  account = createAccount();
  stop = account.start();
}

const settled = () => vi.waitFor(() => expect(account.state()).toMatchObject({ authReady: true }));
const signedIn = () => vi.waitFor(() => expect(account.state().profile).not.toBeNull());
const storedRow = async () =>
  (await restSelect('user_profiles', { filters: { auth_id: `eq.${getAuthUid()}` }, single: true })) as {
    [column: string]: unknown;
  };

beforeEach(async () => {
  await signOutOfPage();
  await world.clearFaults();
  await i18next.changeLanguage('zh-CN');
});
afterEach(() => {
  vi.useRealTimers();
  stop();
});

describe('signing in', () => {
  test.each([
    ['after the account', undefined, /^nova\./],
    ['as wished, if not at any length', '夜'.repeat(150), /^夜{100}$/],
  ])('for the first time creates the profile, named %s', async (_, wish, name) => {
    open();
    await settled();
    expect(account.state()).toMatchObject({ user: null, loading: false });
    const email = `Nova.${crypto.randomUUID()}@Example.com`;
    await signUp(` ${email} `, 'secret-123', wish);
    const [mail] = await world.mails(email);
    await backendClient.auth.verifyOtp({ email: mail!.to, token: mail!.code, type: 'signup' });
    await signedIn();
    const row = await storedRow();
    expect(row.display_name).toMatch(name);
    expect(account.state().profile).toMatchObject({ id: row.id, display_name: row.display_name });
  });

  test.each([
    ['an address in any case', 'email'],
    ['a phone number', 'phone'],
  ] as const)('by %s with the trimmed password', async (_, kind) => {
    const phone = newPhoneNumber();
    const made = await world.createAccount(kind === 'phone' ? { phone } : {});
    open();
    await signIn(kind === 'phone' ? phone : `${made.email!.toUpperCase()} `, ` ${made.password} `);
    await signedIn();
    expect(account.state()).toMatchObject({
      user: { id: made.session.user.id },
      profile: { id: made.profileId },
    });
    await account.signOut();
    await expect(signIn(made.email ?? phone, 'wrong-password')).rejects.toThrow(/密码错误/);
  });

  test("lasts until the page is closed if the device's storage is full", async () => {
    const { email, password } = await world.createAccount();
    const write = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    onTestFinished(() => write.mockRestore());
    await world.forgetCalls();
    open();
    await signIn(email!, password);
    await signedIn();
    expect((await backendClient.auth.getSession()).data.session).not.toBeNull();
    const grants = (await world.calls()).filter(({ path }) => path.startsWith('/auth/v1/token'));
    expect(grants).toHaveLength(1);
  });

  test("a profile that can't be read is replaced by the data of the sign-in", async () => {
    const made = await world.createAccount();
    await world.addFault({ method: 'GET', path: '/rest/v1/user_profiles', status: 500 });
    open();
    await signIn(made.email!, made.password);
    await signedIn();
    expect(account.state().profile).toMatchObject({
      id: made.session.user.id,
      display_name: made.email!.split('@')[0],
    });
    await account.updateProfile({ id: 'x', auth_id: 'y', bio: '夜航' });
    await world.clearFaults();
    await account.updateProfile({});
    expect(account.state().profile).toMatchObject({ id: made.profileId, bio: '夜航' });
  });
});

test('a stand-in that belongs to the same records replaces a profile that takes long to arrive', async () => {
  const made = await signInAsNewAccount();
  open();
  await signedIn();
  stop();
  await world.forgetCalls();
  await world.addFault({ method: 'GET', path: '/rest/v1/user_profiles', held: true, times: 1 });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  open();
  await untilCalled('/rest/v1/user_profiles');
  await vi.advanceTimersByTimeAsync(4000);
  expect(account.state()).toMatchObject({
    authReady: true,
    profileStored: false,
    profileFailed: false,
    profile: { id: made.profileId },
  });
  await world.letGo();
  await vi.waitFor(() => expect(account.state().profileStored).toBe(true));
});

test('a profile that takes long to arrive after a failure is no longer called failed', async () => {
  await signInAsNewAccount();
  await world.addFault({ method: 'GET', path: '/rest/v1/user_profiles', status: 500, times: 1 });
  open();
  await vi.waitFor(() => expect(account.state().profileFailed).toBe(true));
  await world.forgetCalls();
  await world.addFault({ method: 'GET', path: '/rest/v1/user_profiles', held: true });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const reload = account.reloadProfile();
  await untilCalled('/rest/v1/user_profiles');
  await vi.advanceTimersByTimeAsync(4000);
  expect(account.state().profileFailed).toBe(false);
  await world.letGo();
  await reload;
  expect(account.state().profileStored).toBe(true);
});

test('a profile that was read stays when a later read fails, with what was saved since', async () => {
  const made = await signInAsNewAccount();
  open();
  await signedIn();
  await world.addFault({ method: 'GET', path: '/rest/v1/user_profiles', status: 500 });
  await account.updateProfile({ birth_year: 1990 });
  expect(account.state()).toMatchObject({
    profileStored: true,
    profile: { id: made.profileId, birth_year: 1990 },
  });
});

test('what another device has changed shows when the profile is read again, also with an expired token', async () => {
  const made = await signInAsNewAccount();
  open();
  await signedIn();
  await world.updateProfile(made, { birth_year: 1990 });
  const body = { code: 'PGRST301', message: 'JWT expired' };
  await world.addFault({ method: 'GET', path: '/rest/v1/user_profiles', status: 401, body, times: 1 });
  await account.reloadProfile();
  expect(account.state().profile).toMatchObject({ birth_year: 1990 });
});

describe('the language', () => {
  const untilWritten = () =>
    expect.poll(async () => (await world.calls()).map(({ method }) => method)).toContain('PATCH');

  test('is taken from the profile, and a later choice is written back', async () => {
    await signInAsNewAccount();
    await restUpdate('user_profiles', { auth_id: `eq.${getAuthUid()}` }, { preferred_language: 'en' });
    open();
    await vi.waitFor(() => expect(i18next.language).toBe('en'));
    await i18next.changeLanguage('zh-TW');
    await vi.waitFor(async () => expect(await storedRow()).toMatchObject({ preferred_language: 'zh-TW' }));
    expect(account.state().profile).toMatchObject({ preferred_language: 'zh-TW' });
  });

  test('stays if it was chosen while the profile was being read', async () => {
    await signInAsNewAccount();
    await restUpdate('user_profiles', { auth_id: `eq.${getAuthUid()}` }, { preferred_language: 'zh-CN' });
    await world.forgetCalls();
    await world.addFault({ method: 'GET', path: '/rest/v1/user_profiles', held: true, times: 1 });
    open();
    await untilCalled('/rest/v1/user_profiles');
    await i18next.changeLanguage('en');
    await vi.waitFor(async () => expect(await storedRow()).toMatchObject({ preferred_language: 'en' }));
    await world.letGo();
    await signedIn();
    expect(i18next.language).toBe('en');
  });

  test('is written in the order of the choices', async () => {
    await signInAsNewAccount();
    const row = { preferred_language: 'zh-CN', region_code: 'CN' };
    await restUpdate('user_profiles', { auth_id: `eq.${getAuthUid()}` }, row);
    open();
    await signedIn();
    await world.forgetCalls();
    await world.addFault({ method: 'PATCH', path: '/rest/v1/user_profiles', held: true });
    await i18next.changeLanguage('zh-TW');
    await untilCalled('/rest/v1/user_profiles');
    await i18next.changeLanguage('en');
    expect((await world.calls()).filter(({ method }) => method === 'PATCH')).toHaveLength(1);
    await world.letGo();
    await vi.waitFor(async () => expect(await storedRow()).toMatchObject({ preferred_language: 'en' }));
  });

  test("survives a restart if it couldn't be written back", async () => {
    await signInAsNewAccount();
    await restUpdate('user_profiles', { auth_id: `eq.${getAuthUid()}` }, { preferred_language: 'zh-CN' });
    open();
    await signedIn();
    await world.addFault({ method: 'PATCH', path: '/rest/v1/user_profiles', cut: true });
    await world.forgetCalls();
    await i18next.changeLanguage('en');
    await untilCalled('/rest/v1/user_profiles');
    stop();
    await world.clearFaults();
    open();
    await vi.waitFor(async () => expect(await storedRow()).toMatchObject({ preferred_language: 'en' }));
    expect(i18next.language).toBe('en');
  });

  test('stays if it was chosen before the profile could be read, although that has changed since', async () => {
    const made = await signInAsNewAccount();
    await world.updateProfile(made, { preferred_language: 'zh-CN' });
    await world.forgetCalls();
    await world.addFault({ path: '/rest/v1/user_profiles', cut: true });
    open();
    await untilCalled('/rest/v1/user_profiles');
    await i18next.changeLanguage('en');
    await untilWritten();
    stop();
    await world.clearFaults();
    await world.updateProfile(made, { bio: 'From elsewhere' });
    open();
    await vi.waitFor(async () => expect(await storedRow()).toMatchObject({ preferred_language: 'en' }));
    expect(i18next.language).toBe('en');
  });

  test("doesn't replace a newer one of another device when it is written late", async () => {
    const made = await signInAsNewAccount();
    await world.updateProfile(made, { preferred_language: 'zh-CN' });
    open();
    await signedIn();
    await world.addFault({ method: 'PATCH', path: '/rest/v1/user_profiles', cut: true });
    await world.forgetCalls();
    await i18next.changeLanguage('en');
    await untilWritten();
    await world.clearFaults();
    await world.updateProfile(made, { preferred_language: 'zh-TW' });
    await account.reloadProfile();
    await vi.waitFor(() => expect(i18next.language).toBe('zh-TW'));
    expect(await storedRow()).toMatchObject({ preferred_language: 'zh-TW' });
  });
});

describe('signing out', () => {
  let first: TestAccount;

  beforeEach(async () => {
    first = await signInAsNewAccount();
    open();
    await signedIn();
  });

  test('removes the account and its unfinished work', async () => {
    preparePlaylistCover('list', '夜航');
    sessionStorage.setItem('other', 'stays');
    await world.addFault({ path: '/auth/v1/logout', cut: true });
    await account.signOut();
    expect(account.state()).toMatchObject({ user: null, profile: null });
    expect(readStoredSessionSync()).toBeNull();
    expect(Object.keys(sessionStorage)).toEqual(['other']);
  });

  test('leaves the other devices signed in', async () => {
    const grant = (type: string, json: object) =>
      world.callAs<{ refresh_token: string }>(first, 'POST', `/auth/v1/token?grant_type=${type}`, json);
    const { refresh_token } = await grant('password', { email: first.email, password: first.password });
    await world.forgetCalls();
    await account.signOut();
    await vi.waitFor(async () =>
      expect((await world.calls()).find(({ path }) => path.startsWith('/auth/v1/logout'))?.status).toBe(204),
    );
    await expect(grant('refresh_token', { refresh_token })).resolves.toHaveProperty('access_token');
    const own = { refresh_token: first.session.refresh_token };
    await expect(grant('refresh_token', own)).rejects.toThrow('refresh_token_not_found');
  });

  test('hides its data from the next account, and shows no old data when it returns', async () => {
    const works = (loaded: string) =>
      getCachedQuery('works', async () => loaded, {
        freshForMs: 60_000,
        staleForMs: 0,
        persistForMs: 60_000,
      });
    const inviteCode = async () => (await getTaskOverview()).chains[0]?.invite_code;
    await works('of the first');
    const code = await inviteCode();
    await account.signOut();

    const second = await world.createAccount();
    await signIn(second.email!, second.password);
    await signedIn();
    expect(account.state().profile).toMatchObject({ id: second.profileId });
    expect(await works('of the second')).toBe('of the second');
    expect(await inviteCode()).not.toBe(code);
    await account.signOut();

    await signIn(first.email!, first.password);
    expect(await works('newer')).toBe('newer');
  });

  test.each([
    ['a token refresh', '/auth/v1/token', () => backendClient.auth.refreshSession()],
    ['a changed password', '/auth/v1/user', () => account.updatePassword('secret-456')],
    ['a profile read', '/rest/v1/user_profiles', () => account.updateProfile({})],
  ])('is not undone by %s that was still running', async (_, path, begin) => {
    await world.forgetCalls();
    await world.addFault({ path, held: true });
    const late = begin().catch(() => {});
    await untilCalled(path);
    await account.signOut();
    await world.letGo();
    await late;
    expect((await backendClient.auth.getSession()).data.session).toBeNull();
    expect(account.state()).toMatchObject({ user: null, profile: null });
    expect(readStoredSessionSync()).toBeNull();
  });

  test('follows when the account was deleted on another device', async () => {
    const { password } = first;
    const grant = await world.callAs<object>(first, 'POST', '/api/account-deletion/verify-password', {
      password,
    });
    await world.callAs(first, 'POST', '/api/account-deletion/submit', grant);
    const ofAccount = `vesaro:my-unread-count:${first.profileId}`;
    localStorage.setItem(ofAccount, '1');
    await account.reloadProfile();
    await vi.waitFor(() => expect(account.state().user).toBeNull());
    expect(readStoredSessionSync()).toBeNull();
    await vi.waitFor(() => expect(document.body.textContent).toContain('当前账户不存在或已注销'));
    await vi.waitFor(() => expect(localStorage.getItem(ofAccount)).toBeNull());
  });

  test('in another tab signs this one out, too', async () => {
    const otherTab = document.body.appendChild(document.createElement('iframe'));
    otherTab.contentWindow!.localStorage.removeItem(SESSION_STORAGE_KEY);
    await vi.waitFor(() => expect(account.state().user).toBeNull());
    expect(getAuthUid()).toBeNull();
    otherTab.remove();
  });

  test('a report of a sign-out counts only when the stored session is gone', async () => {
    const otherTab = new BroadcastChannel(SESSION_STORAGE_KEY);
    const report = () => otherTab.postMessage({ event: 'SIGNED_OUT', session: null });
    const warned = vi.spyOn(console, 'warn');
    // On a bad line the client reports a session that it can't renew.
    await writeStoredSession(JSON.stringify({ ...first.session, expires_at: 1 }));
    report();
    await vi.waitFor(() => expect(warned).toHaveBeenCalledWith(expect.stringContaining('判定为误报')));
    expect(account.state().profile).not.toBeNull();
    await clearStoredSession();
    report();
    await vi.waitFor(() => expect(account.state()).toMatchObject({ user: null, profile: null }));
    otherTab.close();
  });
});
