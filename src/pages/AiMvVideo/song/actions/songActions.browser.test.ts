/*
 * Tests the actions of the song step against a simulated server: uploads, analysis, lyrics, the
 * music list, song length, visual styles and the order of saves. Most tests open project `a` with
 * the song `first`, hold a server reply, change the workspace meanwhile and then let the reply
 * through. They check that a late result reaches only the project and song it was requested for,
 * and that it never replaces newer input. Results are read from the workspace cells, and from the
 * requests and projects that the server has recorded.
 */
import { storedFullDraft, storedScript } from '@testing/mvRecords';
import { pass, setUpMvWorkspace, storedProject } from '@testing/mvWorkspace';
import { expect, onTestFinished, test } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import { normalizeScripts } from '@/services/mv/model/generation/script';
import type { MvSong } from '@/services/mv/model/song/song';
import { startWorkspace } from '../../startWorkspace';
import { leaveProject } from '../../store/hydrate';
import { mvText } from '../../store/texts';
import { analyzeSong } from './analyzeSong';
import { changeLocalSongTitle, chooseSong, uploadLocalSong } from './chooseSong';
import {
  changeAiCreateVisualStyle,
  changeAspectRatio,
  changeSingleVisualStyle,
  changeVisualStyleIds,
  selectMvType,
} from './creativeDirection';
import { askToTakeLyrics, changeMusicMode, editSongLyrics, recognizeLyrics } from './lyrics';
import { loadMoreMusicLibrary, openMusicLibrary } from './musicLibrary';
import { resetWorkflow } from './resetWorkflow';
import { applySongDuration } from './songDuration';

const visit = setUpMvWorkspace();
/**
 * These keys are the method and path by which the server matches a request with its prepared
 * answer.
 */
const UPLOAD = 'POST /api/role/music/upload-audio';
const RECOGNIZE = 'POST /api/mureka/analyze/recognize';
const audio_url = 'https://a.test/song.mp3';

const songOf = (id: string, metadata = {}): MvSong => ({
  id,
  title: id,
  sourceLabelKey: 'source_music_vault',
  audioUrl: audio_url,
  metadata,
});

/**
 * Project `b` is there for tests that switch projects while work on `a` is running.
 */
async function withSong() {
  const page = await visit(storedProject('a', { song: songOf('first') }), storedProject('b'));
  await page.open('a');
  return page;
}

// Only the last extension is removed, so `night.v2.mp3` becomes `night.v2`, and a name with
// nothing before the extension gets the default title. An upload succeeds only if the reply has
// both `ok` and an address; otherwise the song `first` stays and the error is shown.
test.each([
  ['night.v2.mp3', { ok: true, audio_url }, 'night.v2', ''],
  ['.mp3', { ok: true, audio_url }, '本地音频', ''],
  ['night.mp3', { ok: true }, 'first', '本地音频上传失败'],
  ['night.mp3', { audio_url }, 'first', '本地音频上传失败'],
])('uploading %s, answered %j', async (name, reply, title, songError) => {
  const { server, workspace, get } = await withSong();
  server.answer(UPLOAD, reply);
  await uploadLocalSong(workspace, new File([], name));
  expect(get()).toMatchObject({ song: { title }, songError, uploading: false });
});

test('an upload that ends after another project was opened changes nothing there', async () => {
  const { server, workspace, open, get } = await withSong();
  // `hold` keeps the reply back until the returned function is called with it, which lets the test
  // act while the request is running.
  const answer = server.hold(UPLOAD);
  void uploadLocalSong(workspace, new File([], 'night.mp3'));
  leaveProject(workspace);
  await open('b');
  await answer({ ok: true, audio_url });
  expect(get().song).toBeNull();
});

test('an upload that was given up for another song comes back neither with the first one nor after a reset', async () => {
  const { server, workspace, open, get } = await visit(storedProject('a'));
  await open('a');
  // Each round begins in the state it later returns to, because a finished upload is matched by
  // the id of the song that was chosen when it began. The first round returns to `first`, the
  // second to no song at all, which is matched as an empty id.
  for (const goBack of [() => chooseSong(workspace, songOf('first')), () => resetWorkflow(workspace)]) {
    goBack();
    const answer = server.hold(UPLOAD);
    void uploadLocalSong(workspace, new File([], 'night.mp3'));
    await pass();
    chooseSong(workspace, songOf('second'));
    await answer({ ok: true, audio_url });
    goBack();
    await pass();
    // After the first round the song is `first`, after the second there is none. The id of an
    // uploaded song would fail in both.
    expect([undefined, 'first']).toContain(get().song?.id);
  }
});

