/*
 * Pins down the vault's rules as tables of inputs and expected results: how song and MV metadata
 * is read, and how lists are filtered, ordered, counted and named. Nothing is rendered and no
 * server is called. The helpers below build small items, and most lists are compared as a string
 * of ids, so a wrong order fails a test just as a wrong member does.
 */
import { describe, expect, it } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import { isStemTrackItem, musicGenre, readMetaList } from '@/services/vault/model/musicItem';
import { mvAspectRatio, mvDurationSeconds, normalizeMvVaultItem } from '@/services/vault/model/mvItem';
import { audioMimeForFileName, musicDownloadFileName, mvDownloadFileName } from './downloadNames';
import { lastEditText, recordCountText, tallyMemos } from './entryStrip';
import { asSaved, dropRedundantStemGroups, filterMusic, withoutMusicItem } from './musicList';
import { mvColumns } from './mvColumns';
import { moveSection, repairSectionOrder, VAULT_SECTIONS } from './sectionOrder';
import { formatGridSlots, NO_STATS, sumStats } from './stats';

const item = (id: string, metadata: JsonRecord) => ({ id, title: id, created_at: '', metadata });
/**
 * Goes through the normalizer, so the MV rules are tested on the shape that it produces and not on
 * raw records.
 */
const mv = (id: string, metadata: JsonRecord) => normalizeMvVaultItem({ id, metadata });
/**
 * An empty list becomes '', which the tables below use for "nothing shown".
 */
const ids = (items: readonly { id: string }[]) => items.map(({ id }) => id).join(' ');

describe('music', () => {
  const group = { type: 'stem_group', status: 'saved', stems: [{ stem: 'bass' }] };
  // One item of each kind. `stem` is in no expected result below, because a stem with an entry of
  // its own is shown within its group and not as a song.
  const list = [
    item('group', group),
    item('stem', { type: 'stem', status: 'saved', group_id: 'group' }),
    item('mix', { status: 'saved', group_id: 'group', stem: 'all', module_source: 'stem_mixer' }),
    item('fresh', { status: 'pending' }),
    item('odd', { status: 'temp' }),
  ];

  // The mere presence of `mix_tracks` rules a stem out, even if it is empty. `mastering` doesn't
  // when the module is 'audio_lab_mvsep', and a blank stem name counts as none.
  it.each([
    [{ group_id: 'g', stem: 'bass' }, true],
    [{ group_id: 'g', stem: 'bass', mix_tracks: [] }, false],
    [{ group_id: 'g', stem: 'bass', mastering: {}, module_source: 'audio_lab_mvsep' }, true],
    [{ group_id: 'g', stem: ' ' }, false],
  ])('detects whether %j is a stem', (metadata, isStem) => {
    expect(isStemTrackItem(metadata)).toBe(isStem);
  });

  // 'Audio-Lab' and the empty moods give way to the values of `source_song`. Without a source, the
  // song's own genre is returned in lower case.
  it('takes the style that a processed song lacks from its source', () => {
    const processed = { module_source: 'audio_lab', genre: 'Audio-Lab', moods: [] };
    const derived = { ...processed, source_song: { genre: 'Jazz', moods: ['Rainy'] } };
    expect([musicGenre(derived), readMetaList(derived, 'moods')]).toEqual(['Jazz', ['Rainy']]);
    expect(musicGenre(processed)).toBe('audio-lab');
  });

  it('shows a separation once, and no group without stems', () => {
    // `other` shares the hash but not the origin, so it stays: both must match for a repeat. Of
    // two equal groups, the first is kept.
    const groups = [
      item('first', { ...group, mvsep_hash: 'h', origin_source_url: 'a' }),
      item('repeat', { ...group, mvsep_hash: 'h', origin_source_url: 'a' }),
      item('other', { ...group, mvsep_hash: 'h', origin_source_url: 'b' }),
      item('empty', { ...group, stems: [] }),
    ];
    expect(ids(dropRedundantStemGroups(groups))).toBe('first other');
  });

  // 'temp' is neither saved nor pending, so `odd` appears only under 'all'. The text is null as
  // soon as a group or a song is shown. 'saved' has a text of its own for a vault without any
  // items, while 'stem' uses the filter text even then.
  it.each([
    ['all', list, 'group', 'mix fresh odd', null],
    ['saved', list, '', 'mix', null],
    ['pending', list, '', 'fresh', null],
    ['stem', list, 'group', '', null],
    ['saved', list.slice(0, 2), '', '', 'vault.empty_music_filter'],
    ['saved', [], '', '', 'vault.empty_music'],
    ['stem', [], '', '', 'vault.empty_music_filter'],
  ] as const)('filters by %s (%#)', (filter, items, groups, songs, emptyText) => {
    const shown = filterMusic(items, filter);
    expect([ids(shown.groups), ids(shown.songs), shown.emptyText]).toEqual([groups, songs, emptyText]);
  });

  // The mix carries the same `group_id` as the stem, so a deletion by that field alone would take
  // it away too.
  it('deletes a group with its stems, but not the mix made of them', () => {
    expect(ids(withoutMusicItem(list, 'group'))).toBe('mix fresh odd');
  });

  it('keeps a saved song playable when the server returns no new URL', () => {
    expect(asSaved(item('a', { temp_url: '/temp.mp3' }), '').metadata.audio_url).toBe('/temp.mp3');
  });
});

