/*
 * Runs the cache end to end, with real blob URLs, IndexedDB and requests to a test server that
 * `world` controls. Each test starts in a new account, and because the database name contains the
 * account's id, it finds no images of earlier tests. `resetThumbnailCache` stands in for a page
 * reload: memory is emptied while the database stays. A lookup with `download: false` then shows
 * whether an image was really stored.
 */
import { signInAs, signInAsNewAccount, signOutOfPage, world } from '@testing/world';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { localDatabase } from '@/lib/storage/indexedDb';
import { closeThumbnailDatabases } from './database';
import { evictThumbnail, loadCachedThumbnail, loadCachedThumbnailByKey, storeThumbnailBlob } from './load';
import { peekThumbnailEntry, peekThumbnailUrl } from './objectUrls';
import { prefetchThumbnails } from './prefetch';
import { clearThumbnailCacheForAccount, resetThumbnailCache } from './reset';
import { thumbnailCacheScope } from './scope';

const cover = (name: string, query = '') => `${world.origin}/media/covers/${name}.png${query}`;
/**
 * The bytes are all zero, so this is no picture that could be decoded. Tests use it where only
 * type and size matter.
 */
const image = (bytes = 10, type = 'image/png') => new Blob([new Uint8Array(bytes)], { type });
const askedCovers = async () =>
  (await world.calls()).filter(({ path }) => path.startsWith('/media/covers/')).map(({ path }) => path);
/** Whether the URL still works, and wasn't revoked. */
const isAlive = (url: string | null) =>
  fetch(url!).then(
    () => true,
    () => false,
  );

let authUid: string;
beforeEach(async () => {
  // Faults go first, so that none left by an earlier test can disturb the sign-in. Calls are
  // forgotten last, so that counts start at zero.
  await world.clearFaults();
  authUid = (await signInAsNewAccount()).session.user.id;
  await world.forgetCalls();
});

test('one object under two signatures is downloaded once and outlives the page', async () => {
  // Both URLs reduce to `?size=2`, since signing parameters are matched without regard to case and
  // the rest is sorted. The second call must therefore join the first, which is still running.
  const [first, second] = await Promise.all([
    loadCachedThumbnail('song:1:cover', cover('one', '?size=2&Expires=1&Signature=a')),
    loadCachedThumbnail('song:1:cover', cover('one', '?Signature=b&expires=2&size=2')),
  ]);
  expect(first).toMatch(/^blob:/);
  expect(second).toBe(first);

  resetThumbnailCache();
  expect(await isAlive(first)).toBe(false);
  expect(peekThumbnailUrl('song:1:cover', cover('one', '?size=2'))).toBeNull();
  // Memory is empty now, so this URL comes from the database. The count below stays at 1.
  const later = await loadCachedThumbnail('song:1:cover', cover('one', '?size=2'), { download: false });
  expect(await isAlive(later)).toBe(true);
  expect(await askedCovers()).toHaveLength(1);
});

test('a new source takes the place of the old one', async () => {
  const old = await loadCachedThumbnail('profile:1', cover('old'));
  // Until the new image arrives, the old one is still offered, marked as not current.
  expect(peekThumbnailEntry('profile:1', cover('new'))).toMatchObject({ url: old, isCurrent: false });
  const fresh = await loadCachedThumbnail('profile:1', cover('new'));
  expect(await isAlive(old)).toBe(false);
  resetThumbnailCache();
  // The new image replaced the stored record too, so the old source finds nothing even on the
  // device.
  expect(await loadCachedThumbnail('profile:1', cover('old'), { download: false })).toBeNull();
  expect(fresh).not.toBe(old);
});

test('a cover and its thumbnail replace each other, but only in lookups by key', async () => {
  await storeThumbnailBlob('song:2:cover-thumb:v1', cover('two'), image());
  resetThumbnailCache();
  // A lookup with a source takes the key literally. Only the lookup by key also tries the alias,
  // and eviction covers the alias as well.
  expect(await loadCachedThumbnail('song:2:cover', cover('two'), { download: false })).toBeNull();
  expect(await loadCachedThumbnailByKey('song:2:cover')).toMatch(/^blob:/);
  await evictThumbnail('song:2:cover');
  expect(await loadCachedThumbnailByKey('song:2:cover')).toBeNull();
});

test('a download that meets a running lookup still downloads', async () => {
  // The lookup has to start first: the download must not simply share its null result.
  const lookup = loadCachedThumbnail('song:3', cover('three'), { download: false });
  const download = loadCachedThumbnail('song:3', cover('three'));
  expect(await lookup).toBeNull();
  expect(await download).toMatch(/^blob:/);
});

test("files that aren't images, are too large or were refused are not stored", async () => {
  await world.addFault({ path: '/media/covers/refused', status: 503 });
  // The status is fine here, but the body is JSON instead of an image.
  await world.addFault({ path: '/media/covers/text', status: 200, body: {} });
  expect(await loadCachedThumbnail('a', cover('refused'))).toBeNull();
  expect(await loadCachedThumbnail('b', cover('text'))).toBeNull();
  expect(await storeThumbnailBlob('c', cover('c'), image(9 * 1024 * 1024))).toBeNull();
  expect(await storeThumbnailBlob('d', cover('d'), image(0))).toBeNull();
});

