import { signInAsNewAccount, signOutOfPage } from '@testing/world';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  type CachedQueryOptions,
  clearAccountQueryCache,
  getCachedQuery,
  invalidateCachedQueries,
  peekCachedQuery,
} from './accountQueryCache';

const HOUR = 3_600_000;
const ages = { freshForMs: 60_000, staleForMs: 600_000 };
let now = Date.now();

/** A loader that returns "v1", "v2" and so on, and counts its calls. */
function source() {
  let loads = 0;
  const loader = async () => `v${++loads}`;
  return {
    loads: () => loads,
    read: (options: CachedQueryOptions<string> = ages) => getCachedQuery('list', loader, options),
  };
}

/** Simulates a restart of the app: imports the module again, with nothing in memory. */
async function afterRestart(): Promise<typeof import('./accountQueryCache')> {
  const restarted = './accountQueryCache.ts?restarted';
  return import(/* @vite-ignore */ restarted);
}

beforeEach(async () => {
  vi.spyOn(Date, 'now').mockImplementation(() => now);
  await signInAsNewAccount();
});
afterEach(async () => {
  await clearAccountQueryCache();
  vi.restoreAllMocks();
});

test('a fresh value is returned, a stale one is refreshed in the background, and an expired one is loaded first', async () => {
  const { loads, read } = source();
  expect([await read(), await read()]).toEqual(['v1', 'v1']);
  now += 5 * 60_000;
  const updated = new Promise((resolve) => read({ ...ages, onBackgroundUpdate: resolve }));
  expect(await updated).toBe('v2');
  now += 11 * 60_000;
  expect(await read()).toBe('v3');
  expect(await read({ ...ages, force: true })).toBe('v4');
  expect(loads()).toBe(4);
});

test('callers share one load, and an invalidation keeps it from being stored', async () => {
  let finish = (_value: string) => {};
  const loader = vi.fn(() => new Promise<string>((resolve) => (finish = resolve)));
  const both = [getCachedQuery('a:1', loader, ages), getCachedQuery('a:1', loader, ages)];
  await vi.waitFor(() => expect(loader).toHaveBeenCalledOnce());
  invalidateCachedQueries('a:');
  finish('late');
  expect(await Promise.all(both)).toEqual(['late', 'late']);
  expect(peekCachedQuery('a:1', HOUR)).toBeUndefined();
});

test('a refresh that was invalidated meanwhile is not reported, but repeated', async () => {
  const answers: ((value: string) => void)[] = [];
  const loader = () => new Promise<string>((resolve) => answers.push(resolve));
  const first = getCachedQuery('a:1', loader, ages);
  answers[0]!('with the song');
  await first;
  now += 5 * 60_000;
  const onBackgroundUpdate = vi.fn();
  expect(await getCachedQuery('a:1', loader, { ...ages, onBackgroundUpdate })).toBe('with the song');
  invalidateCachedQueries('a:');
  answers[1]!('with the song');
  await vi.waitFor(() => expect(answers).toHaveLength(3));
  answers[2]!('without it');
  await vi.waitFor(() => expect(onBackgroundUpdate.mock.calls).toEqual([['without it']]));
});

test('a persisted value is available right after a restart, only for its account', async () => {
  const kept = { ...ages, persistForMs: 24 * HOUR };
  await source().read(kept);
  now += 20 * HOUR;
  const restarted = await afterRestart();
  expect(restarted.peekCachedQuery('list', 48 * HOUR)).toBeUndefined();
  expect(await restarted.getCachedQuery('list', async () => 'new', kept)).toBe('v1');
  await restarted.closeQueryCacheDb();

  await signOutOfPage();
  await signInAsNewAccount();
  expect(await getCachedQuery('list', async () => 'other account', kept)).toBe('other account');
});
