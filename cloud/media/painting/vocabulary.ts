import { simplify } from '../../words/script';
import { seededRandom } from '../random';
import { pick } from './canvas';
import { creatures } from './figures/creatures';
import type { Age, Sex } from './figures/drawings/looks';
import { type FigureName, isCreature, isFigure, isPerson, isRole, rowOf } from './figures/figures';
import { suggestions } from './meanings';
import { firstOf, MAX_COUNT, type Motif, type Subject, settingOf, writeMotif } from './motif';
import { indoors, openPlaces, type PlaceName, places, skyless } from './places/places';
import { type Tint, writeTint } from './tint';
import { type Mention, readMentions } from './wording';

const liesOnTable = (name: string) => rowOf(name)?.stands === 'table';
const isAlive = (name: string) => isCreature(name) || isPerson(name);
const isVehicle = (name: string) => rowOf(name)?.isVehicle === true;
const includedIn = (name: string) => rowOf(name)?.includes as FigureName | undefined;

const suggested: Record<string, string> = suggestions;
const vaguePlaces = Object.keys(suggested).filter((name) => Object.hasOwn(places, suggested[name]!));

const sexes: Sex[] = ['woman', 'man'];
const ages: Age[] = ['child', 'old', 'young'];

/** A thing that a text names, put together from all mentions that can mean it. */
type Told = Pick<Mention, 'name' | 'phrase' | 'tone' | 'count'> & Pick<Subject, 'sex' | 'age'>;

const differ = <Value>(one: Value | undefined, other: Value | undefined) =>
  one !== undefined && other !== undefined && one !== other;

/** Nobody calls an adult a child, but a girl can be a child. */
function differInAge(one: Age | undefined, other: Age | undefined): boolean {
  const isChild = (age: Age | undefined) => age === 'child';
  if (!isChild(one) && !isChild(other)) return differ(one, other);
  return ![one, other].every((age) => isChild(age) || age === 'young');
}

/** Of one kind, those that are listed, or have different colours, sexes or ages, are different things. */
function thingsIn(mentions: Mention[]): Told[] {
  const things: Told[] = [];
  for (const { name, phrase, tone, others, isAnother, isPlural, ...mention } of mentions) {
    const isSomebody = name === 'person';
    const sex = isSomebody ? sexes.find((word) => others.includes(word)) : undefined;
    const age = isSomebody ? (mention.age ?? ages.find((word) => others.includes(word))) : undefined;
    const count = mention.count ?? (isPlural && isAlive(name) && !rowOf(name)?.isGroup ? 3 : undefined);
    const earlier =
      !isAnother &&
      things.find(
        (one) =>
          one.name === name &&
          !differ(one.tone, tone) &&
          !differ(one.sex, sex) &&
          !(isSomebody && differInAge(one.age, age)),
      );
    if (earlier) {
      if (tone && phrase.length > earlier.phrase.length) earlier.phrase = phrase;
      earlier.tone ??= tone;
      earlier.count ??= count;
      earlier.sex ??= sex;
      earlier.age ??= age;
    } else things.push({ name, phrase, tone, count, sex, age });
  }
  return things;
}

const anyCreature = `(?:${Object.values(creatures)
  .map(({ words }) => words?.source)
  .join('|')})`;

/** Spells out who or what is meant. */
const paraphrases: [RegExp, string][] = [
  // A bear's mother is a bear.
  [new RegExp(`(?<=${anyCreature}子?)(?:妈妈|爸爸|宝宝|爷爷|奶奶|先生)`, 'gi'), ''],
  [new RegExp(`\\b(?:mother|mama|mom|father|papa|baby) (?=${anyCreature})`, 'gi'), ''],
  [/一家三口|三口之家/g, '爸爸、妈妈和一个孩子'],
  [
    /一家[四五六]口|四口之家|一家人|全家福?|\bfamily\b(?! of\b)(?: portrait| photo)?/gi,
    '爸爸、妈妈和两个孩子',
  ],
  [/老(?:夫妻|夫妇|两口)/g, '老先生和老太太'],
  [/\b(?:old|elderly) couple\b/gi, 'old man and an old woman'],
  [/北极(?=熊)/g, '白色的'],
  [/\bpolar (?=bear)/gi, 'white '],
  [/圣诞老[人公]公?/g, '穿红衣服的老爷爷'],
  [/\bsanta(?: claus)?\b/gi, 'old man in a red coat'],
  [/(?:[白天])鹅/g, '白色的鸭子'],
  [/\bswan/gi, 'white duck'],
  [/丹顶鹤|白鹭/g, '白色的鹤'],
  [/考拉|树袋熊/g, '灰色的熊'],
  [/\bkoalas?(?: bears?)?\b/gi, 'grey bear'],
  [/[山渔]村|村[庄子落]/g, '三座房子'],
  [/\bvillages?\b/gi, 'three houses'],
  [/母女/g, '妈妈和女儿'],
  [/母子/g, '妈妈和儿子'],
  [/父女/g, '爸爸和女儿'],
  [/父子/g, '爸爸和儿子'],
  [/\bfamily of (?:three|four|five)\b/gi, 'father, mother and two children'],
];

