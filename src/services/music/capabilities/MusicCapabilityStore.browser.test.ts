/*
 * Runs the store against the test world with a signed-in account, once through polls and once
 * through the stream alone. Faults and the fake clock are reset after each test.
 */
import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { MusicCapabilityStore } from './MusicCapabilityStore';

beforeAll(async () => {
  await signInAsNewAccount();
});
afterEach(async () => {
  vi.useRealTimers();
  await world.clearFaults();
});

test('a snapshot stays valid for ten seconds of failed polls', async () => {
  // Only `Date` is faked, so requests and their timers run normally while the snapshot's age
  // changes just by the steps below.
  vi.useFakeTimers({ toFake: ['Date'] });
  const store = new MusicCapabilityStore();
  const good = await store.refresh();
  expect(Object.values(good).every(({ enabled }) => enabled)).toBe(true);

  await world.addFault({ path: '/api/role/music/jobs/capabilities', status: 200, body: { ok: false } });
  const failAfter = async (ms: number) => {
    vi.setSystemTime(Date.now() + ms);
    await expect(store.refresh()).rejects.toThrow('capability request failed');
    return store.getSnapshot();
  };
  expect(await failAfter(5000)).toBe(good);
  // The age is now 5000 + 5000 = 10 000 ms, which counts as expired.
  expect((await failAfter(5000)).m1).toMatchObject({ state: 'unknown', enabled: false });

  await world.clearFaults();
  await world.addFault({ path: '/api/role/music/jobs/capabilities', cut: true });
  // The unknown snapshot got its own ten seconds, so a new reason appears only after another full
  // lifetime.
  expect((await failAfter(10_000)).m1.reason).toBe('网络连接已断开，请检查网络后重试');
});

test('the stream brings changes without a poll, and its end keeps the snapshot', async () => {
  const store = new MusicCapabilityStore();
  const streaming = store.stream();
  await expect.poll(() => store.getSnapshot().m2.state).toBe('healthy');
  await world.setCapability('m2', 'degraded');
  await expect.poll(() => store.getSnapshot().m2.state).toBe('degraded');
  // `stream` catches the abort, so the promise awaited next resolves.
  store.streamAbort?.abort();
  await streaming;
  expect(store.getSnapshot().m1.enabled).toBe(true);
});
