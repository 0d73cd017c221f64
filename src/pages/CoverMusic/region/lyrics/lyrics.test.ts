/*
 * Covers the timed-lyrics pipeline as plain data: text is parsed into lines, lines become playable
 * windows, windows drive the range markers, and a changed range is merged into the user's text.
 * The inputs use a compact notation that the helpers below expand. Most expectations are compared
 * as strings, so an unrounded decimal in a window would fail a test.
 */
import { expect, test } from 'vitest';
import { currentLyricIndex, type LyricLine, parseLyricLines } from './lyricLines';
import { buildLyricWindows, windowsInRange } from './lyricWindows';
import { defaultRange, endAtIntro, endAtLine, startAtIntro, startAtLine } from './markers';
import { mergeRangeLyrics } from './rangeLyrics';

/** "10-12 20" is a line from 10 to 12 s and one at 20 s without an end. */
const linesOf = (spans: string): LyricLine[] =>
  spans.split(' ').map((span) => {
    // "20" splits into one part, so endTime falls back to null. The hyphen is the separator, which
    // means a negative time cannot be written here.
    const [time = 0, endTime = null] = span.split('-').map(Number);
    return { time, endTime, text: 'la la' };
  });
const spanOf = (span: { start: number; end: number } | null) => span && `${span.start}-${span.end}`;

// In the first row 01:20:50 is 60 + 20 + 0.50 = 80.5 s, and a stamp followed by nothing or only by
// a section tag gives no line. The second row comes out sorted by time. Untagged text counts only
// when no line is timed, as in the third row.
test.each([
  ['[00:10.00][01:20:50]Hello\n[00:30.00]\n[00:40.00][chorus]\nuntagged', ['10 Hello', '80.5 Hello'], true],
  ['\ufeff[0:09]b\r[0:05]<00:05.50>a', ['5 a', '9 b'], true],
  ['[ar:Someone]\n[Verse 2]\n[Pre_Chorus]\none <00:10.50>\n\n[aside]', ['null one', 'null [aside]'], false],
  ['[00:30.00]', [], false],
])('parses %j', (lyrics, expected, isTimed) => {
  const { lines, timed } = parseLyricLines(lyrics);
  expect([lines.map(({ time, text }) => `${time} ${text}`), timed]).toEqual([expected, isTimed]);
});

test('usable structured lines take precedence over the text', () => {
  const structured = [
    { start: 4, end: 4, text: ' kept ' },
    { start: -1, end: 2, text: 'early' },
    { start: 6, end: 8, text: ' ' },
  ];
  // The entry before zero and the blank one are dropped. An end equal to the start counts as no
  // end, and one usable entry is enough to ignore the text.
  expect(parseLyricLines('[0:01]lrc', structured).lines).toEqual([{ time: 4, endTime: null, text: 'kept' }]);
});

// Neighbours share a short gap at its midpoint: 12 and 12.5 meet at 12.25. A gap of 2.1 s, from 5
// to 7.1, gives each side 0.8 s instead: 5.8 and 6.3. A line without an end runs to the next start
// or to the end of the song.
test.each([
  ['10-12 12.5-14 20', 30, '9.6-12.25 12.25-14.8 19.2-30'],
  ['5 9', 12, '4.6-9 9-12'],
  ['10-13 12-15', 30, '9.6-13.4 11.6-15.4'],
  ['0.2-3 3.1-6 6.2-8 15-18', 20, '0-3.05 3.05-6.1 6.1-8.8 14.2-18.4'],
  ['1-2.4 4.4-5 7.1-8', 30, '0.6-3.4 3.4-5.8 6.3-8.4'],
  ['5 5', 9, '4.6-5 5-9'],
  ['5 9', 0, '0-0 0-0'],
])('lines %s in %d s get the windows %s', (spans, duration, expected) => {
  expect(buildLyricWindows(linesOf(spans), duration).map(spanOf).join(' ')).toBe(expected);
});

test('a window follows the word that opens its line and the word that ends last', () => {
  const words = [
    { start: 7, text: 'oh' },
    { start: 9, end: 13, text: 'Hello,' },
  ];
  const [span] = buildLyricWindows([{ time: 10, endTime: 12, text: 'hello world', words }], 30);
  // "Hello," matches the opening word despite its case and comma, so the start is 9 - 0.4 and not
  // taken from "oh". The end is 13 + 0.4, past the line's own 12.
  expect(spanOf(span!)).toBe('8.6-13.4');
});

test('finds the lines of a range and the line being sung', () => {
  const lines = linesOf('5 9 12');
  const windows = buildLyricWindows(lines, 20);
  // The windows are 4.6-9, 9-12 and 12-20. Those that merely touch the range 9-12 are left out,
  // and an empty range holds no line.
  expect([windowsInRange(windows, 9, 12), windowsInRange(windows, 10, 10)]).toEqual([[1], []]);
  expect([4.9, 5, 11, 99].map((time) => currentLyricIndex(lines, time))).toEqual([-1, 0, 1, 2]);
});

test('markers keep the range long enough, or do nothing', () => {
  const windows = buildLyricWindows(linesOf('5 6 6.5 7 9 18'), 20);
  const range = { start: 4.6, end: 9, duration: 20 };
  // The default range starts at 4.6 and needs an end of at least 7.6; the third window ends at 7,
  // so the fourth gives 9. Starting at 7 cannot keep the end 9, so it grows to 18.
  const targets = [
    defaultRange(windows, 20, 3),
    startAtLine(windows, 1, range, 3),
    startAtLine(windows, 3, range, 3),
    startAtLine(windows, 5, range, 3),
    endAtLine(windows[2], range, 3),
    endAtLine(windows[4], range, 3),
    startAtIntro(range, 3),
    endAtIntro(4.6, range, 3),
    endAtIntro(2, range, 3),
  ];
  expect(targets.map(spanOf)).toEqual(['4.6-9', '6-9', '7-18', null, null, '4.6-18', '0-9', '0-4.6', null]);
});

test.each([
  ['A mine B', 'A B', 'B C', 'mine B C'],
  ['B mine', 'B', 'A B', 'A B mine'],
  ['C mine B', '', 'B C', 'C mine B'],
  ['mine', 'A B', 'A B C', 'mine C'],
  ['A', 'A', 'A A2', 'A A'],
  ['A A', 'A A2', 'A2', 'A'],
])('merges "%s" from the lines "%s" to "%s"', (text, previous, current, expected) => {
  // Only the first character becomes the text, so "A" and "A2" are the same words sung at two
  // places, told apart by key.
  const inRange = (keys: string) => (keys.match(/\S+/g) ?? []).map((key) => ({ key, text: key[0]! }));
  const merged = mergeRangeLyrics(text.replaceAll(' ', '\n'), inRange(previous), inRange(current));
  expect(merged.replaceAll('\n', ' ')).toBe(expected);
});
