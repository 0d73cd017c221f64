/*
 * Checks how stored clips, transitions and subtitles become a usable timeline. Stored records are
 * normalised first, and the results feed the functions that need a timeline, such as those for
 * transitions and for legacy repair. The cases sit close to the limits, so a small change to a
 * tolerance shows up here.
 */
import { storedClip } from '@testing/mvRecords';
import { expect, test } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import type { MvClipTask } from '../clips/clipTask';
import { lyricsToSubtitles, normalizeSubtitles } from './subtitles';
import { clipEndTime, normalizeClipTimeline, repairLegacyTimeline } from './timeline';
import { normalizeClipTransitions } from './transitions';

test('unplayable clips are dropped, and an id is made from the stored position', () => {
  const timeline = normalizeClipTimeline([
    null,
    storedClip('empty', 0, 5, { trimIn: 5 }),
    { taskId: 't1', storyboardId: 's1', start: -1, trimIn: 1, trimOut: 7, playbackRate: 3, track: '1' },
    storedClip('nowhere', Number.NaN, 5),
  ]);
  // The 2 in the id is the position in the stored list, counted with the dropped entries. The rate
  // of 3 is limited to 2, so 6 seconds of video play for 3, and the clip ends at -1 + 3 = 2.
  expect(timeline).toMatchObject([{ clip_id: 'legacy-t1-2', track: 1, playback_rate: 2 }]);
  expect(clipEndTime(timeline[0]!)).toBe(2);
});

// The clips may lie 0.1 seconds apart, but not 0.2. A duration is capped by the one-second clip
// and rounded to tenths. A null duration gives 0.2, whereas a missing one drops the transition.
test.each<[number, JsonRecord, number[]]>([
  [10.1, { duration: 3 }, [1]],
  [10, { duration: 0.26 }, [0.3]],
  [10, { duration: null }, [0.2]],
  [10.2, { duration: 1 }, []],
  [10, {}, []],
  [10, { duration: 1, type: 'spin' }, []],
  [10, { duration: 1, to_clip_id: 'gone' }, []],
])('a transition into a one-second clip at %d with %j', (start, fields, durations) => {
  const timeline = normalizeClipTimeline([storedClip('a', 0, 10), storedClip('b', start, 1)]);
  const stored = [{ fromClipId: 'a', toClipId: 'b', type: 'fade', ...fields }];
  expect(normalizeClipTransitions(stored, timeline).map(({ duration }) => duration)).toEqual(durations);
});

test('only untouched legacy clips move to their requested place', () => {
  const request_payload = { timeline_start: 12.5, timeline_track: 1 };
  const tasks: MvClipTask[] = [
    { id: 't', kind: 'clip', status: 'succeeded', duration_seconds: 5, request_payload },
  ];
  const repair = (id: string, seconds: number) =>
    repairLegacyTimeline(normalizeClipTimeline([storedClip(id, 0, seconds, { task_id: 't' })]), tasks);
  const moved = repair('', 5);
  expect(moved).toMatchObject({ corrected: true, timeline: [{ start: 12.5, track: 1 }] });
  // A second repair hands back the very same array, so repeated loading reports no further change.
  expect(repairLegacyTimeline(moved.timeline, tasks).timeline).toBe(moved.timeline);
  // The first clip is 0.1 seconds shorter than its task and counts as trimmed. The second has an
  // id of its own.
  expect([repair('', 4.9).corrected, repair('placed', 5).corrected]).toEqual([false, false]);
});

test('subtitles are fitted into the song and sorted', () => {
  const stored = [
    { start: 170, end: 200, text: 'last', color: 'red', fontSize: 12, art_intensity: '' },
    { start: 1, end: 2, text: ' first ', color: '#aabbcc', font_size: 0 },
    { start: 5, end: 4, text: 'backwards' },
    { start: 185, end: 190, text: 'late' },
  ];
  // The empty intensity is read as 0 and doesn't get the default of 60, while the font size of 0
  // does get its default.
  expect(normalizeSubtitles(stored, 180)).toMatchObject([
    { id: 'subtitle-1-1000', text: 'first', color: '#AABBCC', font_size: 5.2, art_intensity: 60 },
    { end: 180, color: '#FFFFFF', font_size: 10, art_intensity: 0 },
  ]);
});

test('a lyric line lasts until just before the next', () => {
  // The bare timestamp at 11 doesn't shorten "first", and "late" starts where the song ends, so it
  // makes no cue.
  const cues = lyricsToSubtitles('[00:10.5]first\\n[00:12][00:01.05]chorus\r\n[00:11]\n[00:13]late', 13);
  expect(cues.map(({ text, start, end }) => [text, start, end])).toEqual([
    ['chorus', 1.05, expect.closeTo(10.46)],
    ['first', 10.5, expect.closeTo(11.96)],
    ['chorus', 12, expect.closeTo(12.96)],
  ]);
});
