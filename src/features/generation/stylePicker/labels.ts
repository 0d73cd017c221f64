import {
  ANY_STYLE_VALUE,
  type StyleOption,
  styleKeyToApiValue,
  styleLabel,
} from '@/services/music/musicStyles/vocabulary';
import { FALLBACK_LANGUAGE, isEnglish } from '@/texts/languages';

/** A text of the style vocabulary, which is at hand in every language. */
export const vocabularyText = (key: string, language: string): string =>
  styleLabel(key, language) ?? styleLabel(key, FALLBACK_LANGUAGE) ?? key;

/** The name of a selection's value. The user's own word is its own name. */
export function optionLabel(value: string, language: string): string {
  if (value === ANY_STYLE_VALUE) return vocabularyText('any', language);
  return styleKeyToApiValue(value) === value ? value : vocabularyText(value, language);
}

export interface ChipOption {
  value: string;
  label: string;
  /** Follows in smaller type. */
  secondLabel?: string;
  /** A mood's category. */
  tint?: string;
}

export const plainOption = (value: string, language: string): ChipOption => ({
  value,
  label: optionLabel(value, language),
});

/** Pairs a label with its English one; the English interface shows that alone. */
export function withEnglish(option: ChipOption, english: string, language: string): ChipOption {
  if (isEnglish(language)) return { ...option, label: english };
  return option.label === english ? option : { ...option, secondLabel: english };
}

export const bilingualOption = (value: string, language: string): ChipOption =>
  withEnglish(plainOption(value, language), optionLabel(value, 'en'), language);

/** The any chip, then the moods with their tints. */
export const moodOptions = (moods: readonly StyleOption[], language: string): ChipOption[] => [
  plainOption(ANY_STYLE_VALUE, language),
  ...moods.map(({ key, category }) => ({ ...plainOption(key, language), tint: category })),
];
