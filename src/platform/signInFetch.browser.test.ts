import { signInAsNewAccount, signOutOfPage, world } from '@testing/world';
import { afterEach, expect, test, vi } from 'vitest';
import { backendClient } from './backendClient';
import { BACKEND_ANON_KEY } from './settings';
import { signInFetch } from './signInFetch';

const HOUR_MS = 3600_000;
const GRANT = '/auth/v1/token?grant_type=refresh_token';

afterEach(async () => {
  vi.useRealTimers();
  await world.clearFaults();
  await signOutOfPage();
});

test.each([
  ['ahead', 24 * HOUR_MS],
  ['behind', -24 * HOUR_MS],
])('a phone whose clock is a day %s renews its sign-in when it ends, not before', async (_where, offMs) => {
  const { email, password } = await world.createAccount();
  await world.forgetCalls();
  const renewals = async () => {
    await backendClient.auth.getSession();
    return (await world.calls()).filter(({ path }) => path === GRANT).length;
  };
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + offMs });
  await backendClient.auth.signInWithPassword({ email: email!, password });
  expect(await renewals()).toBe(0);
  vi.setSystemTime(Date.now() + HOUR_MS);
  expect(await renewals()).toBe(1);
});

test.each([
  ['too many calls', 'keeps', { status: 429, body: { msg: 'slow down' } }],
  ['an unpaid bill', 'keeps', { status: 402, body: { message: 'Service for this project is restricted' } }],
  ['a page of the network', 'keeps', { status: 403, body: '<html>Room number?</html>' }],
  ['a refusal', 'ends', { status: 400, body: { msg: 'signed out elsewhere' } }],
])('%s in place of new tokens %s the sign-in', async (_answer, outcome, fault) => {
  await world.shortenTokens(-60);
  await signInAsNewAccount();
  await world.shortenTokens(3600);
  await world.addFault({ path: GRANT, ...fault, times: 1 });
  const { data } = await backendClient.auth.getSession();
  expect(data.session ? 'keeps' : 'ends').toBe(outcome);
});

test('a call of a signed-in user never goes out as a stranger, to whom private lists look empty', async () => {
  const readAsStranger = () =>
    signInFetch(`${world.origin}/rest/v1/circles`, {
      headers: { apikey: BACKEND_ANON_KEY, Authorization: `Bearer ${BACKEND_ANON_KEY}` },
    });
  await signInAsNewAccount();
  await expect(readAsStranger()).rejects.toThrow(TypeError);
  await signOutOfPage();
  expect((await readAsStranger()).ok).toBe(true);
});
