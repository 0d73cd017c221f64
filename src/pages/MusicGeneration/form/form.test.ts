/*
 * Checks the form's modules against each other, from restoring a stored form through edits and
 * checks to the request and the summaries. Most cases lay a small patch over DEFAULT_FORM and
 * compare only the fields that matter, so a row shows just what differs. The last two tests share
 * one instrumental arrangement, whose values are picked to show what gets dropped, cut or
 * translated.
 */
import { expect, test } from 'vitest';
import { toggleSelection } from '@/features/generation/stylePicker/selection';
import { canGenerate, formProblem } from './checks';
import { addCustomChip, addCustomVoiceType, removeCustomChip, setLength } from './edits';
import { DEFAULT_FORM, type MusicForm, reconcileForm, restoreForm, songCountOf } from './form';
import { songRequest } from './requests';
import { formStyleTags, listSummary, rhythmSummary } from './summaries';

/**
 * The defaults are simple mode, model m1 and an empty prompt, so a row must name whatever it needs
 * beyond that. A list in the patch replaces the whole default list.
 */
const formWith = (patch: Partial<MusicForm>): MusicForm => ({ ...DEFAULT_FORM, ...patch });
/**
 * Exactly eight characters, the least that counts as a direction.
 */
const DIRECTION = '八个字的创作方向';

// The string "dorian" has the right type, so overDefaults would keep it; normalizeMusicFormState
// is what turns it into "no preference". The number 7 and the list with an object fail the type
// check instead.
test.each([
  [{ musicModel: 'm2' }, { musicModel: 'm3' }],
  [{ musicModel: 'm2', musicModelSchema: 2 }, { musicModel: 'm2' }],
  [{ musicModel: 'm9', musicModelSchema: 2 }, { musicModel: 'm1' }],
  [
    { scale: 'dorian', prompt: 7, customGenres: [{}] },
    { scale: '__any__', prompt: '', customGenres: [] },
  ],
  [
    { lyrics: ' ', lyricsGeneratedByAi: true },
    { lyricsGeneratedByAi: false, lyricsMode: 'ai' },
  ],
  [{ lyrics: '啦' }, { lyricsMode: 'manual' }],
  [['no record'], DEFAULT_FORM],
])('the stored form %j opens as %j', (stored, expected) => {
  expect(restoreForm(stored, 'zh-CN')).toMatchObject(expected);
});

test('a stored count is clamped to its range', () => {
  // "-3" is a usable number and is raised to 1, whereas "0", "abc" and "" count as no number and
  // give the initial 2.
  expect(['7', '-3', '0', 'abc', '', '3'].map(songCountOf)).toEqual([4, 1, 2, 2, 2, 3]);
});

// The same two choices meet different rules: m0 takes Spanish in pro mode but not in simple mode,
// m1 doesn't take it even in pro mode, and simple mode drops the custom voice. A custom language
// survives under the defaults.
test.each<[Partial<MusicForm>, Partial<MusicForm>]>([
  [
    { creationMode: 'pro', musicModel: 'm0' },
    { vocalLang: 'es', vocalLangManual: true, voiceType: '少年音' },
  ],
  [
    { creationMode: 'pro', musicModel: 'm1' },
    { vocalLang: 'en', vocalLangManual: false },
  ],
  [
    { creationMode: 'simple', musicModel: 'm0' },
    { vocalLang: 'en', voiceType: '__any__' },
  ],
  [{ vocalLang: '藏语' }, { vocalLang: '藏语' }],
])('Spanish and an own voice under %j become %j', (patch, expected) => {
  // The patch comes last so that a row can replace the Spanish, as the final one does.
  const form = formWith({ vocalLang: 'es', vocalLangManual: true, voiceType: '少年音', ...patch });
  expect(reconcileForm(form, 'en')).toMatchObject(expected);
});

