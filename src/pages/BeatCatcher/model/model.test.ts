import { expect, it } from 'vitest';
import { flagSuspectLines } from './audit';
import { type BeatLine, parseBeatLines, untimedLine } from './lines';
import { buildLrc, formatLrcStamp } from './lrc';
import { decodeLyricsFile, needsTiming, stripLyricTimings } from './lyricsFile';
import { lockedTime, tapVerdict, tuneWindow } from './polish';
import { resultRank, scoreCatch } from './scoring';

const caught = (time: number | null, more: Partial<BeatLine> = {}): BeatLine => ({
  ...untimedLine('la'),
  time,
  captureTime: time,
  ...more,
});

it.each([
  [
    [1, 1.4, 5],
    ['reason_too_close', '', ''],
  ],
  [
    [5, 4],
    ['reason_too_close', 'reason_out_order'],
  ],
  [
    [0, 2, 4, 6, 26],
    ['', '', '', 'reason_too_far', ''],
  ],
  [
    [0, 4, 8, 12, 22],
    ['', '', '', '', ''],
  ],
  [
    [0, 5, 35],
    ['', '', ''],
  ],
  [
    [3, null],
    ['', 'reason_missed'],
  ],
])('audits lines caught at %j', (times, reasons) => {
  const lines = times.map((time) => caught(time));
  flagSuspectLines([untimedLine('[Verse]'), ...lines]);
  expect(lines.map((line) => line.reason)).toEqual(reasons);
});

it('stamps sections before their first line, and shifts only unlocked lines', () => {
  const [verse, outro] = parseBeatLines(' [Verse]\r\n\n[Outro]');
  const lines = [verse!, caught(20, { text: 'Hello' }), caught(30, { text: 'World', audited: true }), outro!];
  expect(buildLrc(lines, 'Song', -150)).toBe(
    '[ti:Song]\n[re:BeatCatcher]\n[00:19.80][Verse]\n[00:19.85]Hello\n[00:30.00]World',
  );
});

it.each([
  [65.437, '[01:05.43]'],
  [12 - 0.15, '[00:11.85]'],
  [59.9996, '[01:00.00]'],
  [6000, '[100:00.00]'],
])('writes %d s as %s', (seconds, stamp) => expect(formatLrcStamp(seconds)).toBe(stamp));

it.each([
  ['UTF-8', [0xe6, 0xad, 0x8c]],
  ['UTF-8 with a mark', [0xef, 0xbb, 0xbf, 0xe6, 0xad, 0x8c]],
  ['UTF-16LE', [0xff, 0xfe, 0x4c, 0x6b]],
  ['UTF-16BE', [0xfe, 0xff, 0x6b, 0x4c]],
  ['GB18030', [0xb8, 0xe8]],
])('decodes %s', (_, bytes) => expect(decodeLyricsFile(Uint8Array.from(bytes))).toBe('歌'));

it('refuses a photo that was chosen as lyrics', () => {
  expect(() => decodeLyricsFile(Uint8Array.of(0xff, 0xd8, 0xff, 0xe0, 0, 0x10, 0x4a))).toThrow();
});

it.each([
  ['1\r\n00:00:01,000 --> 00:00:02,000\r\nHello\r\n\r\n1999', 'Hello\n1999'],
  ['\uFEFF[TI:Song]\r[00:01.00][00:09:5]one <00:01.50>two\n[00:03.00]', 'one two'],
  ['[Verse 1]\n[Instrumental]', '[Verse 1]\n[Instrumental]'],
])('cleans %j', (text, lyrics) => expect(stripLyricTimings(text)).toBe(lyrics));

it('offers only lyrics without a single timed line', () => {
  expect(['[Verse]\nla', 'la\n[0:5]la', ' \n'].map(needsTiming)).toEqual([true, false, false]);
});

it.each([
  [0, 30, 10],
  [3, 60, 15],
  [5, 0, 20],
  [11, 100, 45],
  [19, 0, 50],
])('pays a catch after combo %d at energy %d with %d', (combo, energy, points) => {
  expect(scoreCatch({ combo, energy }).points).toBe(points);
});

it('ranks a fully locked song by its best combo', () => {
  expect([5, 4, 1].map((combo) => resultRank(1, combo, 6).rank)).toEqual(['S', 'A', 'B']);
});

it.each([
  [[10, 10.05, 10.1], 3, 9.05],
  [[1, 1.1, 1.25], 2, 0.12],
  [[0.3, 0.5, 0.7], 1, 0],
])('judges the taps %j', (taps, stars, time) => {
  expect(tapVerdict(taps).stars).toBe(stars);
  expect(lockedTime(taps)).toBeCloseTo(time);
});

it('loops around a captured line, and between the neighbours of a missed one', () => {
  const lines = [caught(1), caught(null), caught(9)];
  expect(tuneWindow(lines, 0, 0)).toEqual({ start: 0, end: 2.6 });
  expect(tuneWindow(lines, 1, 0)).toEqual({ start: 3, end: 7 });
});