/** What a text names, by the names that seeds use. */
function mentionsIn(text: string): Mention[] {
  const spelledOut = paraphrases.reduce(
    (told, [pattern, everybody]) => told.replace(pattern, everybody),
    simplify(text).replace(/\b(?:nobody|no one|deserted|empty)\b|空荡荡/gi, 'no people,'),
  );
  const all = readMentions(spelledOut);
  const namesOf = (mentions: Mention[]) => [...new Set(mentions.map(({ name }) => name))];
  const excluded = namesOf(all.filter(({ isUnwanted }) => isUnwanted));
  const wanted = namesOf(all.filter(({ isUnwanted }) => !isUnwanted));
  const clarityOf = (name: string) =>
    Object.hasOwn(places, name) ? vaguePlaces.length : vaguePlaces.indexOf(name);
  const clearest = Math.max(...wanted.map(clarityOf));
  const isIdle = (name: string) => {
    // A chef can be at the sea, and there is sky above it.
    if (vaguePlaces.includes(name)) return clarityOf(name) < clearest;
    const meant = suggested[name] ?? '';
    // On a road, any vehicle will do, and a wolf can have friends.
    return isFigure(meant) && wanted.some(isPerson(meant) ? isAlive : isVehicle);
  };
  return all
    .filter(({ name }) => !excluded.includes(suggested[name] ?? '') && !isIdle(name))
    .map((one) => ({ ...one, name: suggested[one.name] ?? one.name }));
}

/** Who and what is drawn of the things that a text names. */
function castOf(told: Told[]): Subject[] {
  const names = [...new Set(told.map(({ name }) => name))];
  const superfluous = names.map(includedIn);
  const kinds = names.filter(isFigure).filter((name) => !superfluous.includes(name));
  const isCouple = names.includes('couple');
  const roles = kinds.filter(isRole);
  const isFable = kinds.some(isCreature) && !names.includes('person');
  // "Three girls in red are dancing" says of the girls how the dancers look, unless it speaks of others, too. Only
  // children join a couple.
  const everybody = told.filter(({ name, age }) => name === 'person' && (!isCouple || age === 'child'));
  const somebody = everybody.length === 1 && !isCouple ? everybody[0] : undefined;
  // A cat that reads is no reader, but a cat with a book; and nobody joins a couple that dances.
  const drawnAs = (name: FigureName) =>
    (isFable || isCouple) && (name === 'portrait' || isRole(name)) ? includedIn(name) : name;
  const isDrawn = (name: FigureName) => {
    if (name === 'person') return roles.length === 0 && !kinds.includes('portrait');
    // A bear that catches a fish stands on land.
    return (
      name !== 'fish' ||
      names.includes('underwater') ||
      kinds.every((other) => !isAlive(other) || rowOf(other)?.places.includes('underwater'))
    );
  };
  const isServed = (name: FigureName) => liesOnTable(name) && kinds.some(isAlive);
  const isBehind = (name: FigureName) => rowOf(name)?.isBackdrop || rowOf(name)?.stands === 'air';

  const toldSexes = sexes.filter((sex) => names.includes(sex));
  const figureOf = (name: FigureName, one: Told): Subject => {
    const isSomebody = isPerson(name);
    const { tone = isSomebody ? somebody?.tone : undefined, count = (isSomebody && somebody?.count) || 1 } =
      one;
    const isCrowd = name === 'couple' && count > 2;
    return {
      name: isCrowd ? 'person' : name,
      tone,
      count: rowOf(name)?.isGroup && !isCrowd ? 1 : Math.min(MAX_COUNT, count),
      sex: isSomebody && everybody.length < 2 && toldSexes.length === 1 ? toldSexes[0] : one.sex,
      age: isSomebody ? (one.age ?? somebody?.age) : undefined,
      isServed: isServed(name) || undefined,
    };
  };
  const drawn = kinds.filter(isDrawn).flatMap((kind) => {
    const name = drawnAs(kind);
    // A mother and a daughter who dance are two dancers.
    const isShared = everybody.length > 1 && roles.length === 1 && kind === roles[0];
    const those = isShared || kind === 'person' ? everybody : told.filter((one) => one.name === kind);
    return name ? those.map((one) => figureOf(name, one)) : [];
  });
  const rankOf = ({ name }: Subject) =>
    isBehind(name) ? 0 : isServed(name) || rowOf(name)?.isCentre ? 2 : 1;
  return firstOf(drawn).sort((a, b) => rankOf(a) - rankOf(b));
}

