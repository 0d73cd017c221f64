/*
 * Pins down three decisions of the cache with plain calls and fixed inputs: how a URL is reduced
 * to its fingerprint, which hosts get a referrer policy, and which records a prune deletes.
 */
import { expect, test, vi } from 'vitest';
import { MEGABYTE } from './limits';
import { thumbnailsToPrune } from './prune';
import { referrerPolicyForUrl, urlFingerprint } from './sources';

// Vitest hoists this above the imports, so `sources` already sees these hosts when it loads.
vi.mock('@/platform/settings', () => ({
  MUSIC_CDN_HOST: 'music.example',
  OBJECT_STORAGE_HOST: 'bucket.example',
  OBJECT_STORAGE_DOMAIN: 'provider.example',
}));

// The last URL can't be parsed, so it takes the fallback that cuts at `#` and `?`.
test.each([
  ['https://a.example/p.png?Expires=1&OSSAccessKeyId=k&SIGNATURE=s', 'https://a.example/p.png'],
  [
    'https://a.example/p.png?b=2&a=1&x-oss-process=resize&X-Amz-Date=9#top',
    'https://a.example/p.png?a=1&b=2',
  ],
  ['mv-vault:generated:1:thumbnail', 'mv-vault:generated:1:thumbnail'],
  ['http://[broken/p.png?a=1#b', 'http://[broken/p.png'],
])('the fingerprint of %s', (url, fingerprint) => {
  expect(urlFingerprint(url)).toBe(fingerprint);
});

// `otherprovider.example` fails because the domain must follow a dot.
test.each([
  [' https://music.example/a.png', 'no-referrer'],
  ['http://bucket.example/a.png', 'no-referrer'],
  ['https://eu.provider.example/a.png', 'no-referrer'],
  ['https://otherprovider.example/a.png', undefined],
  ['blob:https://music.example/1', undefined],
])('the referrer policy of %s', (url, policy) => {
  expect(referrerPolicyForUrl(url)).toBe(policy);
});

test('a prune keeps what was used last, within its limits', () => {
  const now = 40 * 24 * 60 * 60 * 1000;
  const record = (id: string, lastAccessedAt: number, megabytes = 0.1, createdAt = now) => ({
    id,
    lastAccessedAt,
    createdAt,
    blob: { size: megabytes * MEGABYTE },
  });
  // 170 records of 0.1 MB are only 17 MB, so the count limit of 160 decides alone.
  const small = Array.from({ length: 170 }, (_, i) => record(`s${i}`, 1000 - i));
  expect(thumbnailsToPrune(small, now)).toEqual(small.slice(160).map(({ id }) => id));

  // These add up to 95.5 of 96 MB: 1 more is too much, 0.4 still fits.
  const large = [8, 8, 8, 8, 8, 8, 8, 8, 8, 8, 8, 7.5].map((size, i) => record(`l${i}`, 1000 - i, size));
  // The next large image doesn't fit, a smaller one after it does. An expired one is deleted even if it was
  // used recently.
  const rest = [record('too-large', 10, 1), record('fits', 9, 0.4), record('old', 2000, 0.1, 1)];
  expect(thumbnailsToPrune([...rest, ...large], now)).toEqual(['old', 'too-large']);
});
