/** The languages that songs and stories are fully written in. */
export type Language = 'zh' | 'en';

/**
 * A name that works as a title, followed by couplets; " / " separates lines, "{}" is the word from the
 * prompt.
 */
type Material = [name: string, ...couplets: string[]];

/** A common subject of songs. */
export interface Theme {
  /** Matches a prompt in simplified Chinese or English. */
  match: RegExp;
  /** Translates the word from the prompt, if that is possible. */
  wordIn?(language: Language, word: string): string;
  /**
   * In traditional characters, which can be converted to simplified ones one by one, but not the other way
   * round.
   */
  zh: Material;
  en: Material;
}

export type Themes = Record<string, Theme>;
