/** What texts are compared by. Each part begins with the space before it. */
interface Unit {
  parts: RegExp;
  /** A shared passage that is shorter than this, and than half of a text, is a coincidence. */
  longPassage: number;
}

const SENTENCE: Unit = {
  parts: /\s*\S[^。！？!?…\n]*?(?:[。！？!?…]+[”’"」』）)]*|\.(?=\s)|(?=\n)|$)/gu,
  longPassage: 1,
};
/** Each Chinese character counts as a word. */
const WORD: Unit = {
  parts: /\s*(?:(?:(?!\p{Script=Han})[\p{L}\p{M}\p{N}])+|\S)/gu,
  longPassage: 8,
};

const partsOf = (text: string, unit: Unit): string[] => text.match(unit.parts) ?? [];

/** For each part of each text, the number of the run of parts that begins there. Equal runs have equal numbers. */
type Runs = readonly (readonly number[])[];

function numberRuns(texts: readonly (readonly (string | number)[])[]): Runs {
  const numbers = new Map<string | number, number>();
  const numberOf = (run: string | number) => {
    const number = numbers.get(run) ?? numbers.size;
    numbers.set(run, number);
    return number;
  };
  return texts.map((runs) => runs.map(numberOf));
}

/** Appends to each run, which has `length` parts, the one of `next` that follows it. */
function appendRuns(runs: Runs, next: Runs, length: number): Runs {
  const count = next.flat().length;
  return numberRuns(
    next.map((text, index) =>
      text.slice(length).map((following, start) => runs[index]![start]! * count + following),
    ),
  );
}

/**
 * Where a run that all texts contain begins in each of them. Of several, it takes the middle one, because halves are
 * joined faster than a long rest.
 */
function findShared([first = [], ...others]: Runs): number[] | null {
  const known = others.map((text) => new Set(text));
  const shared = [...new Set(first)].filter((run) => known.every((runs) => runs.has(run)));
  const middle = shared[shared.length >> 1];
  return middle === undefined ? null : [first, ...others].map((text) => text.indexOf(middle));
}

/** The longest run that all texts contain. Long texts are joined while the page waits, so the search takes few steps. */
function longestShared(texts: readonly string[][]): { length: number; starts: number[] } | null {
  let runs = numberRuns(texts.map((parts) => parts.map((part) => part.trim())));
  let starts = findShared(runs);
  if (!starts) return null;
  // The runs of 1, 2, 4, … parts, as far as the texts share one.
  const doubled: Runs[] = [];
  for (let found: number[] | null = starts; found; found = findShared(runs)) {
    starts = found;
    doubled.push(runs);
    runs = appendRuns(runs, runs, 2 ** (doubled.length - 1));
  }
  runs = doubled.pop()!;
  let length = 2 ** doubled.length;
  for (const [index, next] of [...doubled.entries()].reverse()) {
    const longer = appendRuns(runs, next, length);
    const found = findShared(longer);
    if (!found) continue;
    starts = found;
    runs = longer;
    length += 2 ** index;
  }
  return { length, starts };
}

type Cut = [before: string, passage: string, after: string];

/** Cuts the texts at the longest passage that all of them contain. */
function cutAtShared(texts: readonly string[], unit: Unit): Cut[] | null {
  const lists = texts.map((text) => partsOf(text, unit));
  const shortest = Math.min(...lists.map((parts) => parts.length));
  const shared = longestShared(lists);
  if (!shared || shared.length < Math.min(unit.longPassage, shortest / 2)) return null;
  return lists.map((parts, index) => {
    const start = shared.starts[index]!;
    const end = start + shared.length;
    return [parts.slice(0, start).join(''), parts.slice(start, end).join(''), parts.slice(end).join('')];
  });
}

/** Begins a new line where the texts would run together. */
function append(first: string, second: string): string {
  const isApart = !first || !second || /[\s。！？…，；、]$/.test(first) || /^[\s\p{P}]/u.test(second);
  return first + (isApart ? '' : '\n') + second;
}

/** Equal sentences stand once. */
function both(theirs: string, mine: string): string {
  if (!theirs) return mine;
  const known = new Set(partsOf(theirs, SENTENCE).map((sentence) => sentence.trim()));
  const isOwn = (part: string) => !known.has(part.trim()) && /[^\s\p{P}]/u.test(part);
  const own = partsOf(mine, SENTENCE).filter(isOwn);
  return append(theirs, own.join(''));
}

/** `text` with `base` replaced in it; null if it doesn't contain that as it was. */
function replaceBase(text: string, base: string, replacement: string): string | null {
  const [cut, baseCut] = cutAtShared([text, base], SENTENCE) ?? [];
  if (!cut || !baseCut || baseCut[0] || baseCut[2]) return null;
  return append(append(cut[0], replacement), cut[2]);
}

function sharedStart(a: string, b: string): number {
  let length = 0;
  while (length < a.length && a[length] === b[length]) length += 1;
  return length;
}

/** A line that begins like another one for this long was continued on both devices. Shorter ones are kept whole. */
const LONG_BEGINNING = 20;

function probableBase(mine: string, theirs: string): string {
  const length = sharedStart(mine, theirs);
  const [end, otherEnd] = [mine, theirs].map((text) => text.replace(/\p{P}+$/u, '').length) as [
    number,
    number,
  ];
  const isContinued = length >= Math.min(LONG_BEGINNING, end, otherEnd);
  return isContinued ? mine.slice(0, length) : '';
}

function join(base: string | null, mine: string, theirs: string, unit: Unit): string {
  if (mine === theirs || theirs === base) return mine;
  if (mine === base) return theirs;
  if (base === '') return both(theirs, mine);

  const cuts = cutAtShared(base === null ? [mine, theirs] : [mine, theirs, base], unit);
  if (cuts) {
    const [own, other, old = [null, null, null]] = cuts as [Cut, Cut, Cut?];
    const passage = own[1] === old[1] ? other[1] : own[1];
    return join(old[0], own[0], other[0], unit) + passage + join(old[2], own[2], other[2], unit);
  }
  if (unit === WORD) return both(theirs, mine);
  if (base === null) return join(probableBase(mine, theirs), mine, theirs, WORD);
  return replaceBase(mine, base, theirs) ?? replaceBase(theirs, base, mine) ?? join(base, mine, theirs, WORD);
}

/**
 * Joins two texts that were written over the same `base`, on two devices: what each has added stays, what one has deleted
 * goes unless the other has changed it, and the rest stands once. Where the base isn't known (null), nothing counts as
 * deleted.
 */
export function joinTexts(base: string | null, mine: string, theirs: string): string {
  const joined = join(base === null ? null : base.trim(), mine.trim(), theirs.trim(), SENTENCE).trim();
  return [theirs, mine].find((text) => text.trim() === joined) ?? joined;
}
