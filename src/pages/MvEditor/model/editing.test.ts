/*
 * Tests the editing model mostly through a real store: each test opens a project, applies
 * operations as the editor would and reads the resulting state. This also covers what the store
 * does after a change, such as dropping torn transitions, placing finished tasks and choosing a
 * selection. The fixtures' song lasts 30 seconds, its shots start 5 seconds apart, and its lyrics
 * give the two cues "one" and "two".
 */
import { clip, clipTask, editorBranch, fade } from '@testing/mvEditor';
import { describe, expect, it } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import type { MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import { createEditorStore } from '../store/editorStore';
import * as clips from './clipEdits';
import * as cues from './cueEdits';
import { normalizeEditorProject } from './editorProject';
import { redoTimeline, undoTimeline } from './history';
import { exportableClips, keepPreviewUrls, uncoverNextShots } from './placement';

/**
 * `saved` holds the stored montage fields. Without subtitles among them, the cues come from the
 * lyrics.
 */
const open = (saved: JsonRecord = {}) =>
  createEditorStore(normalizeEditorProject({ id: 'p' }, editorBranch(saved))!);

describe('the project', () => {
  // 1000 still counts as seconds, while 1001 is taken as milliseconds and rounds to 1. In the
  // fourth case the length is 0, so the last shot decides; its milliseconds run backwards and are
  // ignored, and 61.2 seconds round up to 62. An empty draft gives the minimum of 1.
  it.each([
    [{ songDurationMs: 1000 }, 1000],
    [{ songDurationMs: 1001 }, 1],
    [{ song: { duration_ms: 95_400 } }, 95],
    [{ songDurationMs: 0, storyboards: [{ id: 'a', start_ms: 2000, end_ms: 1500, end_second: 61.2 }] }, 62],
    [{}, 1],
  ])('%j lasts %d s', (workflowDraft, seconds) => {
    // With null for the branch, the draft is read from the project's metadata.
    expect(normalizeEditorProject({ metadata: { workflowDraft } }, null)?.durationSeconds).toBe(seconds);
  });
});

describe('clips', () => {
  // Clip `a` plays from 10 to 14. A nudge by 0.1 aims at 10.1 to 14.1, so an edge at 10.2 or 14.2
  // is within the snapping distance of 0.12. Edges at 10 and 14, where the clip already is, must
  // not hold it back. The latest start is 30 - 4 = 26.
  it.each([
    ['freely', [], 0.5, 10.5],
    ['with its start onto an edge', [clip('b', 5.2, 5, { track: 1 })], 0.1, 10.2],
    ['with its end onto an edge', [clip('b', 14.2, 5)], 0.1, 10.2],
    ['away from the clips that it touches', [clip('b', 5, 5), clip('c', 14, 5)], 0.1, 10.1],
    ["up to the song's end", [], 100, 26],
    ["down to the song's start", [], -100, 0],
  ])('a nudge moves one %s', (_, others, seconds, start) => {
    const { apply, get } = open({ timeline: [clip('a', 10, 4), ...others] });
    apply((state) => ({ playhead: 11, selectedClipId: state.clips[0]!.clip_id }));
    apply(clips.nudgeSelectedClip, seconds);
    expect(get().clips[0]!.start).toBe(start);
    expect(get().undoStack).toHaveLength(1);
  });

  it('a split hands the outgoing transition to the right piece, and undo takes it back', () => {
    // `b` plays 12 seconds of video at double rate, so it fills 10 to 16 and touches `c`.
    const timeline = [clip('a', 5, 5), clip('b', 10, 12, { playback_rate: 2 }), clip('c', 16, 5)];
    const { apply, get, set } = open({ timeline, transitions: [fade('a', 'b'), fade('b', 'c')] });
    set({ selectedClipId: 'b' });
    // Only 0.2 seconds after the start of `b`, which is less than the shortest clip of 0.25, so
    // nothing happens.
    apply(clips.splitSelectedClip, 10.2, 'right');
    expect(get().clips).toEqual(timeline);

    apply(clips.splitSelectedClip, 13, 'right');
    expect(get().clips.slice(1, 3)).toMatchObject([
      { clip_id: 'b', trim_out: 6 },
      { clip_id: 'right', start: 13, trim_in: 6, trim_out: 12 },
    ]);
    expect(get().selectedClipId).toBe('right');
    // Both pieces keep the storyboard of `b`, hence the cut from 02 to 02.
    expect(get().cuts.map(({ label }) => label)).toEqual(['01 → 02', '02 → 02', '02 → 03']);

    apply(undoTimeline);
    expect(get().clips).toEqual(timeline);
    expect(get().transitions).toEqual([fade('a', 'b'), fade('b', 'c')]);
    apply(redoTimeline);
    expect(get().clips).toHaveLength(4);
    expect(get().transitions.at(-1)).toMatchObject({ from_clip_id: 'right' });
  });

  it('undo keeps 20 steps, and an edit ends redo', () => {
    const { apply, get } = open({ timeline: [clip('a', 0, 4)] });
    // The nudges take the clip from 0 to 25, still below its latest start of 26. Only the last 20
    // steps can be undone, which leads back to 5; the remaining five calls change nothing.
    for (let step = 0; step < 25; step += 1) apply(clips.nudgeSelectedClip, 1);
    for (let step = 0; step < 25; step += 1) apply(undoTimeline);
    expect(get().clips[0]!.start).toBe(5);
    apply(clips.nudgeSelectedClip, 1);
    expect(get().redoStack).toEqual([]);
  });

  it('undo brings back the transitions that a step tore, and keeps those added since', () => {
    const timeline = [clip('a', 0, 5), clip('b', 5, 5), clip('c', 10, 5), clip('d', 15, 5)];
    const { apply, get, set } = open({ timeline, transitions: [fade('a', 'b')] });
    set({ selectedClipId: 'a' });
    // `a` now ends at 5.5, inside `b`, so the two no longer meet and their transition is dropped.
    apply(clips.nudgeSelectedClip, 0.5);
    expect(get().transitions).toEqual([]);
    set({ selectedCutKey: 'c:d' });
    // Added after the undo step and without one of its own. Undo must therefore merge the
    // transitions instead of restoring the old list as a whole.
    apply(clips.applyTransition, 'zoom', 1, 'later');
    apply(undoTimeline);
    expect(get().transitions).toMatchObject([{ id: 'later' }, fade('a', 'b')]);
    apply(redoTimeline);
    expect(get().transitions).toMatchObject([{ id: 'later' }]);
  });

  it('a stretch stops at the neighbour and at the rate limits, and drops the transition that it tears', () => {
    const first = clip('a', 0, 5);
    const { apply, get } = open({ timeline: [first, clip('b', 5, 5)], transitions: [fade('a', 'b')] });
    apply(clips.beginStretch, first);
    // Each distance counts from `first`, not from the previous result. Adding 3 is held at the 5
    // seconds of room, giving rate 1; 5 - 1 = 4 seconds gives 5 / 4 = 1.25; -9 falls to the
    // shortest length, and the rate stops at its limit of 2.
    const rates = [3, -1, -9].map((seconds) => {
      apply(clips.dragStretch, first, seconds);
      return get().clips[0]!.playback_rate;
    });
    expect(rates).toEqual([1, 1.25, 2]);
    // The single undo step is the one from `beginStretch`; the drags add none.
    expect(get()).toMatchObject({ transitions: [], undoStack: [expect.anything()] });
    apply(clips.setSelectedClipRate, 1.5, true);
    // Half the rate would need 10 seconds, but `b` starts at 5, so the clip ends at rate 1.
    apply(clips.setSelectedClipRate, 0.5, true);
    expect(get().clips[0]!.playback_rate).toBe(1);
    expect(get().undoStack).toHaveLength(1);
  });

  it('a cut holds one transition, no longer than the incoming clip', () => {
    // The gap of 0.1 seconds and the different tracks still count as a cut.
    const { apply, get } = open({ timeline: [clip('a', 0, 5), clip('b', 5.1, 0.8, { track: 1 })] });
    apply(clips.applyTransition, 'fade', 0.3, 'first');
    apply(clips.applyTransition, 'zoom', 1.5, 'second');
    // The second call replaces the type but keeps the first id, and its 1.5 seconds are cut to the
    // 0.8 seconds that `b` plays.
    expect(get().transitions).toMatchObject([{ id: 'first', type: 'zoom', duration: 0.8 }]);
    apply(clips.removeTransition);
    expect(get().transitions).toEqual([]);
  });
});

it('of cues that overlap, the edited one shows, else the one that began last', () => {
  const { apply, get } = open();
  // Runs from 4 to 7, while "one" is still showing, so both cover second 5.
  apply(cues.addCue, 4, 'inner', 'three');
  const [outer] = get().cues;
  const shown = [outer!.id, ''].map((editedId) => cues.cueAt(get().cues, 5, editedId)?.text);
  expect(shown).toEqual(['one', 'three']);
});

it('deleted cues stay deleted', () => {
  // An empty list that was saved differs from no list at all: it must not be filled from the
  // lyrics again.
  expect(open({ timeline: [clip('a', 0, 5)], subtitles: [] }).get().cues).toEqual([]);
});

it('cues start as the lyrics, stay sorted inside the song, and share a style on request', () => {
  const { apply, get } = open();
  // Nothing was selected explicitly, so the first cue is the one changed. A start of 99 is pulled
  // back to 29.9, which leaves room for the shortest cue before the song's end at 30, and the cue
  // moves behind "two".
  apply(cues.updateSelectedCue, { start: 99, color: '#FF0000' });
  expect(get().cues).toMatchObject([{ text: 'two' }, { text: 'one', start: 29.9, end: 30 }]);
  apply(cues.syncCueStyle, get().cues[1]!);
  expect(get().cues[0]).toMatchObject({ text: 'two', start: 8, color: '#FF0000' });
  // A new cue lasts 3 seconds, but 31 is past the end of the song, so it stops at 30. It gets the
  // default look, not the one just shared.
  apply(cues.addCue, 28, 'new', 'three');
  expect(get().cues[1]).toMatchObject({ id: get().selectedCueId, start: 28, end: 30, color: '#FFFFFF' });
  apply(cues.deleteSelectedCue);
  // The operation clears the selection, and the store then falls back to the first cue.
  expect(get().selectedCueId).toBe(get().cues[0]!.id);
  apply(cues.restoreLyricSubtitles);
  expect(get().cues.map(({ text }) => text)).toEqual(['one', 'two']);
});

it('undo brings back deleted lines and replaced looks, but keeps what was typed since', () => {
  const { apply, get, set } = open();
  const [one, two] = get().cues;
  apply(cues.updateCue, one!.id, { color: '#FF0000' });
  apply(cues.syncCueStyle, two!);
  set({ selectedCueId: two!.id });
  apply(cues.deleteSelectedCue);
  // Typing adds no undo step, so the two undo calls below first revert the deletion and then the
  // shared style, both leaving this text in place.
  apply(cues.updateCue, one!.id, { text: 'typed' });
  apply(undoTimeline);
  expect(get().cues).toMatchObject([{ text: 'typed', color: '#FFFFFF' }, two!]);
  apply(undoTimeline);
  expect(get().cues).toMatchObject([{ text: 'typed', color: '#FF0000' }, two!]);

  apply(cues.updateSelectedCue, { text: '' });
  // The former text is put back before the deletion is recorded; otherwise undo would return a
  // line without text.
  apply(cues.deleteEmptiedCue, 'typed');
  expect(get().cues).toEqual([two]);
  apply(undoTimeline);
  expect(get().cues).toMatchObject([{ text: 'typed' }, two!]);
});

it('the subtitle tool opens with the line at the playhead', () => {
  const { apply, get } = open();
  const [one, two] = get().cues;
  const selectedAt = (time: number) => {
    apply(clips.openTool, 'subtitle', time);
    return get().selectedCueId;
  };
  // The calls run in this order: second 9 selects "two", and since no line covers second 0, that
  // selection stays.
  expect([selectedAt(9), selectedAt(0)]).toEqual([two!.id, two!.id]);
  expect(selectedAt(3)).toBe(one!.id);
});

describe('tasks', () => {
  it('finished ones are placed once, each as long as its shot, on alternating tracks', () => {
    const { get, set } = open();
    // Listed in reverse to show that placement follows the shots. `c` isn't finished and gets no
    // clip, `b` has no known duration and takes the 5 seconds of its shot, and the 6 seconds of
    // `a` are trimmed to 5.
    const tasks = [
      clipTask('c', { status: 'processing' }),
      clipTask('b', { duration_seconds: null }),
      clipTask('a', { duration_seconds: 6 }),
    ];
    // The version selected for `a` doesn't exist, yet its finished task is placed all the same.
    set({ tasks, selectedVersionIds: { a: 'a deleted version' } });
    const placed = get().clips;
    expect(placed).toMatchObject([
      { task_id: 'task-a', start: 0, track: 0, trim_out: 5 },
      { task_id: 'task-b', start: 5, track: 1, trim_out: 5 },
    ]);
    expect(get().cuts).toHaveLength(1);
    // A new array with the same tasks must leave the clips untouched, down to the identity of the
    // list. Placement isn't an undo step either.
    set({ tasks: [...tasks] });
    expect(get().clips).toBe(placed);
    expect(get().undoStack).toEqual([]);
  });

  it('another selected version takes the place of the clip, with its edits and transitions', () => {
    const timeline = [clip('a', 1, 5), clip('b', 6, 4, { trim_in: 1, trim_out: 5, playback_rate: 2 })];
    const { get, set } = open({ timeline, transitions: [fade('a', 'b')] });
    const version = { id: 'second', storyboard_version_id: 'v2', storyboard_version_number: 2 };
    const showSecond = (fields: object) =>
      set({
        tasks: [clipTask('b', { ...version, ...fields }), clipTask('b')],
        selectedVersionIds: { b: 'v2' },
      });

    // While the selected version is still being made, the former clip stays.
    showSecond({ status: 'processing' });
    expect(get().clips).toEqual(timeline);
    showSecond({ duration_seconds: 4.5 });
    // The clip showed seconds 1 to 5, but the new video ends at 4.5. The window of 4 seconds
    // slides back to 0.5 to 4.5, so the clip's length, and with it the transition, is kept.
    expect(get().clips[1]).toEqual({ ...timeline[1], task_id: 'second', trim_in: 0.5, trim_out: 4.5 });
    expect(get().transitions).toEqual([fade('a', 'b')]);
    // Only the shot of `b` has tasks here, so `a` is left out.
    expect(exportableClips(get())).toEqual([get().clips[1]]);
  });

  it('clips of discarded shots stay until new shots take their place, also when a step is undone or redone', () => {
    // `old2` reaches 0.05 seconds into the place of `old3`. Such a small overlap neither tears
    // their transition nor makes `old2` give way to `c` later.
    const old = [clip('old1', 0, 5), clip('old2', 5, 5.05), clip('old3', 10, 5), clip('old4', 15, 5)];
    const { apply, get, set } = open({ timeline: old, transitions: [fade('old2', 'old3')] });
    const shown = () => get().clips.map(({ storyboard_id }) => storyboard_id);
    const oldTasks = old.map(({ storyboard_id }) => clipTask(storyboard_id));
    set({ tasks: oldTasks, selectedClipId: 'old3' });
    apply(clips.splitSelectedClip, 12, 'right');
    apply(undoTimeline);
    expect(get().clips).toEqual(old);

    // The new shot `c` takes the place of `old3` while a redo step still holds both pieces of
    // `old3`. Redo must not bring them back.
    set({ tasks: [clipTask('c'), ...oldTasks] });
    apply(redoTimeline);
    expect(shown()).toEqual(['old1', 'old2', 'c', 'old4']);
    expect(get().transitions).toEqual([]);

    set({ selectedClipId: get().clips[2]!.clip_id });
    // `c` now runs into `old4`, which gives way. Undoing the nudge frees that place again, and
    // `old4` returns.
    apply(clips.nudgeSelectedClip, 1);
    expect(shown()).toEqual(['old1', 'old2', 'c']);
    apply(undoTimeline);
    expect(shown().sort()).toEqual(['c', 'old1', 'old2', 'old4']);
  });

  it('whole videos from an older version no longer cover the next shot; what was cut by hand stays', () => {
    const [a, b, c] = [clip('a', 0, 8), clip('b', 5, 8), clip('c', 10, 8)];
    const tasks = ['a', 'b', 'c'].map((id) => clipTask(id, { duration_seconds: 8 }));
    const { storyboards } = open().get().project;
    const lengths = (...clips: MvTimelineClip[]) =>
      uncoverNextShots(clips, tasks, storyboards).map(({ trim_out }) => trim_out);
    // Each video of 8 seconds lies at the start of its 5-second shot and covers the next one, so
    // `a` and `b` are trimmed to 5. Nothing follows `c`, which stays whole.
    expect(lengths(a, b, c)).toEqual([5, 5, 8]);
    // With `b` moved to the end of `a`, the clips count as arranged by hand and stay as they are.
    // The same goes below for a clip trimmed to 7 and clips moved off the starts of their shots.
    expect(lengths(a, { ...b, start: 8 }, c)).toEqual([8, 8, 8]);
    expect(lengths({ ...a, trim_out: 7 }, { ...b, start: 5.5 }, { ...c, start: 10.5 })).toEqual([7, 8, 8]);
  });

  it('a finished one keeps its first preview URL', () => {
    const earlier = [
      clipTask('a', { preview_url: 'old' }),
      clipTask('b', { status: 'processing', preview_url: 'old' }),
    ];
    const polled = ['a', 'b'].map((id) => clipTask(id, { preview_url: 'new' }));
    // `a` was already finished and keeps its URL, while `b` finished only with this poll and takes
    // the new one.
    expect(keepPreviewUrls(earlier, polled).map((task) => task.preview_url)).toEqual(['old', 'new']);
  });
});
