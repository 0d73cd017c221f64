import type { JsonRecord } from '@/lib/values';
import { isAnyStyle, splitStyles, styleEntries, styleText } from './styleTexts';
import { toStyleKey } from './tags';
import {
  ANY_STYLE_VALUE,
  GENRE_KEYS,
  GROOVE_KEYS,
  INSTRUMENT_KEYS,
  MOOD_OPTIONS,
  SCALE_KEYS,
  styleKeyToApiValue,
  TIME_SIGNATURE_KEYS,
  VOCAL_TONE_KEYS,
  VOICE_TYPE_KEYS,
} from './vocabulary';
import { detectLyricsLanguage, isCustomLanguage, storedVocalLanguage } from './vocalLanguages';

/** The style part of the AI music form. A selection holds keys and the user's own words, or only "__any__". */
export interface MusicFormState {
  selectedGenres: string[];
  selectedMoods: string[];
  selectedGrooves: string[];
  selectedInsts: string[];
  customGenres: string[];
  customMoods: string[];
  customGrooves: string[];
  customInsts: string[];
  durationMode: 'any' | 'specify';
  durationMin: number;
  durationSec: number;
  bpmMode: 'any' | 'specify';
  bpm: number;
  scale: string;
  timeSig: string;
  voiceType: string;
  customVoiceTypes: string[];
  tone: string;
  vocalLang: string;
  vocalLangManual: boolean;
  customLangs: string[];
  instDesc: string;
}

const MOOD_KEYS = MOOD_OPTIONS.map(({ key }) => key);

/** The key of a stored value, preferably one of `list`, since "Latin" is both a genre and a groove. */
function keyWithin(list: readonly string[], text: string): string {
  const wanted = text.toLowerCase();
  return (
    list.find((key) => key === text || styleKeyToApiValue(key).toLowerCase() === wanted) ?? toStyleKey(text)
  );
}

function keyOrOwnWord(list: readonly string[], value: unknown): string {
  const text = styleText(value);
  if (isAnyStyle(text)) return ANY_STYLE_VALUE;
  const key = keyWithin(list, text);
  return list.includes(key) ? key : text;
}

function selection(
  entries: readonly string[],
  list: readonly string[],
  limit = Number.POSITIVE_INFINITY,
): string[] {
  const keys = [...new Set(entries.map((entry) => keyOrOwnWord(list, entry)))].slice(0, limit);
  return keys.length > 0 ? keys : [ANY_STYLE_VALUE];
}

const asEntries = (value: unknown): string[] => styleEntries(Array.isArray(value) ? value : [value]);

const ownWords = (selected: readonly string[], list: readonly string[]): string[] =>
  selected.filter((entry) => entry !== ANY_STYLE_VALUE && !list.includes(entry));

const scaleKey = (value: unknown): string => {
  const key = keyWithin(SCALE_KEYS, styleText(value));
  return (SCALE_KEYS as readonly string[]).includes(key) ? key : ANY_STYLE_VALUE;
};

const timeSignature = (value: unknown): string => {
  const text = styleText(value);
  return (TIME_SIGNATURE_KEYS as readonly string[]).includes(text) ? text : ANY_STYLE_VALUE;
};

const ANY_TEMPO = { bpmMode: 'any', bpm: 92 } as const;

function tempo(value: unknown): Pick<MusicFormState, 'bpmMode' | 'bpm'> {
  const text = styleText(value).replace(/\s*bpm$/i, '');
  const bpm = isAnyStyle(text) ? Number.NaN : Math.round(Number(text));
  return bpm >= 40 && bpm <= 200 ? { bpmMode: 'specify', bpm } : ANY_TEMPO;
}

const ANY_LENGTH = { durationMode: 'any', durationMin: 3, durationSec: 0 } as const;

