/*
 * Pins down which metadata field wins when several hold lyrics or an engine id, and how nested
 * sections in milliseconds become flat lines in seconds.
 */
import { expect, test } from 'vitest';
import {
  murekaSongIdOf,
  parseTimedLyricSections,
  pickExistingLyrics,
  pickTimedLyrics,
  timedLyricsFromMetadata,
} from './songLyrics';

const LRC = '[00:01.20]海上\n[00:04]月光';

test('timed lyrics win over plain ones where times are wanted', () => {
  const metadata = { lyrics: '海上 月光', lrc: LRC, source_song: { lyrics: 'other' } };
  expect(pickTimedLyrics(metadata)).toBe(LRC);
  expect(pickExistingLyrics(metadata)).toBe('海上 月光');
  expect(pickTimedLyrics({ lyrics: ' ', source_song: { lyrics: 'only words' } })).toBe('only words');
  expect(pickExistingLyrics({})).toBe('');
});

test('section trees become lines in order, each once, with their words', () => {
  // The word's end, 2000, lies before its start, 3000, and is dropped, whereas a line with the end
  // 800 ends at its own start, 1. The start of -1 disqualifies the third section as a line, so its
  // items are read, and their line is then a duplicate of the collapsed one above.
  const sections = [
    {
      segments: [
        { start: 3000, end: 5000, lyric: 'second', words: [{ start: 3000, end: 2000, word: 'sec' }, {}] },
      ],
    },
    { lines: [{ start_ms: 1000, end_ms: 800, text: 'a  b' }] },
    { items: [{ startTime: 1000, endTime: 800, text: 'a b' }], start: -1, text: 'no time' },
  ];
  expect(parseTimedLyricSections(sections)).toEqual([
    { start: 1, end: 1, text: 'a b' },
    { start: 3, end: 5, text: 'second', words: [{ start: 3, text: 'sec' }] },
  ]);
});

test('the source song is asked after the song itself', () => {
  const lines = [{ start: 0, end: 900, text: 'from the source' }];
  expect(
    timedLyricsFromMetadata({ lyrics_sections: [], source_song: { mureka_raw: { lyrics_sections: lines } } }),
  ).toEqual([{ start: 0, end: 0.9, text: 'from the source' }]);
});

// The last row has an id, but its provider is another engine and no model is given.
test.each([
  [{ provider: 'Mureka', provider_song_id: ' 7 ' }, '7'],
  [{ model: 'mureka-8', mureka_song_id: '8' }, '8'],
  [{ provider: 'other', provider_song_id: '9' }, ''],
])('the engine id of %j is "%s"', (metadata, expected) => {
  expect(murekaSongIdOf(metadata)).toBe(expected);
});
