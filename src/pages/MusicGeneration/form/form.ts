/*
 * Defines the form's state with its defaults, and the rules that bring any version of it into a
 * consistent shape. A stored form passes through restoreForm, which normalizes the style, fills
 * gaps from the defaults, translates the model's name and then hands over to reconcileForm. That
 * last step settles the fields that depend on each other, such as mode, voice, model and language.
 */
import { clamp } from '@/lib/numbers';
import { asRecord, type JsonRecord } from '@/lib/values';
import { type MusicFormState, normalizeMusicFormState } from '@/services/music/musicStyles/formState';
import { ANY_STYLE_VALUE, VOICE_TYPE_KEYS } from '@/services/music/musicStyles/vocabulary';
import { isVocalLanguageSupported } from '@/services/music/musicStyles/vocalLanguages';
import { isEnglish } from '@/texts/languages';
import { MUSIC_MODEL_NAMES, MUSIC_MODELS, type MusicModelName } from './models';

export type CreationMode = 'simple' | 'pro';
export type LyricsVersion = 'v0' | 'v1' | 'v2';

/** The whole form: the style, which other screens can set, and the fields that only this page uses. */
export interface MusicForm extends MusicFormState {
  creationMode: CreationMode;
  musicModel: MusicModelName;
  /**
   * Saved with the form so that storedModel can tell which meaning a stored "m2" has.
   */
  musicModelSchema: 2;
  prompt: string;
  lyrics: string;
  /** Always "manual" while there are lyrics. */
  lyricsMode: 'ai' | 'manual';
  /** The lyrics are the AI's, unchanged. */
  lyricsGeneratedByAi: boolean;
  /** The song's title is the one that came with AI lyrics. */
  titleGeneratedByAi: boolean;
}

export const MIN_PROMPT_LENGTH = 8;
export const MAX_PROMPT_LENGTH = 400;
export const MAX_TITLE_LENGTH = 40;
export const MAX_INST_DESC_LENGTH = 200;
/**
 * The initial count also replaces a stored value that is 0 or not a number.
 */
export const SONG_COUNT = { min: 1, max: 4, initial: 2 };
export const TEMPO_BPM = { min: 40, max: 200 };

/** The cards of the pro form. */
export const SECTION = { genre: 1, mood: 2, rhythm: 3, instruments: 4, vocal: 5, description: 6 };

/**
 * Also serves as the pattern for stored forms: overDefaults keeps only the fields listed here and
 * compares each stored type with the default's type. A field missing here would be lost on
 * restoring.
 */
export const DEFAULT_FORM: MusicForm = {
  creationMode: 'simple',
  musicModel: 'm1',
  musicModelSchema: 2,
  selectedGenres: [ANY_STYLE_VALUE],
  selectedMoods: [ANY_STYLE_VALUE],
  selectedGrooves: [ANY_STYLE_VALUE],
  selectedInsts: [ANY_STYLE_VALUE],
  durationMode: 'any',
  durationMin: 3,
  durationSec: 0,
  bpmMode: 'any',
  bpm: 92,
  scale: ANY_STYLE_VALUE,
  timeSig: ANY_STYLE_VALUE,
  voiceType: ANY_STYLE_VALUE,
  tone: ANY_STYLE_VALUE,
  vocalLang: 'cn',
  vocalLangManual: false,
  prompt: '',
  lyrics: '',
  lyricsMode: 'ai',
  lyricsGeneratedByAi: false,
  titleGeneratedByAi: false,
  customGenres: [],
  customMoods: [],
  customGrooves: [],
  customInsts: [],
  customLangs: [],
  customVoiceTypes: [],
  instDesc: '',
};

export const isInstrumental = ({ voiceType }: MusicForm): boolean => voiceType === 'instrumental';

/**
 * The model is a separate parameter, so a caller can ask about one that the form hasn't selected.
 */
export const supportsLanguage = (model: MusicModelName, form: MusicForm): boolean =>
  isVocalLanguageSupported(MUSIC_MODELS[model].languageCode, form.creationMode, form.vocalLang);

/** Applies the rules between fields; every change of the form passes through here. */
export function reconcileForm(form: MusicForm, uiLanguage: string): MusicForm {
  // Simple mode accepts only the built-in voices; a custom one falls back to "no preference".
  const keepsVoice = form.creationMode === 'pro' || VOICE_TYPE_KEYS.some((key) => key === form.voiceType);
  // A language that wasn't picked by hand follows the interface. If the model doesn't support a
  // picked one, the flag is cleared too, so switching back to the earlier model doesn't restore
  // the choice.
  const keepsLanguage = form.vocalLangManual && supportsLanguage(form.musicModel, form);
  const defaultLanguage = isEnglish(uiLanguage) ? 'en' : 'cn';
  return {
    ...form,
    voiceType: keepsVoice ? form.voiceType : ANY_STYLE_VALUE,
    vocalLang: keepsLanguage ? form.vocalLang : defaultLanguage,
    vocalLangManual: keepsLanguage,
    lyricsMode: form.lyrics.trim() ? 'manual' : form.lyricsMode,
  };
}

/** Before schema 2 there were two models, and "m2" named the one that is "m3" now. */
function storedModel({ musicModel, musicModelSchema }: JsonRecord): MusicModelName {
  // In an old form, any name other than "m2" opens as m1, even a missing one.
  if (musicModelSchema !== 2) return musicModel === 'm2' ? 'm3' : 'm1';
  return MUSIC_MODEL_NAMES.find((name) => name === musicModel) ?? 'm1';
}

/** The stored values, with defaults for those that are missing or of another type. */
export function overDefaults<Shape extends object>(defaults: Shape, stored: JsonRecord): Shape {
  // Walking through the defaults, not the stored record, leaves out unknown fields.
  const entries = Object.entries(defaults).map(([field, fallback]) => {
    const value = stored[field];
    // One entry that isn't a string rejects the whole list. Otherwise only the type is compared,
    // so a wrong string gets through and restoreForm has to narrow the mode and the model itself.
    const fits = Array.isArray(fallback)
      ? Array.isArray(value) && value.every((entry) => typeof entry === 'string')
      : typeof value === typeof fallback;
    return [field, fits ? value : fallback];
  });
  return Object.fromEntries(entries);
}

export function restoreForm(json: unknown, uiLanguage: string): MusicForm {
  const stored = normalizeMusicFormState(asRecord(json));
  const form = overDefaults(DEFAULT_FORM, stored);
  const creationMode = form.creationMode === 'pro' ? 'pro' : 'simple';
  const hasLyrics = form.lyrics.trim() !== '';
  // The model is read from the stored record, not from the filled form, where a missing schema
  // would already be 2 and an old "m2" would no longer become m3. The stored lyricsMode is
  // ignored: it starts as "ai", and reconcileForm makes it "manual" if there are lyrics.
  const restored: MusicForm = {
    ...form,
    creationMode,
    musicModel: storedModel(stored),
    musicModelSchema: 2,
    lyricsMode: 'ai',
    lyricsGeneratedByAi: hasLyrics && form.lyricsGeneratedByAi,
  };
  return reconcileForm(restored, uiLanguage);
}

/**
 * The fallback applies before the clamp, so 0 gives 2 and not 1, while -3 gives 1 and 7 gives 4.
 */
export const songCountOf = (value: unknown): number =>
  clamp(Math.trunc(Number(value)) || SONG_COUNT.initial, SONG_COUNT.min, SONG_COUNT.max);

export const lyricsVersionsOf = (mode: CreationMode): LyricsVersion[] =>
  mode === 'pro' ? ['v0', 'v1', 'v2'] : ['v0', 'v1'];
