/*
 * Checks the rules for choosing images and changing tabs, with the id "published" standing for an
 * image that is already published.
 */
import { expect, it } from 'vitest';
import { type Choice, initialChoice, tapTab, toggleImage } from './choice';

const toggle = (choice: Choice, id: string) => toggleImage(choice, id, (other) => other === 'published');
/**
 * Toggles the ids in turn, so an id given twice is added and then removed. The cast holds only if
 * no step is refused; refusals are therefore tested with toggle itself.
 */
const choose = (...ids: string[]) =>
  ids.reduce((choice, id) => toggle(choice, id) as Choice, initialChoice('image'));

it('makes the next image the cover when the first is removed', () => {
  // Adding c moves the preview to 2, and removing a clamps it to 1.
  expect(choose('a', 'b', 'c', 'a')).toMatchObject({
    imageIds: ['b', 'c'],
    selection: { id: 'b' },
    previewIndex: 1,
  });
});

it('accepts a published image after the cover, but never as the cover', () => {
  expect(toggle(choose(), 'published')).toBe('disabled.published');
  expect(choose('a', 'published').imageIds).toEqual(['a', 'published']);
  // Without a, the published image would move up to be the cover.
  expect(toggle(choose('a', 'published'), 'a')).toBe('disabled.published');
});

it('refuses a tenth image', () => {
  expect(toggle(choose(...'123456789'), '10')).toBe('error.image_max_count');
});

it('keeps the images when their tab is collapsed, and drops them for another tab', () => {
  expect(tapTab(choose('a'), 'image')).toMatchObject({ expandedType: null, selection: { id: 'a' } });
  expect(tapTab(choose('a'), 'mv')).toMatchObject({ expandedType: 'mv', selection: null, imageIds: [] });
});
