import { imitateIPhoneMedia } from '@testing/iPhoneMedia';
import { clip, clipTask, editorBranch, fade } from '@testing/mvEditor';
import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import { fetchMvProject } from '@/services/mv/projectReads';
import { nudgeSelectedClip } from '../model/clipEdits';
import { restoreLyricSubtitles, updateSelectedCue } from '../model/cueEdits';
import { type MvEditorProject, normalizeEditorProject } from '../model/editorProject';
import { resumeProject, watchChangesElsewhere } from './autosave';
import { createEditor, type Editor } from './editor';
import { createSongAudio } from './songAudio';

const API = '/api/mv-video-generation/mv';

const savedStarts = async () =>
  (await world.calls())
    .filter(({ method }) => method === 'PATCH')
    .map(({ json }) => (json as { timeline: { start: number }[] }).timeline[0]!.start);

const storedProject = (start: number) =>
  normalizeEditorProject({ id: 'p' }, editorBranch({ timeline: [clip('a', start, 5)] }))!;

async function openEditor(tasks = [clipTask('a')]) {
  await world.addFault({ method: 'GET', path: `${API}/tasks`, status: 200, body: { tasks } });
  const editor = createEditor(resumeProject(storedProject(0)).project);
  const close = editor.start();
  onTestFinished(close);
  await expect.poll(() => editor.get().tasks).toHaveLength(1);
  return { ...editor, close };
}

afterEach(disposeUserStores);
beforeEach(async () => {
  await signInAsNewAccount();
  await world.clearFaults();
  await world.forgetCalls();
});

test('an edit made just before leaving is saved, after the save that is still out', async () => {
  await world.addFault({
    method: 'PATCH',
    path: `${API}/timeline`,
    held: true,
    times: 1,
    status: 200,
    body: {},
  });
  await world.addFault({ method: 'PATCH', path: `${API}/timeline`, status: 200, body: {} });
  const { apply, close } = await openEditor();
  apply(nudgeSelectedClip, 1);
  await expect.poll(savedStarts).toEqual([1]);
  apply(nudgeSelectedClip, 1);
  apply(nudgeSelectedClip, 1);
  close();
  expect(await savedStarts()).toEqual([1]);
  await world.letGo();
  await expect.poll(savedStarts).toEqual([1, 3]);
});

test('the next page reads the project only after the last save has arrived', async () => {
  const projectPath = '/api/mv-video/projects/p';
  const requests = async () => (await world.calls()).map(({ path }) => path);
  await world.addFault({ method: 'PATCH', path: `${API}/timeline`, held: true, status: 200, body: {} });
  await world.addFault({ method: 'GET', path: projectPath, status: 200, body: {} });
  const { apply, close } = await openEditor();
  apply(nudgeSelectedClip, 1);
  close();
  const read = fetchMvProject('p');
  await expect.poll(savedStarts).toEqual([1]);
  expect(await requests()).not.toContain(projectPath);
  await world.letGo();
  await read;
  expect(await requests()).toContain(projectPath);
});

test('an edit that could not be saved is there at the next visit, unless it was changed elsewhere', async () => {
  await world.addFault({ method: 'PATCH', path: `${API}/timeline`, status: 503, body: {} });
  const { apply, close } = await openEditor();
  apply(nudgeSelectedClip, 1);
  close();
  await expect.poll(savedStarts).toEqual([1]);

  for (const [start, otherStart] of [
    [0, undefined],
    [3, 3],
  ]) {
    // A reload stops the page's retries, but what is stored on the device stays.
    disposeUserStores();
    const { project, other } = resumeProject(storedProject(start!));
    expect([project, other].map((copy) => copy?.timeline[0]?.start)).toEqual([1, otherStart]);
  }
});

