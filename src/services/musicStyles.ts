export { type MusicFormState, normalizeMusicFormState, styleToMusicFormState } from './musicStyles/formState';
export { stylePresetFields } from './musicStyles/presetFields';
export { buildStyleTagList, localizeStyleTag, type SongStyle, toStyleKey } from './musicStyles/tags';
export {
  ANY_STYLE_VALUE,
  GENRE_KEYS,
  GROOVE_KEYS,
  INSTRUMENT_KEYS,
  isAnySelection,
  MODEL_MUREKA_9,
  MODEL_MUSIC_2_6,
  MODEL_MUSIC_3_0,
  MODEL_YINCHAO_V4,
  MOOD_OPTIONS,
  type MoodCategory,
  QUICK_GENRE_KEYS,
  QUICK_MOOD_KEYS,
  SCALE_KEYS,
  type StyleOption,
  styleKeysToApiValues,
  styleKeyToApiValue,
  TIME_SIGNATURE_KEYS,
  VOCAL_TONE_KEYS,
  VOICE_TYPE_KEYS,
  withoutAnySelection,
} from './musicStyles/vocabulary';
export {
  ALL_VOCAL_LANGUAGES,
  isVocalLanguageSupported,
  normalizeVocalLanguage,
  vocalLanguagesForModel,
} from './musicStyles/vocalLanguages';
