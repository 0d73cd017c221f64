const STEMS = '甲乙丙丁戊己庚辛壬癸';
const BRANCHES = '子丑寅卯辰巳午未申酉戌亥';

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

/** A year of the wood rat, with which the cycle begins. */
const FIRST_CYCLE_YEAR = 4;

const STEMS_PER_ELEMENT = 2;

/** The stem and branch of a calendar year: "甲子". That of a birth in January or early February can be another. */
export const pillarOfYear = (year: number): string =>
  [STEMS, BRANCHES].map((cycle) => cycle.charAt((year - FIRST_CYCLE_YEAR) % cycle.length)).join('');

/**
 * The pillar of the year in the chart of a solar birth date. Null from 3 to 5 February: on one of these days the
 * chart's year begins, and only the calendar's library knows the minute.
 */
export function pillarOfDate(year: number, month: number, day: number): string | null {
  if (month === 2 && day >= 3 && day <= 5) return null;
  return pillarOfYear(month === 1 || (month === 2 && day < 3) ? year - 1 : year);
}

export const zodiacAnimalOf = (yearPillar: string) => ANIMALS[BRANCHES.indexOf(yearPillar.charAt(1))];

export const elementOf = (yearPillar: string) =>
  ELEMENTS[Math.floor(STEMS.indexOf(yearPillar.charAt(0)) / STEMS_PER_ELEMENT)];
