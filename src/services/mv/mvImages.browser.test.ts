/*
 * Tests the loading of proxied images: shared downloads, older cache keys, the reading of
 * "Retry-After", the queue's timing and the number of attempts. The fake requests note when the
 * queue starts them, and the tests compare these times or count them. Tests of timing run on a
 * fake clock that they advance themselves.
 */
import { signInAsNewAccount } from '@testing/world';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { storeThumbnailBlob } from '@/services/media/thumbnailCache/load';
import { resetThumbnailCache } from '@/services/media/thumbnailCache/reset';
import { fetchMvImageBlob, loadCachedMvImage, mvVaultImageCacheKey, retryAfterMs } from './mvImages';

/**
 * Makes a new response for each call, since a body can be read just once.
 */
const image = () => new Response(new Blob(['x'], { type: 'image/png' }));
let starts: number[];
const request =
  (answer: () => Response, lastsMs = 0) =>
  async () => {
    starts.push(Date.now());
    if (lastsMs) await new Promise((done) => setTimeout(done, lastsMs));
    return answer();
  };

/** Each test runs an hour later, so that no delay of an earlier one is still active. */
let clock = Date.now();
/**
 * The queue keeps its times in module variables, which outlive a test. An hour is well beyond its
 * longest cool-down of 30 s.
 */
function stopClock(): number {
  clock += 3_600_000;
  vi.useFakeTimers({ now: clock });
  return clock;
}

beforeEach(async () => {
  await signInAsNewAccount();
  starts = [];
});
afterEach(() => void vi.useRealTimers());

test('concurrent requests for an image share one download, and images are found under their older keys', async () => {
  const key = mvVaultImageCacheKey('generated', '1', 'thumbnail');
  const load = () => loadCachedMvImage(key, request(image));
  const [first, second] = await Promise.all([load(), load()]);
  expect(first).toMatch(/^blob:/);
  expect(second).toBe(first);
  resetThumbnailCache();
  expect(await load()).toMatch(/^blob:/);

  const legacy = { cacheKey: 'vault-image:uploaded:2:thumbnail', sourceUrl: 'vault-thumbnail:uploaded:2' };
  await storeThumbnailBlob(legacy.cacheKey, legacy.sourceUrl, new Blob(['y'], { type: 'image/png' }));
  expect(await loadCachedMvImage('mv-vault:2', request(image), { legacyEntries: [legacy] })).toMatch(
    /^blob:/,
  );
  // Covers all four loads above: the two simultaneous ones, the one after the reset and the one
  // answered by the legacy entry.
  expect(starts).toHaveLength(1);
});

test.each([
  ['5', 5000],
  ['120', 30_000],
  [null, 0],
  ['Thu, 01 Jan 1970 00:00:04 GMT', 3000],
  ['Thu, 01 Jan 1970 00:00:00 GMT', 0],
  ['soon', 2000],
])('"Retry-After: %s" asks for %i ms', (header, expected) => {
  // The current time is 1000 ms, so a date at second 4 is 3000 ms away and one at second 0 has
  // passed. Two minutes are capped at 30 s, and text that is neither a number nor a date gives 2
  // s.
  expect(retryAfterMs(header, 1000)).toBe(expected);
});

test('requests start in order, spaced out, four at a time, and wait when the server asks for it', async () => {
  const begin = stopClock();
  const blobs = Array.from({ length: 6 }, (_, i) => fetchMvImageBlob(`a${i}`, request(image, 1000), [0]));
  await vi.advanceTimersByTimeAsync(3000);
  expect(await Promise.all(blobs)).toHaveLength(6);
  // The first four start 100 ms apart. The fifth has to wait until the first ends at 1000 ms, and
  // the sixth until the second ends at 1100 ms.
  expect(starts.map((at) => at - begin)).toEqual([0, 100, 200, 300, 1000, 1100]);

  starts = [];
  const busy = () => new Response(null, { status: 429, headers: { 'retry-after': '5' } });
  const refused = fetchMvImageBlob('b', request(busy), [0]);
  // Lets the refusal arrive first, so that the next request meets a cool-down already in force.
  await vi.advanceTimersByTimeAsync(200);
  const later = fetchMvImageBlob('c', request(image), [0]);
  await vi.advanceTimersByTimeAsync(6000);
  expect(await refused).toBeNull();
  expect(await later).not.toBeNull();
  expect(starts[1]! - starts[0]!).toBe(5000);
});

// 404 isn't worth repeating, 503 uses up all four default attempts, and a successful answer that
// isn't an image ends the loading at once.
test.each([
  [404, 1],
  [503, 4],
  [200, 1],
])('status %i without an image ends after %i attempts', async (status, attempts) => {
  stopClock();
  const blob = fetchMvImageBlob(
    `s${status}`,
    request(() => new Response('text', { status })),
  );
  // The default waits add up to 11.2 s, plus at most 0.75 s of jitter.
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await blob).toBeNull();
  expect(starts).toHaveLength(attempts);
});
