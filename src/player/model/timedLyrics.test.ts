/*
 * Checks lyrics from parsing to display: rows become sorted lines, the playback time selects one
 * of them, and its length and elapsed time set the scrolling.
 */
import { expect, test } from 'vitest';
import { findActiveLine, lyricMarquee, parseLyrics } from './timedLyrics';

test.each([
  ['nothing', ' \n ', []],
  ['section marks', '[Verse 1]\r\n  one\n\n[Chorus] two', ['null one', 'null two']],
  ['a repeated chorus', '[00:10.00][01:20.5]Chorus\n[00:30]Verse', ['10 Chorus', '30 Verse', '80.5 Chorus']],
  [
    'headers and section marks among the times',
    '[ti:Song]\n[re:Tool]\n[00:19.8][Verse]\n[00:20]Hello',
    ['20 Hello'],
  ],
  ['an untagged title and an empty line', '[00:05]one\nTitle\n[00:09]', ['null Title', '5 one']],
])('lyrics with %s', (_, text, lines) => {
  expect(parseLyrics(text).lines.map(({ time, text }) => `${time} ${text}`)).toEqual(lines);
});

test('hand-written lyrics stay short enough to be drawn at once', () => {
  // The 500 equal tags collapse into one time, so one line remains, cut to 300 characters.
  const long = 'aא'.repeat(5000);
  expect(parseLyrics('[0:0]'.repeat(500) + long).lines).toEqual([{ time: 0, text: long.slice(0, 300) }]);
  // 5000 seconds end at minute 83, so each tag still fits the two-digit minutes and gives its own
  // line.
  const everySecond = Array.from({ length: 5000 }, (_, at) => `[${Math.floor(at / 60)}:${at % 60}]`).join('');
  expect(parseLyrics(everySecond + long).lines.length).toBe(1000);
});

test('lyrics whose tagged lines are all empty are not timed', () => {
  expect(parseLyrics('[00:01]\nwords').timed).toBe(false);
});

test.each([
  [4.3, 60, undefined, undefined],
  [4.5, 60, 2, 4],
  [20, 60, 3, 51],
  [20, 0, 3, 1.2],
])('at %d s of %d s the active line is %s and lasts %s s', (time, duration, index, length) => {
  // The untimed title sorts first, as index 0. With the lead of 0.6 s, 4.5 becomes 5.1 and reaches
  // the twins: the later one wins, and lasts until 9.
  const { lines } = parseLyrics('Title\n[00:05]one\n[00:05]twin\n[00:09]last');
  const active = findActiveLine(lines, time, duration);
  expect([active?.index, active?.length]).toEqual([index, length]);
});

test('a wide line scrolls at a readable speed, starting at the position for its elapsed time', () => {
  const line = { index: 0, length: 3, elapsed: 1 };
  // 200 px at 44 px per second take 4.55 s, and sliding for only 0.72 of the animation stretches
  // that to 6.31.
  expect(lyricMarquee(500, 300, line)).toEqual({
    distancePx: 200,
    durationSeconds: expect.closeTo(6.31),
    delaySeconds: -1,
  });
  expect(lyricMarquee(303, 300, line)).toBeNull();
});
