/*
 * Checks which metadata fields supply a work's images and which ones decide its frame.
 */
import { expect, it } from 'vitest';
import { collectWorkImages, imageWorkOrientation } from './galleryImages';

const url = 'https://images.example/a.png';

// The first case shows the limit: twelve images become nine. In the second, an entry without a URL
// doesn't count as a source, and the gap in the plain list still takes up number 1.
it.each([
  [{ images: Array(12).fill({ url }) }, [...'012345678']],
  [{ images: [{ id: 'no-url' }], image_urls: [url, '', url] }, ['url-0', 'url-2']],
  [{ public_url: url }, ['work']],
  [{}, []],
])('%#: takes the images from the first source that has any', (metadata, ids) => {
  const images = collectWorkImages({ id: 'work', media_url: null, cover_url: null, metadata });
  expect(images.map(({ id }) => id)).toEqual(ids);
});

// The second case has a declared square outweigh a tall measured size; in the third, an unreadable
// display ratio does the same.
it.each([
  [{ cover_ratio_kind: 'portrait', aspect_ratio: '16:9' }, 'portrait'],
  [{ aspect_ratio: '1:1', width: 1, height: 2 }, 'landscape'],
  [{ display_aspect_ratio: 'tall', width: 1, height: 2 }, 'landscape'],
  [{ aspect_ratio: 'auto', image_width: 1, source_height: 2 }, 'portrait'],
])('frames %j as %s', (metadata, orientation) => {
  expect(imageWorkOrientation(metadata)).toBe(orientation);
});