test('edits join those of another device, except in a list that both have changed', async () => {
  await world.addFault({ method: 'PATCH', path: `${API}/timeline`, status: 503, body: {} });
  /** Each device gives the clips ids of its own. */
  const stored = (device: string, lastStart: number) => {
    const timeline = [clip('a', 0, 5), clip('b', 5, 5), clip('c', lastStart, 5)].map((placed) => ({
      ...placed,
      clip_id: device + placed.clip_id,
    }));
    const transitions = [fade(`${device}a`, `${device}b`)];
    const subtitles = [{ text: 'one', start: 1, end: 2 }];
    return normalizeEditorProject({ id: 'p' }, editorBranch({ timeline, transitions, subtitles }))!;
  };
  /** Opens the stored cut as after a reload, edits it, and returns the copies that it was opened with. */
  const visit = (cut: MvEditorProject, edit: (editor: Editor) => void) => {
    disposeUserStores();
    const { project, other } = resumeProject(cut);
    const editor = createEditor(project);
    const close = editor.start();
    edit(editor);
    close();
    return [project, other].map(
      (copy) =>
        copy && {
          starts: copy.timeline.map(({ start }) => start),
          transitions: copy.transitions.map(({ type }) => type),
          texts: copy.subtitles.map(({ text }) => text),
        },
    );
  };
  visit(stored('here-', 10), ({ apply, set, applyTransition }) => {
    apply(updateSelectedCue, { text: 'typed' });
    set({ selectedCutKey: 'here-b:here-c' });
    applyTransition('zoom', 1);
  });

  const texts = ['typed'];
  const moveFirst = ({ apply }: Editor) => apply(nudgeSelectedClip, 0.1);
  expect(visit(stored('there-', 10.1), moveFirst)).toEqual([
    { starts: [0, 5, 10.1], transitions: ['fade', 'zoom'], texts },
    undefined,
  ]);
  expect(visit(stored('there-', 12), () => {})).toEqual([
    { starts: [0.1, 5, 10.1], transitions: ['fade', 'zoom'], texts },
    { starts: [0, 5, 12], transitions: ['fade'], texts },
  ]);
});

const answerSaves = () =>
  world.addFault({ method: 'PATCH', path: `${API}/timeline`, status: 200, body: { updated_at: 'now' } });

test('an edit that is saved while the stored cut is read on return stays', async () => {
  await answerSaves();
  const editor = await openEditor();
  const onChangedElsewhere = vi.fn();
  onTestFinished(watchChangesElsewhere(editor, onChangedElsewhere));
  const path = '/api/mv-video/projects/p';
  const branch = editorBranch({ timeline: [clip('a', 0, 5)] });
  await world.addFault({ method: 'GET', path, held: true, status: 200, body: { branch } });
  const reading = async () => (await world.calls()).find((call) => call.path.startsWith(path));
  dispatchEvent(new Event('focus'));
  await expect.poll(reading).toBeDefined();
  editor.apply(nudgeSelectedClip, 1);
  await expect.poll(savedStarts).toContain(1);
  await world.letGo();
  await expect.poll(async () => (await reading())?.status).toBe(200);
  expect(editor.get().clips[0]!.start).toBe(1);
  expect(onChangedElsewhere).not.toHaveBeenCalled();
});

async function changeElsewhere(): Promise<void> {
  const outdated = { detail: { code: 'DRAFT_CHANGED' } };
  await world.addFault({ method: 'PATCH', path: `${API}/timeline`, status: 409, body: outdated });
  const branch = editorBranch({ timeline: [clip('a', 3, 5)] });
  await world.addFault({ method: 'GET', path: '/api/mv-video/projects/p', status: 200, body: { branch } });
}

test('a newer cut of another device waits until no text is being typed', async () => {
  const editor = await openEditor();
  const onChangedElsewhere = vi.fn();
  onTestFinished(watchChangesElsewhere(editor, onChangedElsewhere));
  const fields = ['text', 'text', 'range'].map((type) => {
    const field = Object.assign(document.createElement('input'), { type });
    document.body.append(field);
    onTestFinished(() => field.remove());
    return field;
  });
  fields[0]!.focus();
  await changeElsewhere();
  await editor.exportMv();
  fields[1]!.focus();
  expect(onChangedElsewhere).not.toHaveBeenCalled();
  fields[2]!.focus();
  expect(onChangedElsewhere).toHaveBeenCalledOnce();
});

test('exports nothing when another device has a newer cut', async () => {
  const { exportMv, get } = await openEditor();
  await changeElsewhere();
  await exportMv();
  expect(get()).toMatchObject({ error: '', saveError: '', exporting: false });
  expect((await world.calls()).filter(({ method }) => method === 'POST')).toEqual([]);
});

test('says that an export could not be saved until the line is back', async () => {
  const { exportMv, get } = await openEditor();
  await world.addFault({ method: 'PATCH', path: `${API}/timeline`, cut: true });
  await exportMv();
  const messages = () => [get().error, get().saveError].filter(Boolean);
  expect(messages()).toHaveLength(1);
  await world.clearFaults();
  await answerSaves();
  dispatchEvent(new Event('online'));
  await expect.poll(messages).toEqual([]);
});

test("a refused export shows the editor's own text, never the server's", async () => {
  await world.addFault({
    method: 'POST',
    path: `${API}/export`,
    status: 422,
    body: { detail: 'stack trace' },
  });
  await answerSaves();
  const { exportMv, get } = await openEditor();
  await exportMv();
  expect(get()).toMatchObject({ error: 'MV合成导出失败', exporting: false });
});

