import { type FurName, furs } from './figures/drawings/animals';
import type { Age, Sex } from './figures/drawings/looks';
import { type FigureName, isFigure, isPerson } from './figures/figures';
import { type FinishName, finishes } from './finishes';
import { type Hour, palettes } from './palettes';
import { type PlaceName, places } from './places/places';
import { type SightName, sights } from './sights';
import { readTint, type Tint } from './tint';
import { type WeatherName, weathers } from './weather';
import { type ToneName, tones } from './wording';

/** One kind of thing in an image. */
export interface Subject {
  name: FigureName;
  count: number;
  tone?: ToneName;
  /** Of people. */
  sex?: Sex;
  age?: Age;
  /** Whether a thing lies on a small table beside somebody. */
  isServed?: boolean;
}

/** What an image shows, as far as the words determine it. */
export interface Motif {
  /** Colours of a reference image: dark, middle, light and the strongest. */
  tint?: Tint;
  /** Of all animals, in older seeds. */
  fur?: FurName;
  figures: Subject[];
  place?: PlaceName;
  hour?: Hour;
  weather?: WeatherName;
  /** What is in the sky. */
  sights: SightName[];
  /** Whether the weather stays outside the windows; in older seeds it comes in. */
  isSheltered?: boolean;
  finish?: FinishName;
  /** The names of what must not be there. */
  unwanted: string[];
  /** The names of what was taken out of the finished image. */
  removed?: string[];
}

/** The names that older stored seeds begin with. */
const aliases: Record<string, string> = {
  hills: 'mountains',
  city: 'rooftop',
  planet: 'space',
  ribbons: 'waves',
  sunset: 'dusk',
  morning: 'dawn',
  moonlight: 'night',
};

const MAX_KINDS = 3;
const MAX_SUBJECTS = 4;
export const MAX_COUNT = 12;

export function firstOf(subjects: Subject[]): Subject[] {
  const kinds = [...new Set(subjects.map(({ name }) => name))].slice(0, MAX_KINDS);
  return subjects.filter(({ name }) => kinds.includes(name)).slice(0, MAX_SUBJECTS);
}

/** The first of the names that belongs to each table, and everything in the sky. */
export function settingOf(names: string[]): Pick<Motif, 'place' | 'hour' | 'weather' | 'sights' | 'finish'> {
  const all = <Name extends string>(table: Record<Name, unknown>) =>
    names.filter((name): name is Name => Object.hasOwn(table, name));
  return {
    place: all(places)[0],
    hour: all(palettes)[0],
    weather: all(weathers)[0],
    sights: all(sights),
    finish: all(finishes)[0],
  };
}

// In a seed, a figure is followed by its number, its colour and more: "cat-x3-xwhite", "person-xwoman-xold". A name
// after "no" is unwanted.

const properties: Record<string, Partial<Subject>> = {
  woman: { sex: 'woman' },
  man: { sex: 'man' },
  child: { age: 'child' },
  young: { age: 'young' },
  old: { age: 'old' },
  served: { isServed: true },
};

export const writeFigures = (subjects: Subject[]): string[] =>
  subjects.flatMap(({ name, count, tone, sex, age, isServed }) => [
    name,
    ...[count > 1 && count, tone, sex, age, isServed && 'served'].filter(Boolean).map((word) => `x${word}`),
  ]);

export function readFigures(seed: string): Subject[] {
  const subjects: Subject[] = [];
  for (const word of seed.split('-')) {
    const last = subjects.at(-1);
    const property = word.slice(1);
    if (isFigure(word)) subjects.push({ name: word, count: 1 });
    else if (!last || !word.startsWith('x')) continue;
    else if (Object.hasOwn(tones, property)) last.tone = property as ToneName;
    else if (Object.hasOwn(properties, property)) Object.assign(last, properties[property]);
    else if (/^\d+$/.test(property)) last.count = Math.min(MAX_COUNT, Number(property));
  }
  return firstOf(subjects);
}

/** The words of a seed that describe the motif. */
export function writeMotif({
  figures,
  place,
  hour,
  weather,
  sights,
  isSheltered,
  finish,
  unwanted,
}: Motif): string[] {
  const setting = [place, hour, weather, ...sights, isSheltered && 'sheltered', finish];
  const names = setting.filter(Boolean) as string[];
  return [...writeFigures(figures), ...new Set(names), ...unwanted.map((name) => `no${name}`)];
}

// What follows "without" was taken out of the image, which otherwise stays as it was.
const REMOVED = /-without-(.*?)(?=--|$)/;

/** The seed of the image from which nothing was taken out. */
export const originalOf = (seed: string): string => seed.replace(REMOVED, '');

/** The seed of the same image without what the names stand for. */
export function seedWithout(seed: string, names: string[]): string {
  const [scene, ...shot] = originalOf(seed).split('--');
  const removed = [...(REMOVED.exec(seed)?.slice(1) ?? []), ...names];
  return [`${scene}-without-${removed.join('-')}`, ...shot].join('--');
}

/** Whether somebody or something was taken out. Who carries a thing stays. */
export const isRemoved = (subject: Subject, removed: string[] = []): boolean =>
  isPerson(subject.name)
    ? removed.some((name) => name === 'person' || name === 'couple') &&
      !(subject.sex && removed.includes(subject.sex === 'man' ? 'woman' : 'man'))
    : removed.includes(subject.name);

/** The motif that a seed like "cat-room-rain-7" names. */
export function readSeed(seed: string): Motif {
  const removed = REMOVED.exec(seed)?.[1]?.split('-');
  const all = originalOf(seed)
    .split('-')
    .map((word) => aliases[word] ?? word);
  const unwanted = all.filter((word) => /^no./.test(word) && !isFigure(word)).map((word) => word.slice(2));
  const words = all.filter((word) => !unwanted.includes(word));
  return {
    ...settingOf(words),
    isSheltered: words.includes('sheltered'),
    figures: readFigures(words.join('-')),
    fur: words.find((word): word is FurName => Object.hasOwn(furs, word)),
    tint: readTint(seed),
    unwanted,
    removed,
  };
}
