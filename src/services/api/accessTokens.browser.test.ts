import { signInAsNewAccount, signOutOfPage, untilCalled, world } from '@testing/world';
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { asRecord, parseJson } from '@/lib/values';
import { backendClient } from '@/platform/backendClient';
import {
  getAccessTokenSnapshot,
  getAuthUid,
  readStoredSessionSync,
  writeStoredSession,
} from '@/platform/storedSession';
import {
  getFreshAccessToken,
  getOptionalAccessToken,
  refreshAccessToken,
  renewAccessToken,
  requireAccessToken,
} from './accessTokens';

const GRANT = '/auth/v1/token?grant_type=refresh_token';
const grants = async () => (await world.calls()).filter((call) => call.path === GRANT);
const stored = () => asRecord(parseJson(readStoredSessionSync()));

/** An unsigned token that expires after `seconds`. */
const tokenEndingIn = (seconds: number): string =>
  ['h', btoa(JSON.stringify({ exp: Date.now() / 1000 + seconds })), 's'].join('.');

beforeEach(async () => {
  await signOutOfPage();
  await world.clearFaults();
  await world.forgetCalls();
});

describe('a refresh', () => {
  test('is shared by all callers and written back', async () => {
    const { session } = await signInAsNewAccount();
    const tokens = await Promise.all([refreshAccessToken(), refreshAccessToken()]);
    expect(tokens[0]).toBeTruthy();
    expect(tokens[1]).toBe(tokens[0]);
    expect(await grants()).toHaveLength(1);
    expect(stored().access_token).toBe(tokens[0]);
    expect(stored().refresh_token).not.toBe(session.refresh_token);
  });

  test('is shared with the backend client, which renews by itself when the user returns', async () => {
    await world.shortenTokens(-60);
    await signInAsNewAccount();
    await world.shortenTokens(3600);
    await world.addFault({ path: GRANT, held: true });
    const sessions = [backendClient.auth.getSession(), backendClient.auth.getSession()];
    const token = refreshAccessToken();
    await untilCalled(GRANT);
    await world.letGo();
    for (const { data } of await Promise.all(sessions)) expect(data.session?.access_token).toBe(await token);
    expect(await grants()).toHaveLength(1);
  });

  test('succeeds as soon as the service gives tokens again, also for the client', async () => {
    await world.shortenTokens(-60);
    await signInAsNewAccount();
    await world.shortenTokens(3600);
    vi.useFakeTimers({ toFake: ['Date'] });
    onTestFinished(() => void vi.useRealTimers());
    const body = { message: 'Service for this project is restricted' };
    await world.addFault({ path: GRANT, status: 402, body, held: true });
    const failed = backendClient.auth.getSession();
    await untilCalled(GRANT);
    // The client repeats the call for half a minute.
    vi.setSystemTime(Date.now() + 30_000);
    await world.letGo();
    expect((await failed).data.session).toBeNull();
    await expect(renewAccessToken(getAuthUid())).rejects.toThrow('402');

    await world.clearFaults();
    const token = await refreshAccessToken();
    expect(token).toBeTruthy();
    expect(stored().expires_at).toBe(Math.round(Date.now() / 1000) + 3600);
    expect((await backendClient.auth.getSession()).data.session?.access_token).toBe(token);
    await vi.waitFor(() => expect(backendClient.realtime.accessTokenValue).toBe(token));
  });

  test('takes a session that an earlier build has stored', async () => {
    const { session } = await signInAsNewAccount();
    await writeStoredSession(JSON.stringify({ currentSession: session }));
    expect(getAuthUid()).toBe(session.user.id);
    const token = await refreshAccessToken();
    expect(token).toBeTruthy();
    expect(getAccessTokenSnapshot()).toBe(token);
  });

  test('does not bring back a sign-in that ended meanwhile', async () => {
    await signInAsNewAccount();
    await world.addFault({ path: GRANT, held: true });
    const refresh = refreshAccessToken();
    await untilCalled(GRANT);
    await signOutOfPage();
    await world.letGo();
    await refresh;
    expect(getAccessTokenSnapshot()).toBeNull();
  });

  test('returns null when it is refused, and makes no request without a sign-in', async () => {
    expect(await refreshAccessToken()).toBeNull();
    expect(await grants()).toHaveLength(0);
    await signInAsNewAccount();
    await world.addFault({ path: GRANT, status: 400, body: { error: 'invalid_grant' } });
    expect(await refreshAccessToken()).toBeNull();
  });
});

test('without a sign-in there is no token', async () => {
  expect(await getOptionalAccessToken()).toBe('');
  await expect(requireAccessToken()).rejects.toThrow('未登录');
  await expect(getFreshAccessToken()).rejects.toThrow('登录态已失效，请重新登录后再发布');
});

test('an upload uses a token until it expires, and renews an expired one', async () => {
  const { session } = await signInAsNewAccount();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const ending = tokenEndingIn(30);
  await writeStoredSession(JSON.stringify({ ...session, access_token: ending }));
  expect(await getFreshAccessToken()).toBe(ending);
  expect(warn).toHaveBeenCalledOnce();
  expect(await grants()).toHaveLength(0);

  const outdated = { ...session, access_token: tokenEndingIn(-30), expires_at: Date.now() / 1000 - 30 };
  await writeStoredSession(JSON.stringify(outdated));
  expect(await getFreshAccessToken()).not.toBe(outdated.access_token);
  expect(await grants()).toHaveLength(1);
  warn.mockRestore();
});