// The seven characters in the first row would pass with their spaces, which shows that the prompt
// is trimmed. Lyrics typed for an instrumental don't count, so it still needs a direction. 3001
// characters exceed only the limit of m0, which is 3000; the other models take 3500.
test.each<[Partial<MusicForm>, string | null, boolean]>([
  [{ prompt: ' 只有七个字而已 ' }, 'gen_err_inspiration_required', false],
  [{ prompt: DIRECTION }, 'gen_err_simple_ai_lyrics_required', false],
  [{ prompt: DIRECTION, lyrics: 'typed' }, null, true],
  [{ prompt: DIRECTION, voiceType: 'instrumental' }, null, true],
  [{ creationMode: 'pro' }, 'gen_err_empty_both', false],
  [{ creationMode: 'pro', lyrics: 'typed' }, null, true],
  [
    { creationMode: 'pro', lyrics: 'typed', voiceType: 'instrumental' },
    'gen_err_inspiration_required',
    false,
  ],
  [{ creationMode: 'pro', lyrics: 'a'.repeat(3001), musicModel: 'm0' }, 'gen_err_lyrics_too_long', true],
])('check %#', (patch, problem, isEnabled) => {
  expect([formProblem(formWith(patch)), canGenerate(formWith(patch))]).toEqual([problem, isEnabled]);
});

// The cap is 2, so a third value is ignored. Removing the last value brings back "no preference",
// and choosing that clears the rest.
test.each([
  [['__any__'], 'a', ['a']],
  [['a', 'b'], 'c', ['a', 'b']],
  [['a', 'b'], 'a', ['b']],
  [['a'], 'a', ['__any__']],
  [['a', 'b'], '__any__', ['__any__']],
])('in %j a tap on %s gives %j', (selection, tapped, expected) => {
  expect(toggleSelection(selection, tapped, 2)).toEqual(expected);
});

test('custom chips respect the selection limits', () => {
  // The third mood counts towards the cap only while customMoods lists it. With that list emptied,
  // the stale mood gives up its place to the new one.
  const full = formWith({
    selectedGenres: ['genre_pop', 'genre_rock'],
    selectedMoods: ['mood_epic', 'mood_dark', '微醺'],
    customMoods: ['微醺'],
  });
  expect(addCustomChip(full, ' 蒸汽波 ', 'genre')).toEqual({
    customGenres: ['蒸汽波'],
    selectedGenres: full.selectedGenres,
  });
  expect(addCustomChip(full, '释然', 'mood')).toBeNull();
  expect(addCustomChip({ ...full, customMoods: [] }, '释然', 'mood')?.selectedMoods).toEqual([
    'mood_epic',
    'mood_dark',
    '释然',
  ]);
  expect(removeCustomChip(full, '微醺', 'mood')).toEqual({
    customMoods: [],
    selectedMoods: ['mood_epic', 'mood_dark'],
  });
  expect(addCustomVoiceType(full, ' No Vocal')).toBeNull();
});

test.each([
  [0, 5, 0, 10],
  [9, 30, 6, 0],
  [2, 75, 2, 59],
])('a length of %i:%i becomes %i:%i', (minutes, seconds, durationMin, durationSec) => {
  expect(setLength(minutes, seconds)).toEqual({ durationMin, durationSec });
});

/**
 * The minutes stay at the default 3 and the tempo at 92, hence 3:05 and 92BPM below. The tone is
 * set to prove that an instrumental doesn't send it.
 */
const ARRANGED = formWith({
  selectedGenres: ['genre_pop', '蒸汽波'],
  selectedMoods: ['mood_epic', 'mood_dark', 'mood_cafe'],
  durationMode: 'specify',
  durationSec: 5,
  bpmMode: 'specify',
  scale: 'blues_scale',
  tone: 'tone_warm',
  voiceType: 'instrumental',
});

test('an instrumental is sent in the server’s format, without any vocal settings', () => {
  expect(songRequest(ARRANGED, { title: '', lyrics: '' })).toMatchObject({
    role_id: 'music_composer_instrumental',
    query: '生成音乐',
    music_params: {
      music_genre: 'Pop',
      music_sub_genre: '蒸汽波',
      music_grooves: [],
      music_key_mode: 'Blues',
      music_duration: '3:05',
      music_vocal_type: '',
      music_vocal_tone: '',
      music_vocal_lang: '',
      lyrics_optimizer: false,
    },
  });
});

test('summaries and tags', () => {
  // The third mood is cut, and "Blues" keeps its case because only genres, moods and grooves are
  // put in capitals.
  expect(formStyleTags(ARRANGED, 'en')).toBe('POP / 蒸汽波 · EPIC · DARK · 92BPM · Blues · 3:05');
  expect(rhythmSummary(ARRANGED, 'zh-CN')).toBe('3:05 · 92 BPM · 蓝调 · 不限制');
  expect(listSummary(['inst_piano', 'slow', 'b', 'c', 'd'], 'zh-CN')).toBe('钢琴 · slow · b · +2');
});
