/** A name that works as a title, then couplets about it; " / " separates lines, "{}" is the word in the prompt. */
type Material = [name: string, ...couplets: string[]];

/** Something that people like songs about. */
export interface Theme {
  /** Finds it in a prompt, in simplified Chinese or English. */
  match: RegExp;
  /** In traditional characters: unlike the other way, these can be simplified one by one. */
  zh: Material;
  en: Material;
}

export type Themes = Record<string, Theme>;
