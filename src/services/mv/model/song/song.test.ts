/*
 * Checks how loosely shaped song data is read: lengths, lyrics, song records and analyses. Plain
 * literals go straight into the functions, with no setup or shared state, so the tests can run in
 * any order. Fallbacks and rejected input get as much room as good values, since stored data can
 * hold either.
 */
import { expect, test } from 'vitest';
import { normalizeAudioAnalysis, normalizeAudioAnalysisTask } from './audioAnalysis';
import { needsSongDurationAdvice, parseDurationMs } from './duration';
import { hasTimedLyrics, normalizeLyricsText } from './lyrics';
import { musicItemAudioUrl, normalizeMvSong } from './song';
import { hasSongAnalysis, normalizeSongAnalysis } from './songAnalysis';
import { extractLyrics, lyricsSectionsToLrc } from './timedLyrics';

// The unit of a bare number depends on its size: 999.9 is still read as seconds, while 1000 is
// taken as milliseconds. With colons the parts are hours, minutes and seconds, so 1:02:03 is 3600
// + 120 + 3 seconds. Unreadable lengths give 0.
test.each([
  [215.4, 215_400],
  [999.9, 999_900],
  [1000, 1000],
  ['215', 215_000],
  ['1:30.5', 90_500],
  ['1:02:03', 3_723_000],
  ['3:', 180_000],
  ['1:2:3:4', 0],
  ['long', 0],
  [-5, 0],
  [null, 0],
])('the length %j is %d ms', (value, ms) => {
  expect(parseDurationMs(value)).toBe(ms);
});

test('only newcomers with a song over a minute get advice', () => {
  expect(needsSongDurationAdvice(61_000, 1, 2)).toBe(true);
  expect(needsSongDurationAdvice(60_000, 0, 0)).toBe(false);
  expect(needsSongDurationAdvice(61_000, 2, 2)).toBe(false);
});

test('escaped line breaks count only in a text without real ones', () => {
  expect(normalizeLyricsText(' a\\nb ')).toBe('a\nb');
  expect(normalizeLyricsText('a\\nb\r\nc')).toBe('a\\nb\nc');
  expect(['Title\\n  [1:02][1:05]', 'la [00:12.34]'].map(hasTimedLyrics)).toEqual([true, false]);
});

test('a section tree becomes sorted LRC without repeats', () => {
  // Used twice below to show that a repeat is dropped. Its 83,456 ms round to 8346 hundredths,
  // which are 1 minute, 23 seconds and 46 hundredths. The same words at 6,000,000 ms stay, because
  // their time differs.
  const line = { start: 83_456, text: ' so   far ' };
  const tree = [
    { start: 0, text: 'Chorus', lines: [line, line, { text: 'untimed' }] },
    { rows: [{ start_ms: 6_000_000, lyric: 'so far' }, { items: [{ startTime: 5, lyrics: 'first' }] }] },
  ];
  expect(lyricsSectionsToLrc(tree)).toBe('[00:00.01]first\n[01:23.46]so far\n[100:00.00]so far');
});

// Each expectation takes away the winner of the one before, so the whole order of preference is
// walked through down to untimed text.
test('recognised lyrics go before section trees, and those before plain fields', () => {
  const plain = { lrc: '[00:03]plain', lyrics: 'untimed' };
  const mureka_raw = { lyrics_sections: [{ start: 2000, text: 'tree' }] };
  const source_song = { lyrics_recognized_lrc: '[00:01]heard' };
  expect(extractLyrics({ ...plain, mureka_raw, source_song })).toBe('[00:01]heard');
  expect(extractLyrics({ ...plain, source_song: { mureka_raw } })).toBe('[00:02.00]tree');
  expect(extractLyrics(plain)).toBe('[00:03]plain');
  expect(extractLyrics({ lyrics: 'untimed' })).toBe('untimed');
});

test('songs and analyses without content are read as null', () => {
  expect(normalizeMvSong({ title: 'Night', audioUrl: '  ' })).toBeNull();
  expect(musicItemAudioUrl({ audio_url: ' ', stems: [{}, { audio_url: 'stem.mp3' }] })).toBe('stem.mp3');
  expect(hasSongAnalysis(normalizeSongAnalysis({ genres: 'pop', tags: [' '] }))).toBe(false);
  expect(hasSongAnalysis(normalizeSongAnalysis({ tags: 'calm' }))).toBe(true);
  expect(normalizeAudioAnalysis({ schema_version: '  ' })).toBeNull();
  expect(normalizeAudioAnalysisTask({ task_id: 't', status: 'cancelled', progress: 250 })).toMatchObject({
    status: 'queued',
    progress: 100,
  });
});
