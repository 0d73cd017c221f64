import {
  ANY_STYLE_VALUE,
  type StyleOption,
  styleKeyToApiValue,
  styleLabel,
} from '@/services/music/musicStyles/vocabulary';
import { FALLBACK_LANGUAGE, isEnglish } from '@/texts/languages';

/** A label of the style vocabulary, which is bundled in every language. */
export const vocabularyText = (key: string, language: string): string =>
  styleLabel(key, language) ?? styleLabel(key, FALLBACK_LANGUAGE) ?? key;

/** The label of a selected value. A word that the user has added is its own label. */
export function optionLabel(value: string, language: string): string {
  if (value === ANY_STYLE_VALUE) return vocabularyText('any', language);
  return styleKeyToApiValue(value) === value ? value : vocabularyText(value, language);
}

export interface ChipOption {
  value: string;
  label: string;
  /** Shown after the label, in smaller type. */
  secondLabel?: string;
  /** The mood's category, which sets the colour. */
  tint?: string;
}

export const plainOption = (value: string, language: string): ChipOption => ({
  value,
  label: optionLabel(value, language),
});

/** Adds the English label as the second one; in English, shows only that. */
export function withEnglish(option: ChipOption, english: string, language: string): ChipOption {
  if (isEnglish(language)) return { ...option, label: english };
  return option.label === english ? option : { ...option, secondLabel: english };
}

export const bilingualOption = (value: string, language: string): ChipOption =>
  withEnglish(plainOption(value, language), optionLabel(value, 'en'), language);

/** The "any" chip, followed by the moods with their colours. */
export const moodOptions = (moods: readonly StyleOption[], language: string): ChipOption[] => [
  plainOption(ANY_STYLE_VALUE, language),
  ...moods.map(({ key, category }) => ({ ...plainOption(key, language), tint: category })),
];
