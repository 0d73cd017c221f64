import type { TextEntry, UiLanguage } from '@/texts/languages';
import { moodTexts, musicStyleTexts } from '@/texts/musicStyles';

/** The styles that songs are made of: keys for the forms, values for the music service, labels for people. */

/** Means "no choice" in every selection. */
export const ANY_STYLE_VALUE = '__any__';

export const GENRE_KEYS = [
  'genre_pop',
  'genre_rock',
  'genre_hiphop',
  'genre_rnb',
  'genre_soul',
  'genre_chinese',
  'genre_folk',
  'genre_funk',
  'genre_electronic',
  'genre_trap',
  'genre_edm',
  'genre_disco',
  'genre_synthwave',
  'genre_lofi',
  'genre_ambient',
  'genre_jazz',
  'genre_blues',
  'genre_classical',
  'genre_score',
  'genre_country',
  'genre_indie',
  'genre_metal',
  'genre_punk',
  'genre_reggae',
  'genre_latin',
  'genre_kpop',
] as const;

export const QUICK_GENRE_KEYS = [
  'genre_pop',
  'genre_rock',
  'genre_hiphop',
  'genre_rnb',
  'genre_chinese',
  'genre_folk',
  'genre_electronic',
  'genre_lofi',
  'genre_jazz',
  'genre_score',
] as const satisfies readonly (typeof GENRE_KEYS)[number][];

type MoodCategory = 'warm' | 'cool' | 'dream' | 'epic' | 'sexy' | 'dark' | 'calm' | 'scene';

const MOODS_BY_CATEGORY: Record<MoodCategory, string> = {
  warm: 'healing joyful romantic hopeful passionate uplifting energetic gentle playful',
  cool: 'melancholy lonely heartbreak brooding nostalgic bittersweet anxious rainy',
  dream: 'dreamy mysterious ethereal flirty languid night',
  epic: 'stirring epic grand tense confident angry',
  sexy: 'sensual party',
  dark: 'dark rebellious suspenseful',
  calm: 'focus relaxed peaceful',
  scene: 'late_night cafe commute city_neon seaside roadtrip campus sunset',
};

const withPrefix = (prefix: string, names: string): string[] =>
  names.split(' ').map((name) => `${prefix}_${name}`);

export const QUICK_MOOD_KEYS: readonly string[] = withPrefix(
  'mood',
  'healing joyful romantic hopeful energetic melancholy anxious rainy dreamy mysterious epic confident party ' +
    'rebellious focus relaxed late_night cafe city_neon seaside roadtrip sunset',
);

export const GROOVE_KEYS: readonly string[] = withPrefix(
  'groove',
  'four syncopated swing shuffle halftime doubletime bossa funk trap dnb reggae latin marching boombap triplet ' +
    'breakbeat polyrhythm pocket free',
);

export const INSTRUMENT_KEYS: readonly string[] = withPrefix(
  'inst',
  'piano epiano synth organ acoustic eguitar bass violin cello harp strings drums edrums percussion 808 marimba ' +
    'sax flute trumpet clarinet harmonica brass guzheng erhu pipa dizi suona vocalpad pad',
);

export const VOCAL_TONE_KEYS: readonly string[] = withPrefix(
  'tone',
  'crystal warm husky airy magnetic breathy smoky powerful tender dramatic lazy fresh rich delicate androgynous ' +
    'soaring',
);

export const SCALE_KEYS = ['major', 'minor', 'pentatonic', 'blues_scale'] as const;
export const TIME_SIGNATURE_KEYS = ['3/4', '4/4', '6/8', '7/8'] as const;
export const VOICE_TYPE_KEYS = ['female', 'male', 'child', 'instrumental'] as const;

export const MODEL_YINCHAO_V4 = 'yinchao-v4.0';
export const MODEL_MUSIC_2_6 = 'music-2.6';
export const MODEL_MUSIC_3_0 = 'music-3.0';
export const MODEL_MUREKA_9 = 'mureka-9';

const labels: Record<string, TextEntry> = musicStyleTexts;

export const isStyleKey = (text: string): boolean => Object.hasOwn(labels, text);

export const styleLabel = (key: string, language: string): string | undefined =>
  isStyleKey(key) ? labels[key]![language as UiLanguage] : undefined;

let keysByLabel: Map<string, string> | undefined;

/** The key whose English label this is, whatever its case. */
export function styleKeyOfLabel(label: string): string | undefined {
  if (!keysByLabel) {
    keysByLabel = new Map();
    for (const [key, { en }] of Object.entries(labels)) {
      const text = en?.toLowerCase();
      if (text && !keysByLabel.has(text)) keysByLabel.set(text, key);
    }
  }
  return keysByLabel.get(label.toLowerCase());
}

export interface StyleOption {
  key: string;
  apiValue: string;
  category?: MoodCategory;
}

const optionKeys = new Set<string>([
  ...GENRE_KEYS,
  ...Object.keys(moodTexts),
  ...GROOVE_KEYS,
  ...INSTRUMENT_KEYS,
  ...VOCAL_TONE_KEYS,
  ...SCALE_KEYS,
]);

/** The music service's value for the option, which is also its English label. */
export const styleKeyToApiValue = (key: string): string =>
  optionKeys.has(key) ? (styleLabel(key, 'en') ?? key) : key;

export const MOOD_OPTIONS: readonly StyleOption[] = Object.entries(MOODS_BY_CATEGORY).flatMap(
  ([category, names]) =>
    withPrefix('mood', names).map((key) => ({
      key,
      apiValue: styleKeyToApiValue(key),
      category: category as MoodCategory,
    })),
);

export const withoutAnySelection = (keys: readonly string[]): string[] =>
  keys.filter((key) => key !== ANY_STYLE_VALUE);

/** @public Whether the selection means "no choice"; the counterpart of `withoutAnySelection`. */
export const isAnySelection = (keys: readonly string[]): boolean =>
  keys.length === 0 || (keys.length === 1 && keys[0] === ANY_STYLE_VALUE);

export const styleKeysToApiValues = (keys: readonly string[]): string[] =>
  withoutAnySelection(keys).map(styleKeyToApiValue).filter(Boolean);
