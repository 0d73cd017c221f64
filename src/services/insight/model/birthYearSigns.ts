const ANIMALS = [
  { key: 'rat', element: 'water', icon: '🐀' },
  { key: 'ox', element: 'earth', icon: '🐂' },
  { key: 'tiger', element: 'wood', icon: '🐅' },
  { key: 'rabbit', element: 'wood', icon: '🐇' },
  { key: 'dragon', element: 'earth', icon: '🐉' },
  { key: 'snake', element: 'fire', icon: '🐍' },
  { key: 'horse', element: 'fire', icon: '🐎' },
  { key: 'goat', element: 'earth', icon: '🐐' },
  { key: 'monkey', element: 'metal', icon: '🐒' },
  { key: 'rooster', element: 'metal', icon: '🐓' },
  { key: 'dog', element: 'earth', icon: '🐕' },
  { key: 'pig', element: 'water', icon: '🐖' },
] as const;

const ELEMENTS = [
  { key: 'wood', icon: '🌳' },
  { key: 'fire', icon: '🔥' },
  { key: 'earth', icon: '⛰️' },
  { key: 'metal', icon: '🪙' },
  { key: 'water', icon: '💧' },
] as const;

/** A year of the wood rat, with which both cycles begin. */
const FIRST_CYCLE_YEAR = 4;
const YEARS_PER_ELEMENT = 2;

const cycleAt = <Item>(cycle: readonly Item[], place: number): Item => cycle.at(place % cycle.length)!;

/** Based on the calendar year only: it doesn't change at the lunar new year. */
export const zodiacAnimalOfYear = (year: number) => cycleAt(ANIMALS, year - FIRST_CYCLE_YEAR);

export const elementOfYear = (year: number) =>
  cycleAt(ELEMENTS, Math.floor((year - FIRST_CYCLE_YEAR) / YEARS_PER_ELEMENT));
