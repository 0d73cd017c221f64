/*
 * Checks the pure form logic behind the cover, region and track tools, without stores or requests.
 * Forms are built by the restore functions, so each case also passes through the cleaning of
 * stored values. The results are then given to the validators, the passage changes and the
 * functions that build request parameters. The cases sit close to the limits, with a value just
 * inside and one just outside.
 */
import { expect, test } from 'vitest';
import { withSource } from '@/features/generation/passageForm';
import { validateCoverFile, validateToolAudioFile } from './audioFiles';
import { addCustomStyle, removeCustomStyle } from './cover/form/edits';
import { coverMusicParams, isComplete } from './cover/form/engines';
import { restoreCoverFormState } from './cover/form/form';
import { plainLyrics } from './cover/form/plainLyrics';
import { structureTags } from './cover/form/summaries';
import { passageProblem } from './passage/limits';
import { changePassage, regionParams, restoreRegionForm } from './region/regionForm';
import { restoreTrackForm, trackParams } from './track/trackForm';

const MEGABYTE = 1024 * 1024;
/**
 * The creation time is fresh, so restoring does not drop a coverFeatureId as expired. The given
 * fields come last and can override the defaults.
 */
const coverForm = (fields: object) =>
  restoreCoverFormState({
    audioUrl: '/a.mp3',
    stepReady: true,
    coverFeatureCreatedAt: Date.now(),
    ...fields,
  });
const F1_TWO_STEP = { coverMode: 'two_step', coverFeatureId: 'feature' };
/**
 * F2 extends the two-step fields because restoring a form in another mode turns the engine back to
 * f1.
 */
const F2 = { ...F1_TWO_STEP, coverEngine: 'f2' };

test.each([
  [validateCoverFile, 'a.MP3', 20 * MEGABYTE, /^$/],
  [validateCoverFile, 'a.flac', 20 * MEGABYTE + 1, /20MB/],
  [validateCoverFile, 'a.mp3.wav', 1, /FLAC/],
  [validateToolAudioFile, 'a.m4a', 10 * MEGABYTE + 1, /10MB/],
  [validateToolAudioFile, 'a.flac', 1, /M4A/],
])('file check %#', (validate, name, size, expected) => {
  // An empty text means that the file is accepted. Exactly 20 MB passes and one byte more does
  // not; only the last extension counts, so a.mp3.wav is refused.
  expect(validate({ name, size })).toMatch(expected);
});

test('a restored form drops expired results, and F2 outside two-step mode', () => {
  const minutesAgo = (minutes: number) => Date.now() - minutes * 60_000;
  // The two ages lie one minute on either side of 23 hours (1380 minutes): the feature is kept and
  // the result is dropped. The number given as lyrics becomes an empty string.
  const form = restoreCoverFormState({
    coverEngine: 'f2',
    lyrics: 7,
    coverFeatureId: 'feature',
    coverFeatureCreatedAt: minutesAgo(1379),
    resultAudioUrl: '/cover.mp3',
    resultCreatedAt: minutesAgo(1381),
  });
  expect(form).toMatchObject({
    coverEngine: 'f1',
    lyrics: '',
    coverFeatureId: 'feature',
    resultAudioUrl: '',
    resultCreatedAt: 0,
  });
});

test('each engine has its own lyrics limits and reference', () => {
  // The leading space must not count: nine letters make ten characters here, yet they are still
  // too few for the first engine.
  const accepts = (engine: object) => (length: number) =>
    isComplete(coverForm({ ...engine, lyrics: ` ${'a'.repeat(length)}` }));
  expect([9, 10, 1000, 1001].map(accepts(F1_TWO_STEP))).toEqual([false, true, true, false]);
  expect([0, 1, 5000, 5001].map(accepts(F2))).toEqual([false, true, true, false]);

  // The first five keys are common to all engines. This relies on the order in which
  // coverMusicParams adds its keys.
  const ownFields = (engine: object) => Object.keys(coverMusicParams(coverForm(engine))).slice(5);
  expect([{}, F1_TWO_STEP, F2].map(ownFields)).toEqual([
    ['refer_voice_url'],
    ['cover_feature_id', 'music_lyrics'],
    ['refer_voice_url', 'music_lyrics'],
  ]);
  expect(coverMusicParams(coverForm({ selectedGenres: ['genre_pop', '蒸汽波'] }))).toMatchObject({
    music_genre: 'Pop',
    music_sub_genre: '蒸汽波',
    music_moods: [],
  });
});

test('custom chips are unique, and stay unselected beyond the cap', () => {
  const form = coverForm({ selectedGenres: ['genre_pop', 'own'], customGenres: ['own'] });
  expect([' own ', ' '].map((text) => addCustomStyle(form, text, 'genre'))).toEqual([null, null]);
  // Two genres are already selected, so the new chip is added to the list but not to the
  // selection.
  expect(addCustomStyle(form, 'new', 'genre')).toEqual({
    customGenres: ['own', 'new'],
    selectedGenres: ['genre_pop', 'own'],
  });
  expect(removeCustomStyle(form, 'own', 'genre')).toEqual({
    customGenres: [],
    selectedGenres: ['genre_pop'],
  });
});

