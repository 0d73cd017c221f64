import { seededRandom } from '../random';
import { pick } from './canvas';
import { type FigureName, figures, rowOf } from './figures/figures';
import type { FinishName } from './finishes';
import { type Motif, originalOf, readSeed, type Subject } from './motif';
import { type Hour, hours } from './palettes';
import { type PlaceName, places } from './places/places';
import type { WeatherName } from './weather';

export interface Composition {
  cast: Subject[];
  place: PlaceName;
  hour: Hour;
  weather?: WeatherName;
  finish: FinishName;
}

/**
 * Who or what chance adds to an image. Kept images are painted again from their seeds, so neither this list nor the
 * places of these figures change.
 */
const guests = (
  [
    ['person', 'umbrella', 'singer', 'guitarist', 'reader', 'dancer', 'couple', 'bicycle', 'cat', 'dog'],
    ['deer', 'rabbit', 'fox', 'panda', 'owl', 'robot', 'castle', 'butterfly', 'dragon', 'car', 'astronaut'],
    ['rocket', 'bird', 'whale', 'fish', 'balloon', 'plane', 'lighthouse', 'boat', 'guitar', 'violin'],
    ['piano', 'drums', 'zither', 'microphone', 'record', 'cassette', 'headphones', 'mug', 'noodles', 'cake'],
    ['fruit', 'flowers', 'sunflowers', 'book', 'candle', 'camera', 'letter', 'lantern'],
  ] satisfies FigureName[][]
).flat();
const patterns: PlaceName[] = ['waves', 'tiles', 'botanical', 'blossom', 'cutouts', 'pane'];
const sceneries = (Object.keys(places) as PlaceName[]).filter(
  (name) => name !== 'table' && !patterns.includes(name),
);

/** Places where things that usually lie on a table may lie on the ground. */
const picnics: PlaceName[] = ['sea', 'meadow', 'tree', 'summit', 'rooftop', 'garden'];

const PATTERN_SHARE = 0.12;
const PORTRAIT_SHARE = 0.16;
const EMPTY_SHARE = 0.15;

const weatherHours: Record<WeatherName, Hour[]> = {
  rain: ['overcast', 'night', 'dusk', 'neon'],
  snow: ['frost', 'night', 'dawn'],
  petals: ['spring', 'dawn', 'day', 'dusk'],
  leaves: ['autumn', 'dusk', 'day'],
  fireflies: ['night', 'aurora', 'violet'],
};

/** Watercolour lets the paper show through, so its images use only light palettes. */
const paperHours: Hour[] = ['dawn', 'day', 'frost', 'spring', 'cream'];

const portraitPlaces: PlaceName[] = ['rooftop', 'street', 'sea', 'forest', 'meadow', 'room', 'canal'];
const homesOf = (name: FigureName) => rowOf(name)?.places ?? portraitPlaces;

/**
 * Chooses what the words leave open, so that everything fits together. `isFilmed` requires a place where
 * people can walk.
 */
export function compose(motif: Motif, random: () => number, isFilmed: boolean): Composition {
  const { weather, finish = 'plain', unwanted } = motif;
  const choose = <Item extends string>(items: readonly Item[]): Item => {
    const allowed = items.filter((item) => !unwanted.includes(item));
    return pick({ random }, allowed.length > 0 ? allowed : items);
  };
  const isOnPaper = finish === 'ink' || finish === 'watercolour';
  const fitting = isOnPaper ? paperHours : weather ? weatherHours[weather] : hours;
  const hour = motif.hour ?? choose(fitting);
  const shared = { hour, weather, finish };
  const canTake = (place?: PlaceName): place is PlaceName => place !== undefined && sceneries.includes(place);

  if (isFilmed) {
    const homes = motif.figures.flatMap(({ name }) => homesOf(name)).filter(canTake);
    return {
      ...shared,
      cast: [],
      place: canTake(motif.place) ? motif.place : choose(homes.length ? homes : sceneries),
    };
  }
  if (motif.figures.length > 0) {
    const [{ name: main }] = motif.figures as [Subject];
    const homes = homesOf(main);
    const isOddThere = (place: PlaceName) =>
      !homes.includes(place) &&
      (patterns.includes(place) ||
        rowOf(main)?.needsWater ||
        (homes[0] === 'table' && !picnics.includes(place)));
    const place = motif.place && !isOddThere(motif.place) ? motif.place : choose(homes);
    return { ...shared, cast: motif.figures, place };
  }
  // Whoever says what isn't there wants nothing unexpected, either.
  const missing = unwanted.filter((name): name is FigureName => Object.hasOwn(figures, name));
  if (missing.length > 0 || unwanted.includes('animal')) {
    const homes = [...missing, 'person' as const].flatMap(homesOf).filter(canTake);
    return { ...shared, cast: [], place: motif.place ?? choose(homes) };
  }
  const place = motif.place ?? (random() < PATTERN_SHARE ? choose(patterns) : undefined);
  if (!place) {
    const guest = random() < PORTRAIT_SHARE ? 'portrait' : choose(guests);
    return { ...shared, cast: [{ name: guest, count: 1 }], place: choose(homesOf(guest)) };
  }
  const locals = guests.filter((name) => homesOf(name).includes(place));
  const isEmpty = locals.length === 0 || (place !== 'table' && random() < EMPTY_SHARE);
  return { ...shared, cast: isEmpty ? [] : [{ name: choose(locals), count: 1 }], place };
}

export const randomOf = (scene: string): (() => number) => seededRandom(`image ${originalOf(scene)}`);

/** Where people are filmed in a scene. */
export const placeOf = (scene: string): PlaceName => compose(readSeed(scene), randomOf(scene), true).place;