/** The number of images that are stored for the account. */
async function storedCount(): Promise<number> {
  const name = `vesaro-music-cover-cache-${authUid}`;
  // The empty `upgrade` is enough because the cache has already created the database. On a new
  // one, the `cover_blobs` store would be missing.
  const database = localDatabase({ name, version: 1, upgrade() {} });
  const count = await database.run('cover_blobs', 'readonly', (store) => store.count());
  await database.close();
  return count;
}

test('the 161st image revokes the least recently used URL, and soon leaves the device', async () => {
  const urls: (string | null)[] = [];
  // Stored one after another, so that the order of use equals the index.
  for (let i = 0; i < 160; i++) urls.push(await storeThumbnailBlob(`many:${i}`, cover(`m${i}`), image()));
  // This peek counts as a use and moves `many:0` to the end, which leaves `many:1` as the oldest.
  // The next image makes 161 URLs, so `many:1` is the one revoked.
  expect(peekThumbnailUrl('many:0', cover('m0'))).toBe(urls[0]);
  await storeThumbnailBlob('many:160', cover('m160'), image());
  expect(await Promise.all(urls.slice(0, 3).map(isAlive))).toEqual([true, false, true]);
  // Only its URL is gone; the record is still on the device until the delayed prune runs.
  expect(await loadCachedThumbnail('many:1', cover('m1'), { download: false })).toMatch(/^blob:/);
  await vi.waitFor(async () => expect(await storedCount()).toBe(160));
});

test('prefetches run two at a time, visible images first', async () => {
  // Checks the order of sending, because parallel requests may reach the server in any order.
  const requests = vi.spyOn(window, 'fetch');
  onTestFinished(() => requests.mockRestore());
  const items = (kind: string) =>
    Array.from({ length: 4 }, (_, i) => ({ cacheKey: `${kind}${i}`, src: cover(`${kind}${i}`) }));
  // The background images are requested first on purpose. The queue's start is deferred by a
  // timer, so the visible ones are queued in time to overtake them.
  await Promise.all([
    prefetchThumbnails(items('behind'), { priority: 'background' }),
    prefetchThumbnails(items('seen')),
  ]);
  expect(requests.mock.calls.flatMap(([url]) => /seen|behind/.exec(String(url))?.[0] ?? [])).toEqual([
    ...Array(4).fill('seen'),
    ...Array(4).fill('behind'),
  ]);
  expect(peekThumbnailEntry('behind3', cover('behind3'))?.decoded).toBe(true);
});

test('after a sign-out no image of the account remains or is stored again', async () => {
  await storeThumbnailBlob('kept', cover('kept'), image());
  // Answers are held back until `letGo`, which keeps the downloads running across the sign-out.
  await world.addFault({ path: '/media/covers/', held: true });
  // Taken while signed in, like an operation that began before the sign-out and stores its result
  // after it.
  const scope = thumbnailCacheScope();
  const running = prefetchThumbnails([{ cacheKey: 'running', src: cover('running') }]);
  const alsoRunning = loadCachedThumbnail('also', cover('also'));
  await vi.waitFor(async () => expect(await askedCovers()).toHaveLength(2));
  // The reset follows in the same task, before the queue's timer can fire. It must finish these
  // requests itself, or `await waiting` would hang on the held answers.
  const waiting = prefetchThumbnails(
    Array.from({ length: 5 }, (_, i) => ({ cacheKey: `w${i}`, src: cover(`w${i}`) })),
  );

  await clearThumbnailCacheForAccount(authUid);
  await waiting;
  await world.letGo();
  // The account's pages are still open, and continue to load images until its session is removed.
  expect(await loadCachedThumbnail('again', cover('again'))).toBeNull();
  expect(await storeThumbnailBlob('late', cover('late'), image())).toBeNull();
  await signOutOfPage();
  expect(await alsoRunning).toBeNull();
  await running;
  // The ending token no longer blocks this, as the session is gone. The old epoch in the scope
  // does.
  expect(await storeThumbnailBlob('late', cover('late'), image(), scope)).toBeNull();
  const names = (await indexedDB.databases()).map(({ name }) => name);
  expect(names).not.toContain(`vesaro-music-cover-cache-${authUid}`);
});

test('accounts never see each other, and the same one may come back', async () => {
  const account = await signInAsNewAccount();
  await storeThumbnailBlob('mine', cover('mine'), image());
  await signInAsNewAccount();
  expect(await loadCachedThumbnailByKey('mine')).toBeNull();
  await signInAs(account);
  expect(await loadCachedThumbnailByKey('mine')).toMatch(/^blob:/);
  // With connections closed and memory emptied, the last lookup has to reopen the database and
  // read the image from the device.
  await closeThumbnailDatabases();
  resetThumbnailCache();
  expect(await loadCachedThumbnailByKey('mine')).toMatch(/^blob:/);
});

test('without a database images live in memory', async () => {
  vi.stubGlobal('indexedDB', undefined);
  const url = await loadCachedThumbnail('memory', cover('memory'));
  // Restored before the assertion, so that a failing one doesn't leave later tests without
  // IndexedDB.
  vi.unstubAllGlobals();
  expect(await isAlive(url)).toBe(true);
});