describe('sections', () => {
  // Known ids come first, without repeats, and the missing sections follow in their default order:
  // 'motion' and 'music' give mv and music, then diary and image. A value that is no list gives
  // the default order.
  it.each([
    [['motion', 'music'], 'mv music diary image'],
    [['image', 'image', 'x', 7, 'diary'], 'image diary music mv'],
    [{}, 'music diary mv image'],
  ])('repairs the stored order %j', (stored, order) => {
    expect(ids(repairSectionOrder(stored))).toBe(order);
  });

  // Without music the list is diary, mv, image, and index 2 in it lies between mv and image.
  it('counts the drop position without the moved section', () => {
    expect(ids(moveSection(VAULT_SECTIONS, 0, 2))).toBe('diary mv music image');
  });
});

describe('MVs', () => {
  // Items 0 and 1 open the two columns, and item 2 goes left again. Two cards are then at least 2
  // × (75 + 68) = 286 high, and one card at most 133.3 + 68 = 201.3, so item 3 goes right.
  it('fills the shorter column, the left one on a tie', () => {
    const items = ['9:16', '3:4', 'abc', '1:1'].map((aspect_ratio, index) =>
      mv(`${index}`, { aspect_ratio }),
    );
    expect(mvColumns(items).map(ids)).toEqual(['0 2', '1 3']);
  });

  // A ratio with a zero side falls back to 9:16. A selection is in milliseconds, so 1000 to 4000
  // gives 3 seconds, and a reversed one gives null instead of a negative length.
  it.each([
    [{ aspect_ratio: ' 2.35:1 ', duration_seconds: 59.6 }, '2.35:1', 60],
    [{ aspect_ratio: '0:5', selection_start: 1000, selection_end: 4000 }, '9:16', 3],
    [{ selection_start: 4000, selection_end: 1000 }, '9:16', null],
  ])('reads ratio and length of %j', (metadata, ratio, seconds) => {
    expect([mvAspectRatio(mv('a', metadata)), mvDurationSeconds(mv('a', metadata))]).toEqual([
      ratio,
      seconds,
    ]);
  });
});

// A run of slashes becomes one hyphen here, but one hyphen per slash in an MV's name below. The
// query isn't part of the extension, an unsuitable extension becomes mp3, and a title is cut to 80
// characters.
it.each([
  [' a/\\b ', 'https://files.test/x.FLAC?sig=1', 'a-b.flac', 'audio/flac'],
  ['', 'https://files.test/x.exe', 'VESARO-Music.mp3', 'audio/mpeg'],
  ['长'.repeat(90), '/relative.wav', `${'长'.repeat(80)}.mp3`, 'audio/mpeg'],
])('names the download of the song %j', (title, url, name, mimeType) => {
  expect([musicDownloadFileName(title, url), audioMimeForFileName(name)]).toEqual([name, mimeType]);
});

// A blank title is replaced by a name with the id, and a server name without an extension gives
// mp4.
it.each([
  ['a//b', 'x.WebM', 'a--b.webm'],
  [' ', 'x.', 'vesaro-mv-7.mp4'],
])('names the download of the MV %j', (title, serverName, name) => {
  expect(mvDownloadFileName({ id: '7', title }, serverName)).toBe(name);
});

// 35 units are 3.5 tenths, rounded to 4 and shown as 0.4. `toFixed` alone would turn 0.35 into
// 0.3, because the stored number is slightly smaller.
it('rounds half a tenth of a slot up', () => {
  expect([0, 25, 35, 1234].map(formatGridSlots)).toEqual(['0.0', '0.3', '0.4', '12.3']);
});

it('marks a sum as incomplete if a part is only partly loaded, and as unknown if one is missing', () => {
  const images = { total: 24, pending: 4, saved: 20, hasMore: true };
  expect(sumStats([images, NO_STATS])).toEqual(images);
  expect(sumStats([images, null])).toBeNull();
});

describe('the entry strip', () => {
  const DAY_MS = 86_400_000;

  // The second and third rows mark the border between units: 30 days are still counted in days,
  // and 31 are a month.
  it.each([
    [59_000, 'en', 'Last edited just now'],
    [30 * DAY_MS, 'en', 'Last edited 30 days ago'],
    [31 * DAY_MS, 'en', 'Last edited 1 month ago'],
    [3 * DAY_MS, 'zh-CN', '最后编辑 3 天前'],
    [2 * 3600_000, 'zh-TW', '最後編輯 2 小時前'],
  ] as const)('formats %d ms in %s', (elapsedMs, language, text) => {
    expect(lastEditText(elapsedMs, language)).toBe(text);
  });

  // The date can't be parsed, so the time has to come from the id, which is a timestamp in
  // milliseconds.
  it("uses an old memo's id as its time", () => {
    const { count, lastEditAt } = tallyMemos([{ id: '1700000000000', date: '某天' }]);
    expect([recordCountText(count, 'en'), lastEditAt]).toEqual(['1 record', 1_700_000_000_000]);
  });
});
