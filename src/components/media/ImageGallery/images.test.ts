import { expect, test } from 'vitest';
import type { GeneratedImage } from '@/services/vault/roleImages';
import { cardSizes } from './cardSizes';
import {
  emptyText,
  filterImages,
  galleryStats,
  type ImageFilter,
  imageFileName,
  mergeImages,
} from './images';

const now = Date.parse('2026-05-01T12:00:00Z');
const generated = (id: string, hour: number, metadata: GeneratedImage['metadata']): GeneratedImage => ({
  id,
  image_url: `https://a.example/${id}.png`,
  created_at: `2026-05-01T${String(hour).padStart(2, '0')}:00:00.000Z`,
  metadata,
});
const made = [
  generated('fresh', 11, { status: 'pending', expires_at: '2026-05-02T11:00:00Z' }),
  generated('expired', 10, { status: 'pending', expires_at: '2026-05-01T11:59:00Z' }),
  generated('unreadable', 10, { status: 'pending', expires_at: 'soon' }),
  generated('endless', 9, { status: 'pending' }),
  generated('mv', 7, { status: 'saved', vault_section: 'mv' }),
  generated('clip', 6, { status: 'saved', mv_module: 'mv_video' }),
  generated('kept', 5, { status: 'saved' }),
];
// The two servers use different date formats.
const uploaded = [{ id: 'own', created_at: '2026-05-01T16:30:00.123456+08:00' }];

const ids = (scope: 'all' | 'image' | 'mv', prioritizeMv = false) =>
  mergeImages(made, uploaded, { scope, prioritizeMv, now }).map(({ id }) => id);

test('both sources are merged into one list, newest first, without expired images', () => {
  expect(ids('all')).toEqual(['fresh', 'endless', 'own', 'mv', 'clip', 'kept']);
  expect(ids('all', true)).toEqual(['mv', 'clip', 'fresh', 'endless', 'own', 'kept']);
  expect(ids('image')).toEqual(['fresh', 'endless', 'own', 'kept']);
  expect(ids('mv')).toEqual(['mv', 'clip']);
});

test.each<[ImageFilter, boolean, string]>([
  ['all', false, 'fresh endless own mv clip kept'],
  ['saved', false, 'own mv clip kept'],
  ['pending', false, 'fresh endless'],
  ['uploaded', false, 'own'],
  ['all', true, 'own mv clip kept'],
  ['generated', true, 'mv clip kept'],
])('the filter "%s" (picking: %s)', (filter, picking, expected) => {
  const images = mergeImages(made, uploaded, { scope: 'all', prioritizeMv: false, now });
  expect(filterImages(images, filter, picking).map(({ id }) => id)).toEqual(expected.split(' '));
  expect(galleryStats(images)).toEqual({ total: 6, pending: 2, saved: 3 });
});

test('an empty list says what is missing', () => {
  expect(emptyText('all', 'generated', true)).toBe('暂无生成图片，请先生成图片');
  expect(emptyText('mv', 'generated', false)).toBe('暂无图片素材');
});

test.each([
  ['image/jpeg', null, 'vesaro-image-7.jpg'],
  ['image/svg+xml', null, 'vesaro-image-7.svg'],
  ['', null, 'vesaro-image-7.png'],
  ['image/png', 'a:b/c.png', 'a-b-c.png'],
])('a download of type "%s" named %s', (type, given, expected) => {
  expect(imageFileName('7', type, given)).toBe(expected);
});

test('the elements on the cards shrink with them, down to a minimum size', () => {
  expect(cardSizes(4)).toMatchObject({
    '--ag-badge-font': '7px',
    '--ag-badge-inset-x': '4px',
    '--ag-check-size': '16px',
    '--ag-saving-width': '42px',
  });
});
