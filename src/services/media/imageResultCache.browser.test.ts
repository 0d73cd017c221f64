import { openDB } from 'idb';
import { expect, test } from 'vitest';
import {
  getCachedResultImage,
  purgeExpiredResultImages,
  type ResultImageRecord,
  removeCachedResultImage,
} from './imageResultCache';

const DAY = 24 * 60 * 60 * 1000;
const source = 'https://a.example/results/1.png?sign=old';

/** Other builds fill this store. */
async function keep(records: Partial<ResultImageRecord>[]): Promise<void> {
  await getCachedResultImage('makes the store');
  const db = await openDB('vesaro-image-result-cache', 1);
  for (const record of records) {
    await db.put('result_images', {
      blob: new Blob(['x']),
      sourceUrl: source,
      createdAt: Date.now(),
      ...record,
    });
  }
  db.close();
}

test('a result is found by its id under another signature or mirror, but not for another object', async () => {
  await keep([{ id: 'one' }]);
  expect(await getCachedResultImage('one', 'https://b.example/results/1.png?sign=new')).toMatch(/^blob:/);
  expect(await getCachedResultImage('one')).toMatch(/^blob:/);
  expect(await getCachedResultImage('one', 'https://a.example/results/2.png')).toBeNull();
  expect(await getCachedResultImage('one')).toBeNull();
  expect(await getCachedResultImage(null, '')).toBeNull();
});

test('without an id the URL is the key', async () => {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(source));
  const start = Array.from(new Uint8Array(digest).slice(0, 8), (byte) => byte.toString(16).padStart(2, '0'));
  await keep([{ id: `url:${start.join('')}` }]);
  expect(await getCachedResultImage(null, source)).toMatch(/^blob:/);
});

test('results are kept for a day', async () => {
  const now = Date.now();
  await keep([
    { id: 'old', createdAt: now - DAY - 1000 },
    { id: 'older', createdAt: now - 2 * DAY },
    { id: 'young', createdAt: now - DAY + 60_000 },
  ]);
  expect(await purgeExpiredResultImages()).toBe(2);
  expect(await getCachedResultImage('young')).toMatch(/^blob:/);
  await removeCachedResultImage('young');
  expect(await getCachedResultImage('young')).toBeNull();
});
