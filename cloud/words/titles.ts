import { shuffled } from '../media/random';
import type { Language } from './themes/theme';

const MAX_LENGTH = { zh: 10, en: 36 };
const SMALL_WORDS = /^(?:an?|the|of|in|on|at|to|and|or|for|with|from|by|as|but)$/i;

/** Begins a phrase that says little without the one before. */
const REFERENCE = /^(?:[他她它]|(?:he|she|it|they|who|that|which|where|when|while|because|until)[ ’])/i;

export const capitalized = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

export const titleCase = (text: string) =>
  text
    .split(' ')
    .map((word, index) => (index > 0 && SMALL_WORDS.test(word) ? word.toLowerCase() : capitalized(word)))
    .join(' ');

/** One of the user's own phrases, or the song's subject. */
export function titleOf(
  phrases: string[],
  names: string[],
  language: Language,
  random: () => number,
): string {
  const short = phrases
    .slice(0, 2)
    .filter((phrase) => phrase.length <= MAX_LENGTH[language] && !REFERENCE.test(phrase));
  const [first, second] = names;
  const bare = first?.replace(/^(?:the|an?|my) /, '');
  const patterns = {
    zh: second ? [`${first}和${second}`] : [`寫給${first}`, `關於${first}`],
    en: second ? [`${first} and ${second}`] : [`Song for ${first}`, `Dear ${bare}`],
  };
  const title = shuffled(short.length > 0 || !first ? short : patterns[language], random)[0] ?? phrases[0]!;
  return language === 'zh' ? title : titleCase(title);
}
