/*
 * Checks which items count as separated stems and which replies prove an empty vault.
 */
import { expect, test } from 'vitest';
import { isMusicVaultEmpty, isStemVaultItem } from './musicVaultCandidates';

/**
 * Enough to count as a stem by itself; the cases below add the field that may overturn this.
 */
const stem = { group_id: 'g', stem: 'vocals' };

test.each([
  ['a group of stems', { type: ' Stem_Group ' }, true],
  ['a stem by its fields', stem, true],
  ['a mix made of stems', { ...stem, mix_tracks: [] }, false],
  ['a mastered mix', { ...stem, mastering: true }, false],
  [
    'a separated track, whatever else it holds',
    { ...stem, module_source: 'audio_lab_mvsep', mix_tracks: [] },
    true,
  ],
  ['the result of another tool', { ...stem, module_source: 'audio_lab' }, false],
  ['a song with an empty group', { ...stem, group_id: ' ' }, false],
  ['nothing', null, false],
])('%s', (_name, item, expected) => {
  expect(isStemVaultItem(item)).toBe(expected);
});

// A total of '0' as text, or a reply without ok, leaves the question open.
test('only a reply that counts nothing says that the vault is empty', () => {
  const replies = [{ ok: true, total: 0 }, { ok: true, total: '0' }, { total: 0 }, null];
  expect(replies.map(isMusicVaultEmpty)).toEqual([true, false, false, false]);
});
