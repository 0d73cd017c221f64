import { LANGUAGE_NAMES } from '../languages';
import { cities } from './cities';
import { moments } from './moments';
import { nature } from './nature';
import { people } from './people';
import { places } from './places';
import { seasons } from './seasons';
import { sky } from './sky';
import type { Language, Theme } from './theme';
import { things } from './things';
import { travel } from './travel';

/** Specific themes precede those whose words they contain: "last train" comes before "train". */
export const THEMES = {
  ...travel,
  ...seasons,
  ...nature,
  ...people,
  ...moments,
  ...cities,
  ...places,
  ...things,
  ...sky,
};

/** Names are no themes: a cat called Biscuit doesn't make a song about food. */
const NAMES =
  /(?<=[我他她它猫狗宝字司店]叫|名叫|叫[做作])\p{Script=Han}{1,4}|(?<=女儿|儿子|宝宝|宝贝)小\p{Script=Han}|(?<=\b(?:named|called|name is) )\p{L}+|(?<=\p{L} )(?:Buddy|Lily|Rose|Daisy|Summer|Autumn|Dawn|Hope|Sunny|Skye?)\b/gu;

const blank = (text: string) => ' '.repeat(text.length);

export interface FoundTheme {
  id: string;
  theme: Theme;
  /** The word as it is in the prompt. */
  word: string;
}

/** The themes of a text in order of appearance. `simplified` has the same length as the text. */
export function findThemes(text: string, simplified: string): FoundTheme[] {
  let rest = simplified.replace(NAMES, blank);
  const found: (FoundTheme & { at: number })[] = [];
  for (const [id, theme] of Object.entries<Theme>(THEMES)) {
    const match = theme.match.exec(rest);
    if (!match) continue;
    const { index: at, 0: word } = match;
    found.push({ id, theme, at, word: text.slice(at, at + word.length) });
    rest = rest.replace(new RegExp(theme.match, 'gi'), blank);
  }
  return found.sort((a, b) => a.at - b.at);
}

/** A single character is too short for a song's title. */
const canName = (language: Language, word: string): boolean =>
  word.length > 1 && /\p{Script=Han}/u.test(word) === (language === 'zh');

/** The theme's couplets, and its name or the user's own word for it. */
export function materialOf({ theme, word: written }: FoundTheme, language: Language) {
  const word = theme.wordIn?.(language, written) ?? written;
  const [usualName, ...couplets] = theme[language];
  const namesItself = couplets.some((couplet) => couplet.includes('{}')) && canName(language, word);
  const name = namesItself ? word : usualName;
  return { name, couplets: couplets.map((couplet) => couplet.replace('{}', name)) };
}

/** Names such as Leo, which can be sung in any language. */
export const properNames = (prompt: string): string[] =>
  (prompt.match(/(?<=[^.!?\s] )\p{Lu}\p{Ll}+(?!\p{L})/gu) ?? []).filter(
    (name) => !LANGUAGE_NAMES.test(name) && findThemes(name, name).length === 0,
  );