test('reads lyrics and structure of a reference', () => {
  // Header tags, bracketed times and blank lines go, while section tags and times in angle
  // brackets stay.
  expect(plainLyrics(' [AR:x] \r\n[0:01] [00:02:50] one\n\n[Verse]\n<0:03>two')).toBe(
    'one\n[Verse]\n<0:03>two',
  );
  // Start times are rounded down, 12.7 to 12, and a part without one shows only its type. JSON
  // that is no array and text that is no JSON both give an empty list.
  expect(['[{"type":"verse","start_time":12.7},{"type":"outro"}]', '{}', 'x'].map(structureTags)).toEqual([
    ['verse 12s', 'outro'],
    [],
    [],
  ]);
});

// In floating point 4.1 - 1.1 is slightly less than 3, so the first case needs a tolerance in the
// check. The third is exactly 7 minutes long.
test.each([
  [1.1, 4.1, /^$/],
  [0, 2.99, /3 秒/],
  [400, 420, /^$/],
  [400, 420.01, /7 分钟/],
])('a passage from %d to %d s gives %s', (start, end, expected) => {
  const source = { url: '/a.mp3', title: 'a', vaultItemId: '', murekaSongId: '' };
  const form = { ...withSource(source), range: { start, end, duration: 500 } };
  expect(passageProblem(form, 3, 'tool_error_region_range_short')).toMatch(expected);
});

test('restored replacement lyrics stay until other lines come into range', () => {
  const source = {
    url: '/a.mp3',
    title: 'a',
    vaultItemId: '',
    murekaSongId: '',
    lyrics: '[0:05]A\n[0:10]B\n[0:15]C',
  };
  const range = { start: 5, end: 15, duration: 20 };
  const form = restoreRegionForm({ source, range, lyrics: 'A\nmine', results: [{ url: '/edit.mp3' }] });
  // A line belongs to the passage if it starts before the end. With the end at 14 the lines are
  // still A and B, so nothing is reset.
  expect(changePassage(form, { range: { ...range, end: 14 } })).toMatchObject({
    lyrics: 'A\nmine',
    results: form.results,
  });
  // Now only C is in range. A was a line of the song and goes, the typed line stays ahead of C,
  // and the results no longer fit.
  expect(changePassage(form, { range: { ...range, start: 15, end: 20 } })).toMatchObject({
    lyrics: 'mine\nC',
    results: [],
  });
  expect(regionParams(form, source).source_lyrics).toBe('A\nB');
  // Without times the lines cannot be matched to the passage, so all of them are sent, without the
  // section tag.
  expect(regionParams(form, { ...source, lyrics: '[Verse]\nA\nB\nC' }).source_lyrics).toBe('A\nB\nC');
});

test('typed replacement lyrics outlive their song, and recognized lyrics keep a passage that was set', () => {
  const uploaded = { url: '/a.mp3', title: 'a', vaultItemId: '', murekaSongId: '' };
  const recognized = { ...uploaded, lyrics: '[0:05]A\n[0:10]B\n[0:15]C\n[0:20]D' };
  const whole = { start: 0, end: 30, duration: 30 };
  const upload = restoreRegionForm({ source: uploaded, range: whole });

  // The upload still had its whole length as passage, so recognition may shorten it. It ends at
  // 20, where D starts, and D is left out.
  const opened = changePassage(upload, { source: recognized });
  expect(opened).toMatchObject({ range: { end: 20 }, lyrics: 'A\nB\nC' });
  expect(changePassage(opened, { range: whole }).range).toEqual(whole);
  // A start of 15 differs from the whole song and counts as the user's choice, so the range stays
  // and takes C and D.
  const set = { ...whole, start: 15 };
  expect(changePassage({ ...upload, range: set }, { source: recognized })).toMatchObject({
    range: set,
    lyrics: 'C\nD',
  });

  const typed = { ...opened, lyrics: 'A\nmine\nC' };
  const other = { ...recognized, url: '/b.mp3', lyrics: '[0:05]X\n[0:10]Y' };
  // A and C came from the old song and are removed. The lines of the new song join only once a
  // range is set, as the last check shows.
  const changed = changePassage(typed, withSource(other));
  expect(changed.lyrics).toBe('mine');
  expect(changePassage(changePassage(typed, withSource(null)), withSource(uploaded)).lyrics).toBe('mine');
  expect(changePassage(changed, { range: whole }).lyrics).toBe('mine\nX\nY');
});

test('only a vocal track sends lyrics and gender', () => {
  const params = (mode: string) =>
    trackParams(restoreTrackForm({ mode, instrument: 'drums', lyrics: ' la ', vocalGender: 'male' }));
  expect(params('vocal')).toMatchObject({ generate_type: 'Vocals', lyrics: 'la', vocal_gender: 'male' });
  // The whole object is compared, so lyrics or a gender with a value would fail here, although the
  // form holds both.
  expect(params('instrument')).toEqual({
    generate_type: 'Drums',
    generate_start: 0,
    generate_end: 0,
    prompt: expect.stringContaining('isolated drums track'),
  });
});