/** What a text describes, and whether it speaks of people, who aren't always among the figures. */
export function readText(text: string): Motif & { hasPeople: boolean } {
  const mentions = mentionsIn(text);
  const told = thingsIn(mentions.filter(({ isUnwanted }) => !isUnwanted));
  const names = [...new Set(told.map(({ name }) => name))];
  return {
    ...settingOf(names),
    figures: castOf(told),
    hasPeople: names.some(isPerson),
    unwanted: [...new Set(mentions.map(({ name }) => name))].filter((name) => !names.includes(name)),
  };
}

/** The figures without people: of these, only what they carry or ride is left. */
export const withoutPeople = (subjects: Subject[]): Subject[] =>
  subjects.flatMap((subject) => {
    if (!isPerson(subject.name)) return subject;
    const thing = includedIn(subject.name);
    return thing ? { name: thing, tone: subject.tone, count: 1, isServed: liesOnTable(thing) } : [];
  });

/** The figures that neither act nor show somebody, as they stand around. */
export const thingsAmong = (subjects: Subject[]): Subject[] =>
  withoutPeople(subjects)
    .filter(({ name }) => !isCreature(name))
    .map((subject) => ({ ...subject, isServed: liesOnTable(subject.name) }));

const anybody = /(?:^|[个位])人$|我$|\b(?:people|persons?|somebody|someone|me|I)$/i;

export interface Hero extends Subject {
  /** The text's own words, such as "一只流浪猫" or "an old fisherman". */
  phrase: string;
}

/** Whom a text is about. */
export function heroesOf(text: string): Hero[] {
  const simplified = simplify(text);
  return thingsIn(mentionsIn(text).filter(({ isUnwanted }) => !isUnwanted)).flatMap((one) => {
    const { phrase, count = 1 } = one;
    const name = one.name as FigureName;
    if (name === 'person' ? anybody.test(phrase) : !isCreature(name)) return [];
    const start = simplified.indexOf(phrase);
    return { ...one, name, count, phrase: start < 0 ? phrase : text.slice(start, start + phrase.length) };
  });
}

const MAX_HOMES = 2;
/** The height of what fits into a room, relative to an adult. */
const MAX_INDOORS = 1.4;

/** Where all the figures can be, if one of them belongs to a few places only: a boat, a piano. */
function sharedPlace(subjects: Subject[]): PlaceName | undefined {
  const homes = subjects.flatMap(({ name, isServed }): PlaceName[][] => {
    const row = rowOf(name);
    return row ? [isServed ? ['room'] : row.places] : [];
  });
  const [fewest] = homes.toSorted((a, b) => a.length - b.length);
  if (homes.length < 2 || !fewest || fewest.length > MAX_HOMES) return undefined;
  return fewest.find((place) => homes.every((others) => others.includes(place))) ?? fewest[0];
}

/** What a new image for the text shows. An existing one keeps its place unless the text names another. */
export function sceneOf(text: string): Motif {
  const { hasPeople: _, ...motif } = readText(text);
  const told = motif.place ?? sharedPlace(motif.figures);
  // A house with lit windows isn't in a room.
  const isTooLarge = motif.figures.some(({ name }) => (rowOf(name)?.size ?? 0) > MAX_INDOORS);
  const place = told && isTooLarge && indoors.includes(told) ? undefined : told;
  // Nothing else stands in for what has no drawing.
  const isEmpty = motif.figures.length === 0 && !motif.unwanted.includes('animal');
  return {
    ...motif,
    place,
    isSheltered: motif.weather !== undefined && (place === undefined || indoors.includes(place)),
    unwanted: isEmpty ? [...motif.unwanted, 'animal'] : motif.unwanted,
  };
}

/** Trains and shops would catch the eye of somebody who hasn't asked for them. */
const unexpected: PlaceName[] = ['platform', 'corner'];

/** The place of a new image whose words name none. It shows the sky if there is something in it. */
function choosePlace({ figures: [main], sights, unwanted }: Motif, id: string): PlaceName {
  const row = main && main.name !== 'person' ? rowOf(main.name) : undefined;
  const homes = row?.places ?? openPlaces;
  const unsuitable = [...unwanted, ...unexpected, ...(sights.length > 0 ? skyless : [])];
  const fitting = homes.filter((place) => !unsuitable.includes(place));
  return pick({ random: seededRandom(id) }, fitting.length > 0 ? fitting : openPlaces);
}

/** An image seed for a text; `id` distinguishes images with the same text. */
export function seedOf(text: string, id: string, tint?: Tint): string {
  const scene = sceneOf(text);
  const place = scene.place ?? choosePlace(scene, id);
  return [...writeMotif({ ...scene, place }), ...(tint ? [writeTint(tint)] : []), id].join('-');
}