test('lyrics typed during an upload are kept for its song, those of the former song are not', async () => {
  const { server, workspace, get } = await withSong();
  editSongLyrics(workspace, 'former');
  // The first round types nothing, so `former` must go with its song and leave the field empty. In
  // the second round the text is typed while the upload runs, so it belongs to the new song and
  // stays.
  for (const typed of ['', 'typed']) {
    const answer = server.hold(UPLOAD);
    void uploadLocalSong(workspace, new File([], 'night.mp3'));
    await pass();
    if (typed) editSongLyrics(workspace, typed);
    await answer({ ok: true, audio_url });
    expect(get()).toMatchObject({ song: { title: 'night' }, songLyrics: typed });
  }
});

test('work on a song outlasts a visit to the dashboard, and replaces neither scripts nor newer lyrics', async () => {
  const { server, workspace, open, get } = await withSong();
  const describe = server.hold('POST /api/mureka/analyze/describe');
  void analyzeSong(workspace);
  const recognize = server.hold(RECOGNIZE);
  void recognizeLyrics(workspace);
  // Lets both requests start before the project is left.
  await pass();
  leaveProject(workspace);
  await open('a');
  // The flags are set again on opening, from the work that is still running for this project and
  // song.
  expect(get()).toMatchObject({ analysisLoading: true, lyricsRecognizing: true });
  editSongLyrics(workspace, 'typed');
  // The recognition ends while the project is shown, but the typed lyrics must win over its
  // result.
  await recognize({ lyrics: '[00:01]la' });
  leaveProject(workspace);
  // The description arrives while no project is shown. Its result has to wait and is applied on
  // the next opening.
  await describe({ summary: 'Calm' });
  await open('a');
  expect(get()).toMatchObject({
    songLyrics: 'typed',
    lyricsRecognizing: false,
    analysis: { summary: 'Calm' },
  });

  // A failed repetition must leave the earlier analysis in place.
  server.answer('POST /api/mureka/analyze/describe', {}, 402);
  await analyzeSong(workspace);
  expect(get().analysis?.summary).toBe('Calm');

  const upload = server.hold(UPLOAD);
  void uploadLocalSong(workspace, new File([], 'night.mp3'));
  await pass();
  // Scripts that appear during the upload belong to the song `first`. Replacing the song now would
  // part them from it, so the finished upload must change nothing but its flag.
  workspace.set({ generatedScripts: normalizeScripts([storedScript('script_1')]) });
  await upload({ ok: true, audio_url });
  expect(get()).toMatchObject({ uploading: false, song: { id: 'first' }, generatedScripts: [{}] });
});

test('an analysis during which the app was closed is requested again, under the same id', async () => {
  const { server, workspace, open, get, leavePage } = await withSong();
  const describe = 'POST /api/mureka/analyze/describe';
  // This reply is never given, so the analysis is still unfinished when the page is left.
  server.hold(describe);
  void analyzeSong(workspace);
  await pass();
  leavePage();
  // Drops the stores held in memory, as closing the app does. The second request can then only
  // come from what was saved with the project.
  disposeUserStores();
  server.answer(describe, { summary: 'Calm' });
  // `startWorkspace` returns its own cleanup, which is run at the end of the test.
  onTestFinished(startWorkspace(workspace));
  await open('a');
  expect(get().analysis?.summary).toBe('Calm');
  // Opens the project once more with the analysis finished, before the user asks for a new one.
  await open('a');
  await analyzeSong(workspace);
  // The first id is from the interrupted request, the second from its repetition on opening, the
  // third from the new press. The repetition shares the id of the first, while a new analysis
  // needs its own.
  const [first, second, next] = server.sent(describe).map(({ json }) => json.client_request_id);
  expect(second).toBe(first);
  expect(next).not.toBe(first);

  // After a reported failure, only another press may send the paid request again.
  server.cut(describe);
  void analyzeSong(workspace);
  await pass(5 * 60_000);
  expect(get().analysisError).not.toBe('');
  // Counted after the failure was reported, so that a request sent by the reopening would show as
  // a difference.
  const sent = server.sent(describe).length;
  await open('a');
  await pass(1000);
  expect(server.sent(describe)).toHaveLength(sent);
});

