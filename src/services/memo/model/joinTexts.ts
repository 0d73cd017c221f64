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

type Cut = [before: string, passage: string, after: string];

/** Cuts the texts at the longest passage that all of them contain. */
function cutAtShared(texts: readonly string[], unit: Unit): Cut[] | null {
  const lists = texts.map((text) => partsOf(text, unit));
  // One part in each line, without the space before it. Inside a part there are no line breaks.
  const searched = lists.map((parts) => `\n${parts.map((part) => part.trim()).join('\n')}\n`);
  const [first = ''] = searched;
  const breaks = Array.from(first.matchAll(/\n/g), ({ index }) => index);
  let passage = '';
  let length = 0;
  for (let start = 0; start + length + 1 < breaks.length; start += 1) {
    for (;;) {
      const end = breaks[start + length + 1];
      const longer = first.slice(breaks[start], (end ?? 0) + 1);
      if (end === undefined || !searched.every((text) => text.includes(longer))) break;
      passage = longer;
      length += 1;
    }
  }
  const shortest = Math.min(...lists.map((parts) => parts.length));
  if (length === 0 || length < Math.min(unit.longPassage, shortest / 2)) return null;
  return lists.map((parts, index) => {
    const text = searched[index]!;
    const start = text.slice(0, text.indexOf(passage)).split('\n').length - 1;
    const end = start + length;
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
