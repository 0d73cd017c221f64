import { MEDIA_HOST, storedCharacter, storedScript, storedShot } from '@testing/mvRecords';
import { describe, expect, test } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import { normalizeCharacterImage } from '../generation/characterImage';
import { normalizeScript } from '../generation/script';
import { normalizeStoryboard } from '../generation/storyboard';
import { mergeCharacterImages, mergeScripts, mergeStoryboards } from './merges';

const script = (id: string, fields?: JsonRecord) => normalizeScript(storedScript(id, fields));
const character = (id: string, fields?: JsonRecord) =>
  normalizeCharacterImage(storedCharacter(id, 1, fields));
const shot = (id: string, fields?: JsonRecord) => normalizeStoryboard(storedShot(id, fields));
const idsOf = (items: { id: string }[]) => items.map(({ id }) => id);

const temporary = { image_url: 'https://provider.test/a.png' };
const permanent = { image_url: `https://${MEDIA_HOST}/b.png` };
const failed = { image_status: 'failed', image_error: 'Refused', image_error_code: 'POLICY' };

const mergePair = {
  scripts: (a: JsonRecord, b: JsonRecord) => mergeScripts([script('a', a)], [script('a', b)], MEDIA_HOST)[0],
  characters: (a: JsonRecord, b: JsonRecord) =>
    mergeCharacterImages([character('a', a)], [character('a', b)], MEDIA_HOST)[0],
  storyboards: (a: JsonRecord, b: JsonRecord) => mergeStoryboards([shot('a', a)], [shot('a', b)])[0],
};

describe.each(Object.entries(mergePair))('%s', (_kind, merge) => {
  const ready = { ...temporary, image_status: 'ready', image_error: '' };
  test.each<[string, JsonRecord, JsonRecord, JsonRecord]>([
    ['a finished image beats a pending one', {}, temporary, ready],
    ['a stale copy takes no image away', temporary, {}, ready],
    ['a finished image beats a failure', failed, temporary, ready],
    ['an old failure takes no image away', temporary, failed, ready],
    ['a failure ends the waiting', {}, failed, { image_status: 'failed', image_error: 'Refused' }],
    ['a failure stays against a pending copy', failed, {}, { image_status: 'failed' }],
    ['the first texts lead', { title: 'Edited' }, { title: 'Old', ...permanent }, { title: 'Edited' }],
    ['of equal copies the first stays', temporary, { image_url: 'https://other.test/c.png' }, temporary],
    [
      'gaps are filled from the other side',
      permanent,
      { thumb_key: 'thumb', image_model: 'model' },
      { ...permanent, thumb_key: 'thumb', image_model: 'model' },
    ],
  ])('%s', (_name, first, second, expected) => {
    expect(merge(first, second)).toMatchObject(expected);
  });
});

test('the more permanent copy wins for scripts and characters, but not for storyboards', () => {
  const kept = { ...temporary, oss_key: 'key', vault_item_id: 'item' };
  expect(mergePair.scripts(kept, permanent)).toMatchObject({ ...kept, ...permanent });
  expect(mergePair.characters(kept, permanent)).toMatchObject(permanent);
  expect(mergePair.storyboards(kept, permanent)).toMatchObject(temporary);
  expect(mergePair.scripts(temporary, { image_url: `https://${MEDIA_HOST}.other.test/` })).toMatchObject(
    temporary,
  );
});

test.each([mergePair.scripts, mergePair.storyboards])(
  'the error code goes with the failure (%#)',
  (merge) => {
    expect(merge({}, failed)?.image_error_code).toBe('POLICY');
    expect(merge(failed, temporary)?.image_error_code).toBe('');
  },
);

test('lists grow up to their limits, and storyboards are put in sequence', () => {
  const scripts = (ids: string) => [...ids].map((id) => script(id));
  expect(idsOf(mergeScripts(scripts('ba'), scripts('accde'), MEDIA_HOST))).toEqual([...'bacd']);

  const characters = (prefix: string) => Array.from({ length: 20 }, (_, index) => character(prefix + index));
  expect(idsOf(mergeCharacterImages(characters('a'), characters('b'), MEDIA_HOST)).at(-1)).toBe('b3');

  const first = [shot('c', { sequence: 3 }), shot('a', { sequence: 1 })];
  const second = [shot('d', { sequence: 3 }), shot('b', { sequence: 2 })];
  expect(idsOf(mergeStoryboards(first, second))).toEqual([...'abcd']);
  expect(idsOf(first)).toEqual([...'ca']);
});

test('a storyboard keeps removed materials removed and takes a finished last frame', () => {
  const merged = mergePair.storyboards(
    { last_frame_status: 'failed', last_frame_error: 'Refused' },
    { last_frame_url: 'last.png', last_frame_model: 'model', reference_image_urls: ['removed.png'] },
  );
  expect(merged).toMatchObject({
    reference_image_urls: [],
    last_frame_status: 'ready',
    last_frame_url: 'last.png',
    last_frame_model: 'model',
    last_frame_error: 'Refused',
  });
});