function length(value: unknown): Pick<MusicFormState, 'durationMode' | 'durationMin' | 'durationSec'> {
  const text = styleText(value);
  if (isAnyStyle(text)) return ANY_LENGTH;
  const clock = /^(\d{1,2}):([0-5]\d)$/.exec(text);
  const exact = clock ? Number(clock[1]) * 60 + Number(clock[2]) : Number(text);
  if (!(exact >= 10 && exact <= 360)) return ANY_LENGTH;
  const seconds = Math.round(exact);
  return { durationMode: 'specify', durationMin: Math.floor(seconds / 60), durationSec: seconds % 60 };
}

function language(
  style: JsonRecord,
  defaultLanguage: string,
): Pick<MusicFormState, 'vocalLang' | 'vocalLangManual' | 'customLangs'> {
  const named = styleText(style.vocalLang);
  const isNamed = !isAnyStyle(named);
  const vocalLang = isNamed
    ? storedVocalLanguage(named)
    : (detectLyricsLanguage(styleText(style.lyrics)) ?? defaultLanguage);
  return {
    vocalLang,
    vocalLangManual: isNamed,
    customLangs: isCustomLanguage(vocalLang) ? [vocalLang] : [],
  };
}

/** The form filled in with the style of a song, to make another one like it. */
export function styleToMusicFormState(style: JsonRecord, defaultLanguage: string): MusicFormState {
  const selectedGenres = selection(splitStyles(style.genre), GENRE_KEYS, 2);
  const selectedMoods = selection(asEntries(style.moods), MOOD_KEYS, 3);
  const selectedGrooves = selection(asEntries(style.grooves), GROOVE_KEYS, 3);
  const selectedInsts = selection(asEntries(style.instruments), INSTRUMENT_KEYS, 8);
  const voiceType =
    style.isInstrumental === true ? 'instrumental' : keyOrOwnWord(VOICE_TYPE_KEYS, style.vocalType);
  return {
    selectedGenres,
    selectedMoods,
    selectedGrooves,
    selectedInsts,
    customGenres: ownWords(selectedGenres, GENRE_KEYS),
    customMoods: ownWords(selectedMoods, MOOD_KEYS),
    customGrooves: ownWords(selectedGrooves, GROOVE_KEYS),
    customInsts: ownWords(selectedInsts, INSTRUMENT_KEYS),
    ...length(style.duration),
    ...tempo(style.bpm),
    scale: scaleKey(style.scale),
    timeSig: timeSignature(style.timeSig),
    voiceType,
    customVoiceTypes: ownWords([voiceType], VOICE_TYPE_KEYS),
    tone: keyOrOwnWord(VOCAL_TONE_KEYS, style.vocalTone),
    ...language(style, defaultLanguage),
    instDesc: styleText(style.instDesc).slice(0, 200),
  };
}

const anyOrSame = (value: unknown): unknown => (isAnyStyle(styleText(value)) ? ANY_STYLE_VALUE : value);

/** The fields of a saved form whose values are converted to keys. The others stay unchanged. */
const SAVED_FIELDS: Record<string, (value: unknown) => unknown> = {
  selectedGenres: (value) => selection(asEntries(value), GENRE_KEYS),
  selectedMoods: (value) => selection(asEntries(value), MOOD_KEYS),
  selectedGrooves: (value) => selection(asEntries(value), GROOVE_KEYS),
  selectedInsts: (value) => selection(asEntries(value), INSTRUMENT_KEYS),
  scale: scaleKey,
  timeSig: timeSignature,
  voiceType: anyOrSame,
  tone: anyOrSame,
};

/** Reads a form that was saved on the device. Older versions saved labels instead of keys. */
export function normalizeMusicFormState<State extends object>(state: State): State {
  const normalized: JsonRecord = { ...(state as JsonRecord) };
  for (const [field, normalize] of Object.entries(SAVED_FIELDS)) {
    if (normalized[field] !== undefined) normalized[field] = normalize(normalized[field]);
  }
  return normalized as State;
}
