/*
 * Exercises the module list, the pin preferences and the access endpoint through real calls, with
 * `world` adding faults by path and recording requests. Most tests sign in with a new account, so
 * pins from one don't show up in another. Storage is emptied before each test, and the clock and
 * the faults are reset afterwards, because a leftover list or a shifted time would change the next
 * result.
 */
import { signInAsNewAccount, signOutOfPage, untilCalled, world } from '@testing/world';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { bffFetch } from '@/services/api/bffFetch';
import { defaultVisibilityContext } from '../visibilityContext';
import { fetchDiscoverModules } from './list';
import { readDiscoverModulePreferences, setPinnedDiscoverModule } from './preferences';

const web = defaultVisibilityContext();

beforeEach(() => localStorage.clear());
afterEach(async () => {
  vi.useRealTimers();
  await world.clearFaults();
});

test('the last list is used for five minutes when the server fails', async () => {
  await signInAsNewAccount();
  // This successful call also fills the cache for scope "a", on which the rest of the test
  // depends.
  const modules = (await fetchDiscoverModules(web, 'a'))!;
  expect(modules.map(({ module_key }) => module_key)).toEqual(
    Array.from({ length: 9 }, (_, index) => `m${index + 1}`),
  );
  expect(modules[0]).toMatchObject({ thread_type: 'discover_module', thread_key: 'm1', show_on_app: true });

  await world.addFault({ path: '/api/discover/modules', status: 500 });
  expect(await fetchDiscoverModules(web, 'a')).toEqual(modules);
  // The scope is part of the storage key, so the list kept for "a" isn't handed to "b".
  expect(await fetchDiscoverModules(web, 'b')).toBeNull();
  // One second past the limit of 300,000 ms. Only `Date` is faked, so the real timers behind the
  // request go on running.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 301_000 });
  expect(await fetchDiscoverModules(web, 'a')).toBeNull();
});

test('without a sign-in no request is made', async () => {
  await signOutOfPage();
  await world.forgetCalls();
  expect(await fetchDiscoverModules(web)).toBeNull();
  expect(await world.calls()).toEqual([]);
});

test('at most one module is pinned', async () => {
  const { profileId } = await signInAsNewAccount();
  const pinned = async () =>
    (await readDiscoverModulePreferences(profileId))
      .filter(({ is_pinned }) => is_pinned)
      .map(({ module_key }) => module_key);
  // The second call has to take the pin from m2 before it gives one to m5.
  for (const key of ['m2', 'm5']) await setPinnedDiscoverModule(profileId, key);
  expect(await pinned()).toEqual(['m5']);
  await setPinnedDiscoverModule(profileId, null);
  expect(await pinned()).toEqual([]);
  await world.addFault({
    path: '/rest/v1/discover_module_user_preferences',
    status: 403,
    body: { code: '42501' },
  });
  // The backend's code must reach the caller unchanged, so that a refused pin isn't mistaken for a
  // saved one.
  await expect(setPinnedDiscoverModule(profileId, 'm1')).rejects.toMatchObject({ code: '42501' });
});

test("a pin doesn't look removed while an expired sign-in can't be renewed", async () => {
  // The account signs in while tokens are issued as already expired, so the read has to renew its
  // token first. That renewal is then held and answered with 503.
  await world.shortenTokens(-60);
  const { profileId } = await signInAsNewAccount();
  await world.shortenTokens(3600);
  await world.addFault({ path: '/auth/v1/token', status: 503, held: true });
  vi.useFakeTimers({ toFake: ['Date'] });
  const read = readDiscoverModulePreferences(profileId);
  await untilCalled('/auth/v1/token');
  // The client repeats the call for half a minute.
  vi.setSystemTime(Date.now() + 30_000);
  // The expectation is set up in the same step that lets the held reply go, so `read` has a
  // handler before it rejects.
  await Promise.all([
    world.letGo(),
    expect(read).rejects.toMatchObject({ message: expect.stringContaining('renewed') }),
  ]);
});

test.each([
  ['m5', true],
  ['m10', false],
])('the server decides on access to %s: %s', async (moduleKey, allowed) => {
  await signInAsNewAccount();
  const request = { method: 'POST', body: JSON.stringify({ module_key: moduleKey, surface: 'web' }) };
  const reply = await bffFetch('/api/discover/modules/access', request);
  expect(await reply.json()).toMatchObject({ allowed });
  // A plain fetch of the same address lacks what `bffFetch` adds and is refused.
  expect((await fetch(reply.url, request)).status).toBe(401);
});

test("a captive portal's page does not replace the last list", async () => {
  await signInAsNewAccount();
  const modules = await fetchDiscoverModules(web, 'portal');
  // With status 200 the page passes the status check, so only the strict reading of the body can
  // cause the fallback to the stored list.
  await world.addFault({
    path: '/api/discover/modules',
    times: 1,
    status: 200,
    body: '<html>Room number?</html>',
  });
  expect(modules).not.toEqual([]);
  expect(await fetchDiscoverModules(web, 'portal')).toEqual(modules);
});
