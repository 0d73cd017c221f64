import { describe, expect, it } from 'vitest';
import { flattenTextEntries } from '@/texts/dictionary';
import { music } from '@/texts/music';
import { normalizeMusicFormState, styleToMusicFormState } from './formState';
import { buildStyleTagList, localizeStyleTag } from './tags';
import {
  GENRE_KEYS,
  GROOVE_KEYS,
  INSTRUMENT_KEYS,
  MOOD_OPTIONS,
  QUICK_MOOD_KEYS,
  SCALE_KEYS,
  styleKeysToApiValues,
  VOCAL_TONE_KEYS,
} from './vocabulary';
import { isVocalLanguageSupported, normalizeVocalLanguage } from './vocalLanguages';

it('has a label in each language for every style that can be chosen', () => {
  const texts = flattenTextEntries(music);
  const keys = [
    ...GENRE_KEYS,
    ...MOOD_OPTIONS.map(({ key }) => key),
    ...GROOVE_KEYS,
    ...INSTRUMENT_KEYS,
    ...VOCAL_TONE_KEYS,
    ...SCALE_KEYS,
  ];
  expect(keys).toHaveLength(139);
  expect(keys.filter((key) => !texts[key])).toEqual([]);
  expect(Object.values(texts).filter((entry) => !entry['zh-CN'] || !entry['zh-TW'] || !entry.en)).toEqual([]);
  expect(QUICK_MOOD_KEYS.filter((key) => !keys.includes(key))).toEqual([]);
  expect(styleKeysToApiValues(['__any__', 'groove_dnb', 'inst_808', 'my own'])).toEqual([
    'Drum & Bass',
    '808',
    'my own',
  ]);
});

it.each([
  ['hip-hop', 'zh-CN', '嘻哈'],
  ['Peking Opera', 'zh-CN', '京剧'],
  ['mood_cafe', 'en', 'Cafe'],
  ['Pop', 'fr', 'Pop'],
  ['我的风格', 'en', '我的风格'],
  ['audio-lab', 'zh-CN', '音频处理'],
])('shows the tag %s in %s as %s', (tag, language, shown) => {
  expect(localizeStyleTag(tag, language)).toBe(shown);
});

it.each([
  [{ genre: 'Pop,Rock、Jazz', moods: ['Epic', 'any', 'Epic'] }, ['Pop', 'Rock', 'Jazz', 'Epic']],
  [{ genre: 'Drum / Bass', bpm: 120 }, ['Drum', 'Bass', '120 BPM']],
  [{ bpm: '96 bpm', scale: 'Major', timeSig: '3/4' }, ['96 bpm', 'Major', '3/4']],
  [{ bpm: 0, scale: '不限', timeSig: 'any' }, []],
  [{ durationMs: 185_000 }, ['3:05']],
  [{ durationMs: 185 }, ['3:05']],
  [{ durationMs: 1000 }, ['16:40']],
  [{ durationMs: '1:02:03' }, ['1:02:03']],
  [{ durationMs: -3 }, []],
])('lists the tags of %j', (style, tags) => {
  expect(buildStyleTagList(style, 'en')).toEqual(tags);
});

describe('the form of a song to make another one like it', () => {
  it.each<[object, object]>([
    [
      {},
      {
        selectedGenres: ['__any__'],
        bpmMode: 'any',
        bpm: 92,
        durationMode: 'any',
        durationMin: 3,
        vocalLang: 'cn',
      },
    ],
    [{ genre: 'Pop, Rock, Jazz' }, { selectedGenres: ['genre_pop', 'genre_rock'], customGenres: [] }],
    [{ genre: '蒸汽波, City Pop' }, { customGenres: ['蒸汽波', 'City Pop'] }],
    [{ moods: 'Epic, Grand' }, { selectedMoods: ['Epic, Grand'], customMoods: ['Epic, Grand'] }],
    // These words are also genres.
    [
      { grooves: ['Latin', 'Bossa Nova'] },
      { selectedGrooves: ['groove_latin', 'groove_bossa'], customGrooves: [] },
    ],
    [
      { scale: 'Blues', timeSig: '5/4' },
      { scale: 'blues_scale', timeSig: '__any__' },
    ],
    [{ bpm: '128 BPM' }, { bpmMode: 'specify', bpm: 128 }],
    [{ bpm: 220 }, { bpmMode: 'any', bpm: 92 }],
    [{ duration: '6:01' }, { durationMode: 'any', durationMin: 3, durationSec: 0 }],
    [{ duration: '0:10' }, { durationMode: 'specify', durationMin: 0, durationSec: 10 }],
    [{ isInstrumental: true, vocalType: 'female' }, { voiceType: 'instrumental' }],
    [
      { vocalType: '少年音', vocalTone: 'Husky' },
      { voiceType: '少年音', customVoiceTypes: ['少年音'], tone: 'tone_husky' },
    ],
    [
      { vocalLang: 'Japanese', lyrics: '你好你好' },
      { vocalLang: 'jp', vocalLangManual: true },
    ],
    [{ vocalLang: 'Klingon' }, { vocalLang: 'Klingon', customLangs: ['Klingon'] }],
    [{ lyrics: '[Verse 1]\nHello from here' }, { vocalLang: 'en', vocalLangManual: false }],
    [{ lyrics: '[Chorus]\nla la' }, { vocalLang: 'cn' }],
    [{ lyrics: '사랑해 一二三四五六七八九十' }, { vocalLang: 'cn' }],
    [{ lyrics: '사랑해 一二' }, { vocalLang: 'kr' }],
    [{ lyrics: 'ありがとう 世界' }, { vocalLang: 'jp' }],
  ])('%j', (style, expected) => {
    expect(styleToMusicFormState(style as never, 'cn')).toMatchObject(expected);
  });

  it('brings a saved form back to keys and leaves the rest', () => {
    const saved = { selectedGenres: ['Pop', 'Pop', ''], selectedMoods: 'Epic', tone: 'any', bpm: 400 };
    expect(normalizeMusicFormState(saved)).toEqual({
      selectedGenres: ['genre_pop'],
      selectedMoods: ['mood_epic'],
      tone: '__any__',
      bpm: 400,
    });
  });
});

it('knows which model sings in which language', () => {
  expect([' JA ', '粤语', 'Latin'].map(normalizeVocalLanguage)).toEqual(['jp', 'yue', 'Latin']);
  expect(isVocalLanguageSupported('M1', 'pro', 'es')).toBe(false);
  expect(isVocalLanguageSupported('M3', 'pro', 'es')).toBe(true);
  expect(isVocalLanguageSupported('M3', 'simple', 'es')).toBe(false);
  expect(isVocalLanguageSupported('M1', 'simple', 'Latin')).toBe(true);
});
