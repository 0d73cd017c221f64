import type { Cut } from '../../../media/painting/figures/drawings/looks';
import { isPerson, rowOf } from '../../../media/painting/figures/figures';
import { writeFigures } from '../../../media/painting/motif';
import { type Hero, heroesOf } from '../../../media/painting/vocabulary';
import { seededRandom, shuffled } from '../../../media/random';
import type { Language } from '../../../records/mv/branchRequests';
import { simplify } from '../../../words/script';
import { capitalized } from '../../../words/titles';
import { inLanguage, LEADS, TRAITS } from './material';

/** One of "两个女孩"; "the cow", if the brief says "his cow". */
function nameOf({ phrase, count }: Hero): string {
  const isEnglish = /^[a-z]/i.test(phrase);
  if (count > 1)
    return isEnglish
      ? `one of ${phrase.toLowerCase()}`
      : phrase.replace(
          /^[^\s]*?([只隻个個位名条條头頭匹群])/,
          (_, unit) => `其中一${unit === '群' ? '个' : unit}`,
        );
  return isEnglish && !/^(?:an?|the|one) /i.test(phrase) ? `the ${phrase}` : phrase;
}

/** Describes the main characters: those whom the brief names, then others. */
export function describeLeads(
  brief: string,
  language: Language,
  count: number,
  storyIndex: number,
): string[] {
  const say = inLanguage(language);
  const heroes = heroesOf(brief).flatMap((hero) => Array.from({ length: hero.count }, () => nameOf(hero)));
  return Array.from({ length: count }, (_, index) => {
    const [hero, turn] = [heroes[index], storyIndex + index];
    if (!hero) return say(LEADS[turn % LEADS.length]!);
    return capitalized(hero) + say(['，', '，', ', ']) + say(TRAITS[turn % TRAITS.length]!);
  });
}

const haircuts: [Cut, RegExp][] = [
  ['long', /长发|long hair/i],
  ['short', /短发|short hair/i],
  ['bob', /齐肩|\bbob\b/i],
  ['knot', /发髻|\b(?:knot|bun)\b/i],
  ['tail', /马尾|ponytail/i],
  ['curls', /卷发|\bcurl/i],
];
/** A lead of a kind with random colours keeps one of these. */
const furs = ['ginger', 'white', 'grey', 'brown'] as const;

/** The seed of the look sheet for a description; `id` distinguishes those with the same text. */
export function lookSheetSeed(description: string, id: string): string {
  const haircut = haircuts.find(([, words]) => words.test(simplify(description)))?.[0];
  const [hero] = heroesOf(description);
  const fur = hero && rowOf(hero.name)?.hasRandomColour ? shuffled(furs, seededRandom(id))[0] : undefined;
  return [
    ...(haircut && (!hero || isPerson(hero.name)) ? [haircut] : []),
    ...writeFigures(hero ? [{ ...hero, count: 1, tone: hero.tone ?? fur }] : []),
    id,
  ].join('-');
}
