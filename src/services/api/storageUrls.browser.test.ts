import { expect, test } from 'vitest';
import { BACKEND_ANON_KEY, BACKEND_URL } from '@/platform/settings';
import { normalizeStorageUrl, resolveImageUrl, toStorageRenderImageUrl } from './storageUrls';

const KEY = `apikey=${BACKEND_ANON_KEY}`;

test.each([
  ['', ''],
  ['not a url', 'not a url'],
  ['https://elsewhere.test/a.png', 'https://elsewhere.test/a.png'],
  ['blob:https://x.test/storage/v1/1', 'blob:https://x.test/storage/v1/1'],
  [
    `${BACKEND_URL}/storage/v1/object/public/p/a.png?apikey=own`,
    `${BACKEND_URL}/storage/v1/object/public/p/a.png?apikey=own`,
  ],
  [
    'https://old.test:8443/storage/v1/object/sign/p/a.png?token=t',
    `${BACKEND_URL}/storage/v1/object/sign/p/a.png?token=t&${KEY}`,
  ],
])('%s becomes %s', (url, expected) => {
  expect(normalizeStorageUrl(url)).toBe(expected);
});

test('an image in another size is requested from the renderer', () => {
  const url = `${BACKEND_URL}/storage/v1/object/public/p/a.png`;
  expect(toStorageRenderImageUrl(url, { width: 80 })).toBe(
    `${BACKEND_URL}/storage/v1/render/image/public/p/a.png?${KEY}&width=80&quality=75&resize=contain`,
  );
  expect(toStorageRenderImageUrl('https://elsewhere.test/a.png', { width: 80 })).toBe(
    'https://elsewhere.test/a.png',
  );
});

test.each([
  [7, undefined],
  ['  ', undefined],
  [' blob:x ', 'blob:x'],
  ['/assets/a.png', '/assets/a.png'],
  ['/storage/v1/object/public/p/a.png', `${BACKEND_URL}/storage/v1/object/public/p/a.png?${KEY}`],
])('an image field %j shows %s', (value, expected) => {
  expect(resolveImageUrl(value)).toBe(expected);
});
