/*
 * Tests the preview cache against a real browser database and a test server whose calls are
 * counted. They cover how clips are identified, kept apart by account, expired and pruned, and
 * when prefetching is declined. The budget and pruning are also tested directly, with invented
 * quotas and records.
 */
import { signInAsNewAccount, signOutOfPage, world } from '@testing/world';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getAuthUid } from '@/platform/storedSession';
import { clipsToPrune, mvPreviewBudgetBytes } from './clips';
import { mvPreviewRevision } from './descriptor';
import {
  clearMvPreviewCacheForAccount,
  getCachedMvPreviewVideo,
  prefetchMvPreviewVideo,
} from './mvPreviewCache';

const clip = `${world.origin}/media/clip.webm`;
const fetches = async () => (await world.calls()).filter((call) => call.path.startsWith('/media/')).length;

// A new account finds none of the clips that earlier tests stored. Calls are forgotten last, so
// that signing in doesn't leave any in the log.
beforeEach(async () => {
  await signInAsNewAccount();
  await world.clearFaults();
  await world.forgetCalls();
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test('a clip is fetched once and found again under a new signature', async () => {
  const signed = `${clip}?signature=1`;
  expect(
    await Promise.all([prefetchMvPreviewVideo('t', signed), prefetchMvPreviewVideo('t', signed)]),
  ).toEqual([true, true]);
  // Without a revision, a clip is identified by the path of its URL, so the changed query makes no
  // difference.
  expect(await prefetchMvPreviewVideo('t', `${clip}?signature=2`)).toBe(true);
  expect(await fetches()).toBe(1);
  expect((await getCachedMvPreviewVideo('t', `${clip}?signature=3`))?.type).toBe('video/webm');

  const account = getAuthUid()!;
  // Without an account there is no cache key, so reading gives null and prefetching false.
  await signOutOfPage();
  expect(await getCachedMvPreviewVideo('t', clip)).toBeNull();
  expect(await prefetchMvPreviewVideo('t', clip)).toBe(false);
  await signInAsNewAccount();
  await prefetchMvPreviewVideo('t', clip);
  // Deletes the clips of the first account while the second is signed in, whose own clip must
  // remain.
  await clearMvPreviewCacheForAccount(account);
  expect(await getCachedMvPreviewVideo('t', clip)).not.toBeNull();
});

test('a renewed preview is another clip', async () => {
  const task = {
    preview_metadata: { preview: { size_bytes: 9 } },
    preview_oss_key: 'a',
    completed_at: 'noon',
  };
  const revision = mvPreviewRevision(task);
  // A missing version counts as 1, the missing duration leaves an empty place, and `completed_at`
  // stands in for the missing time of generation.
  expect(revision).toBe('1:a:9::noon');
  await prefetchMvPreviewVideo('t', clip, revision);
  // With a revision, the task id replaces the URL in the key, so the clip is found under a
  // different address.
  expect(await getCachedMvPreviewVideo('t', 'https://elsewhere/x', revision)).not.toBeNull();
  const renewed = mvPreviewRevision({ ...task, preview_oss_key: 'b' });
  expect(await getCachedMvPreviewVideo('t', clip, renewed)).toBeNull();
});

test('a clip is deleted after a month', async () => {
  await prefetchMvPreviewVideo('t', clip);
  const later = Date.now() + 31 * 86_400_000;
  // Replaces just the reading of the time; the database and timers continue as usual.
  vi.spyOn(Date, 'now').mockReturnValue(later);
  expect(await getCachedMvPreviewVideo('t', clip)).toBeNull();
  vi.restoreAllMocks();
  // At the real time the clip would be fresh again, so null shows that the previous read deleted
  // it.
  expect(await getCachedMvPreviewVideo('t', clip)).toBeNull();
});

test('nothing is prefetched on metered connections, and only videos are stored', async () => {
  for (const connection of [{ saveData: true }, { effectiveType: 'slow-2g' }]) {
    vi.spyOn(navigator as unknown as { connection: object }, 'connection', 'get').mockReturnValue(connection);
    expect(await prefetchMvPreviewVideo('t', clip)).toBe(false);
  }
  expect(await fetches()).toBe(0);
  vi.restoreAllMocks();
  // The first URL leads to an image and the second to no media, so neither may be stored.
  expect(await prefetchMvPreviewVideo('t', `${world.origin}/media/covers/a.png`)).toBe(false);
  expect(await prefetchMvPreviewVideo('t', `${world.origin}/media/none`)).toBe(false);
});

test("the budget depends on the device's storage, and the least recently used clips are deleted first", async () => {
  const megabyte = 1024 * 1024;
  const budget = (quota?: number) => {
    vi.spyOn(navigator.storage, 'estimate').mockResolvedValue({ quota });
    return mvPreviewBudgetBytes();
  };
  // A fifth of 200 MB is 40, raised to the minimum of 64; of 1000 MB it is 200; of 10,000 MB it is
  // 2000, cut to 512. An unknown quota gives the maximum.
  expect([
    await budget(200 * megabyte),
    await budget(1000 * megabyte),
    await budget(10_000 * megabyte),
    await budget(),
  ]).toEqual([64, 200, 512, 512].map((size) => size * megabyte));

  // A higher place means used longer ago, so c0 is the most recent. Pruning reads nothing of a
  // blob but its size.
  const record = (place: number, size = 1, savedAt = 0) =>
    ({ cacheKey: `c${place}`, blob: { size }, savedAt, lastAccessedAt: -place }) as never;
  const many = Array.from({ length: 66 }, (_, place) => record(place));
  // All 66 bytes fit into the budget, so the limit of 64 clips alone decides.
  expect(clipsToPrune(many, 100, 0)).toEqual(['c64', 'c65']);
  // By last use the sizes are 6, 5 and 3: c1 would exceed 10, whereas c2 still fits beside c0.
  expect(clipsToPrune([record(2, 3), record(0, 6), record(1, 5)], 10, 0)).toEqual(['c1']);
  // c0 is 31 days old and goes despite its recent use; c1 is 29 days old and stays.
  expect(clipsToPrune([record(0), record(1, 1, 2 * 86_400_000)], 10, 31 * 86_400_000)).toEqual(['c0']);
});