test('repeats an export and the list of clips after lost answers, under the same request id', async () => {
  await world.addFault({ method: 'GET', path: `${API}/tasks`, cut: true, times: 1 });
  await answerSaves();
  const { exportMv, get } = await openEditor();
  await world.addFault({ method: 'POST', path: `${API}/export`, cut: 'answer', times: 1 });
  await world.addFault({ method: 'POST', path: `${API}/export`, status: 200, body: {} });
  await exportMv();
  expect(get().error).toBe('');
  const sent = (await world.calls()).filter(({ method }) => method === 'POST');
  const ids = sent.map(({ json }) => (json as { client_request_id: string }).client_request_id);
  expect(ids).toEqual([ids[0], ids[0]]);
});

test.each([
  ['failed', { error: 'MV合成导出失败', exported: false }],
  ['succeeded', { error: '', exported: true }],
] as const)('a user who left during an export sees once that it has %s', async (status, told) => {
  const exportTask = (fields: object) =>
    clipTask('export', { kind: 'export', storyboard_id: null, ...fields });
  const first = await openEditor([exportTask({ status: 'processing' })]);
  first.close();
  await world.clearFaults();
  const next = await openEditor([exportTask({ status })]);
  expect(next.get()).toMatchObject(told);
  next.close();
  expect((await openEditor([exportTask({ status })])).get()).toMatchObject({ error: '', exported: false });
});

test('a user who left before an export was answered sees at its end that it has succeeded', async () => {
  await answerSaves();
  await world.addFault({ method: 'POST', path: `${API}/export`, cut: 'answer' });
  const { exportMv, close } = await openEditor();
  void exportMv();
  await expect
    .poll(async () => (await world.calls()).some(({ path }) => path.endsWith('/export')))
    .toBe(true);
  close();
  disposeUserStores();
  await world.clearFaults();
  const ended = clipTask('export', { kind: 'export', storyboard_id: null });
  expect((await openEditor([ended])).get()).toMatchObject({ exported: true });
});

test("the clock skips no time while the video buffers, and stops at the song's end", async () => {
  const { playback, get, set } = await openEditor();
  vi.useFakeTimers({ toFake: ['performance', 'requestAnimationFrame', 'cancelAnimationFrame'] });
  onTestFinished(() => void vi.useRealTimers());
  playback.togglePlay();
  await vi.advanceTimersByTimeAsync(2000);
  set({ buffering: true });
  await vi.advanceTimersByTimeAsync(5000);
  set({ buffering: false });
  await vi.advanceTimersByTimeAsync(1000);
  expect(playback.playheadRef.current).toBeCloseTo(3, 1);

  playback.seekTo(29.5);
  await vi.advanceTimersByTimeAsync(1000);
  expect(get()).toMatchObject({ playing: false, playhead: 30 });
});

test('a song that could not be read is read again at the next play', async () => {
  const source = { method: 'GET', path: '/api/audio-lab/source-proxy' };
  await world.addFault({ ...source, status: 503, body: {}, times: 1 });
  const song = createSongAudio();
  const onReady = vi.fn();
  onTestFinished(song.load(`${world.origin}/media/tunes/song/2.wav`, onReady));
  const readings = async () =>
    (await world.calls()).filter(({ path }) => path.startsWith(source.path)).length;
  await expect.poll(readings).toBe(1);
  await expect
    .poll(async () => {
      await song.connectOutput();
      return onReady.mock.calls.length;
    })
    .toBe(1);
  expect(await readings()).toBe(2);
});

test('on an iPhone, a song that arrives long after the tap on "play" joins at the playhead', async () => {
  const tap = imitateIPhoneMedia();
  await world.addFault({ path: '/api/audio-lab/source-proxy', held: true });
  const song = createSongAudio();
  const onFailure = vi.fn();
  onTestFinished(
    song.load(`${world.origin}/media/tunes/song/4.wav`, () => void song.playFrom(2).catch(onFailure)),
  );
  tap(() => void song.connectOutput());
  await world.letGo();
  await expect.poll(song.position).toBeGreaterThan(2);
  expect(onFailure).not.toHaveBeenCalled();
});

test('the subtitle panel edits the line of the picture, also after a pause and a deletion', async () => {
  const { get, set, apply, openTool, addCue, deleteSelectedCue, playback } = await openEditor();
  apply(restoreLyricSubtitles);
  const selectedText = () => get().cues.find(({ id }) => id === get().selectedCueId)?.text;
  playback.seekTo(20);
  addCue();
  playback.seekTo(3);
  openTool('subtitle');
  expect(selectedText()).toBe('one');
  set({ playing: true });
  playback.seekTo(9);
  await expect.poll(() => get().playhead).toBeGreaterThan(9);
  playback.stop();
  await expect.poll(selectedText).toBe('two');
  deleteSelectedCue();
  expect([selectedText(), get().playhead]).toEqual(['新字幕句子', 20]);
});