test('a song whose title field was left empty is still there on reopening', async () => {
  const { workspace, open, get } = await withSong();
  // Only the title is emptied. The song still has its id and audio address, and those must be
  // enough to restore it.
  chooseSong(workspace, { ...songOf('upload'), sourceLabelKey: 'source_local_upload' });
  changeLocalSongTitle(workspace, '');
  leaveProject(workspace);
  await open('a');
  expect(get().song?.id).toBe('upload');
});

test('recognised lyrics must be timed, and come back after the instrumental mode', async () => {
  const { server, workspace, get } = await withSong();
  editSongLyrics(workspace, 'typed');
  // The time stands after the text here and not at the start of the line, so the reply doesn't
  // count as timed and the typed lyrics stay.
  server.answer(RECOGNIZE, { lyrics: 'la [00:01]' });
  await recognizeLyrics(workspace);
  expect(get()).toMatchObject({ songLyrics: 'typed', lyricsError: mvText('err_lyrics_timestamp_missing') });

  // The field must be empty for recognised lyrics to be taken directly; otherwise they would only
  // be offered.
  editSongLyrics(workspace, '');
  server.answer(RECOGNIZE, { lyrics: '[00:01.20]la', trace_id: 'trace' });
  await recognizeLyrics(workspace);
  // Instrumental mode clears the lyrics together with their source and recognition record. All
  // three must come back with the vocal mode, or the lyrics would no longer be known as
  // recognised.
  changeMusicMode(workspace, 'instrumental');
  expect(get()).toMatchObject({ songLyrics: '', songLyricsSource: '', lyricsRecognition: null });
  changeMusicMode(workspace, 'vocal');
  expect(get()).toMatchObject({
    songLyrics: '[00:01.20]la',
    songLyricsSource: 'recognized',
    lyricsRecognition: { trace_id: 'trace', source_vault_item_id: 'first' },
  });
});

// In both cases the typed lyrics stay and the recognised ones are kept in `offeredLyrics`. The
// cases differ in whether a question opens by itself.
test.each(['before', 'meanwhile'])(
  'recognised lyrics are only offered when others were typed %s',
  async (when) => {
    const { server, workspace, get } = await withSong();
    if (when === 'before') editSongLyrics(workspace, 'typed');
    const answer = server.hold(RECOGNIZE);
    void recognizeLyrics(workspace);
    await pass();
    if (when === 'meanwhile') editSongLyrics(workspace, 'typed');
    await answer({ lyrics: '[00:01]la' });
    // Whoever had lyrics before starting the recognition is asked at once. Whoever typed while it
    // ran isn't interrupted and only finds the offer.
    expect(get().question !== null).toBe(when === 'before');
    // Typing on must not discard the offer.
    editSongLyrics(workspace, 'typed on');
    expect(get()).toMatchObject({ songLyrics: 'typed on', offeredLyrics: { lyrics: '[00:01]la' } });
    // Asking changes nothing yet; only `proceed` replaces the lyrics and removes the offer.
    askToTakeLyrics(workspace);
    expect(get().songLyrics).toBe('typed on');
    get().question!.proceed();
    expect(get()).toMatchObject({ songLyrics: '[00:01]la', offeredLyrics: null });
  },
);

test('lyrics and descriptions of the former song are dropped', async () => {
  const { server, workspace, get } = await withSong();
  const answers = [server.hold(RECOGNIZE), server.hold('POST /api/mureka/analyze/describe')];
  void recognizeLyrics(workspace);
  void analyzeSong(workspace);
  await pass();
  chooseSong(workspace, songOf('second'));
  // One reply serves both requests, as it holds the fields that each of them reads. Neither may
  // reach the song `second`.
  for (const answer of answers) await answer({ lyrics: '[00:01]la', summary: 'Calm' });
  expect(get()).toMatchObject({
    songLyrics: '',
    analysis: null,
    lyricsRecognizing: false,
    analysisLoading: false,
  });
});

test('the music list appends without repeats, and stops asking after a failed page', async () => {
  const { server, workspace, get } = await withSong();
  const page = (number: number) => `GET /api/role/music/list?page=${number}`;
  // Page 1 has the ids 0 to 23 and no `has_more`, so its 24 records alone must lead to a request
  // for page 2.
  server.answer(page(1), { items: Array.from({ length: 24 }, (_, id) => ({ id })) });
  // Id 23 is repeated and id 24 is new, so the list grows from 24 to 25.
  server.answer(page(2), { items: [{ id: 23 }, { id: 24 }], has_more: true });
  await openMusicLibrary(workspace);
  // The first round loads page 2, the second fails on page 3, for which no answer is prepared. The
  // failure clears `libraryHasMore`, so the last two rounds send nothing and three requests remain
  // in all.
  for (let round = 0; round < 4; round++) await loadMoreMusicLibrary(workspace);
  expect(server.sent('GET /api/role/music/list')).toHaveLength(3);
  expect(get().libraryItems).toHaveLength(25);
  expect(get().songError).toBe(mvText('err_library_load_failed'));
});

// A length of 60 s isn't long enough for advice, whatever the vault holds. At 61 s the vault
// decides: with two works, one material still leads to advice and two don't.
test.each([
  [60, 0, false],
  [61, 1, true],
  [61, 2, false],
])('a song decoded as %i s, with %i materials: advice %s', async (seconds, materials, isAdvised) => {
  const { server, workspace, get } = await withSong();
  server.answer('GET /api/mv-video-generation/vault?category=mv_works', { items: [{}, {}] });
  server.answer('GET /api/mv-video-generation/vault?category=mv_materials', {
    items: Array(materials).fill({}),
  });
  // The advice is given once per choice of a song, so a song must be chosen before its length is
  // applied.
  chooseSong(workspace, songOf('second'));
  applySongDuration(workspace, seconds);
  await pass();
  expect(get().songDurationAdviceOpen).toBe(isAdvised);
});

test('correcting the length of a restored project keeps its scripts and gives no advice', async () => {
  // The stated 60 s and the decoded 75 s differ by more than the tolerance of one second, so the
  // length is replaced.
  const song = songOf('first', { duration_ms: 60_000 });
  const { server, workspace, open, get } = await visit(storedProject('a', { ...storedFullDraft(), song }));
  await open('a');
  applySongDuration(workspace, 75);
  await pass();
  expect(get()).toMatchObject({ song: { metadata: { duration_ms: 75_000 } }, selectedScript: 'script_1' });
  // No song was chosen in this visit, so no advice is due and the vault isn't even counted.
  expect(server.sent('GET /api/mv-video-generation/vault')).toHaveLength(0);
});

test('the style modes exclude each other, and only another MV type resets them', async () => {
  const { workspace, get } = await withSong();
  // Reads the three cells anew at each call, so that they can be compared together.
  const choice = () => [get().userSelectedStyleIds, get().singleVisualStyle, get().aiCreateVisualStyle];
  selectMvType(workspace, 'beat-sync');
  changeVisualStyleIds(workspace, ['x', 'y']);
  changeSingleVisualStyle(workspace, true);
  // Choosing the same type again must keep the styles. The single mode has already cut `x` and `y`
  // down to `x`.
  selectMvType(workspace, 'beat-sync');
  expect(choice()).toEqual([['x'], true, false]);
  changeAiCreateVisualStyle(workspace, true);
  expect(choice()).toEqual([[], false, true]);
  // Picking a style by hand ends the mode in which the AI creates one.
  changeVisualStyleIds(workspace, ['y']);
  expect(choice()).toEqual([['y'], false, false]);
  selectMvType(workspace, 'narrative-story');
  expect(choice()).toEqual([[], false, false]);
});

test('choices that follow each other quickly are saved in their order', async () => {
  const { server, workspace } = await withSong();
  // The first save is held, so the later choices have to wait for it.
  const answer = server.hold('PATCH');
  selectMvType(workspace, 'beat-sync');
  selectMvType(workspace, 'narrative-story');
  changeAspectRatio(workspace, '16:9');
  changeAspectRatio(workspace, '9:16');
  await pass();
  // Saves sent side by side could arrive in any order and leave an older choice stored. Therefore
  // only one may be under way.
  expect(server.sent('PATCH')).toHaveLength(1);
  await answer();
  expect(server.projects.get('a')).toMatchObject({ mv_type_id: 'narrative-story', ratio: '9:16' });
});
