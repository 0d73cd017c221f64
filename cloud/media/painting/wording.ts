import type { Age } from './figures/drawings/looks';
import { isFigure, isPerson } from './figures/figures';
import { meanings } from './meanings';

/** The colours that a thing can have, and the words for them. */
export const tones = {
  white: { colour: '#f4efe6', chinese: '白', english: 'white' },
  black: { colour: '#35313b', chinese: '黑', english: 'black' },
  grey: { colour: '#8d8791', chinese: '灰', english: 'gr[ae]y' },
  ginger: { colour: '#d98b45', chinese: '橘橙', english: 'orange|ginger' },
  brown: { colour: '#a0643c', chinese: '棕褐', english: 'brown' },
  red: { colour: '#cf3a34', chinese: '红', english: 'red' },
  pink: { colour: '#ee9db0', chinese: '粉', english: 'pink' },
  yellow: { colour: '#efc445', chinese: '黄金', english: 'yellow|gold(?:en)?' },
  green: { colour: '#4f9a5c', chinese: '绿', english: 'green' },
  blue: { colour: '#3f74c4', chinese: '蓝', english: 'blue' },
  purple: { colour: '#8257b8', chinese: '紫', english: 'purple|violet' },
};
export type ToneName = keyof typeof tones;

/** Something that a text names, with what the text says about it. */
export interface Mention {
  name: string;
  /** The words for it, such as "一只流浪猫" or "an old fisherman". */
  phrase: string;
  /** What else the same words name. */
  others: string[];
  tone?: ToneName;
  count?: number;
  /** Of people, by the word before them. */
  age?: Age;
  isPlural: boolean;
  /** Listed beside the thing before it, as in "a man and a child". */
  isAnother: boolean;
  /** Named only to say that it isn't there, or is to go. */
  isUnwanted: boolean;
}

const MAX_GAP = 40;
const chinese = `[${Object.values(tones)
  .map((tone) => tone.chinese)
  .join('')}]`;
const english = `(?:${Object.values(tones)
  .map((tone) => tone.english)
  .join('|')})`;
const digits = '一二三四五六七八九十';
const numbers = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine', 'ten'];
const SAME_CLAUSE = '[^，。；！？,.;]';
/** The rest of a word like "兔子", "狐狸" or "猫咪", of which only the first character is looked for. */
const ENDING = '[子狸咪们]?';

// What is said about a thing stands right before it or right after it.

/** "白色的小", "穿红裙子的", "a white fluffy". */
const toneBefore = new RegExp(
  `^.*(${chinese})(?:色${SAME_CLAUSE}*|的?[小大胖]?|(?:衣|裙|外套|毛衣|大衣)[服子]?的?)$|\\b(${english})(?: [a-z-]+){0,2} $`,
  'is',
);
/** "是白色的", "穿着红裙子", "in a red coat". */
const toneAfter = new RegExp(
  `^${ENDING}(?:都?不?[是变改]成?|[^，。；！？,.;和与跟、]{0,3}穿着?(?:一[件条])?)(${chinese})|^ (?:is|are|in|wearing|with(?= an? \\w+ (?:scarf|hat|coat|dress)\\b))(?: an?| the)? (${english})\\b`,
  'i',
);
/** "不是白色的", before or after the thing. */
const otherToneBefore = new RegExp(`不[是要]${chinese}色的[小大]?$`);
const otherToneAfter = new RegExp(`^${ENDING}都?不`);
/** Of "不是红色的车，是蓝色的" or "not red but blue", what only rules out a colour. */
const ruledOut = new RegExp(
  `不[是要]${chinese}色?的?([^，,。]{0,4})[，,]?而?(?=[是要]${chinese})|\\bnot ${english},? but (?=${english}\\b)`,
  'gi',
);
const countBefore = new RegExp(
  `(?:(群)|(\\d+|[两几${digits}]+) ?[只个位名条头匹辆艘朵把架颗座盏杯本尾株棵])${SAME_CLAUSE}*$|\\b(\\d+|${numbers.join('|')})(?: [a-z-]+){0,3} $`,
  'i',
);
/** What belongs to a noun: "一只流浪", "老", "an old". */
const nounBefore = new RegExp(
  `(?:[\\d两几${digits}]+[只个位名条头匹]|一群)[^，。！？；]*$|${chinese}色?的?$|[老小]$|\\b(?:an?|the|his|her|their|my|\\d+|${numbers.join('|')}) (?:[a-z-]+ ){0,3}$`,
  'i',
);
/** "老船长", "a little freckled girl". */
const agesBefore: [Age, RegExp][] = [
  ['old', /老的?$|\b(?:old|elderly|aged|retired)(?: [a-z-]+)? $/i],
  ['young', /年轻的?$|\byoung(?: [a-z-]+)? $/i],
  ['child', /小$|\b(?:little|small|tiny)(?: [a-z-]+)? $/i],
];
const plural = /(?:[^s]s|dren|men|people)$/i;
/** "和", ", and a", "with her". */
const anotherBefore = new RegExp(
  `^[子们]?(?:[和与跟、](?:[她他它我]们?的?)?(?:$|[\\d两几${digits}])|s?,? (?:and|with) (?:$|(?:an?|the|his|her|my|their|\\d+|${numbers.join('|')}) ))`,
  'i',
);
/** What somebody does to somebody else: "给", "抱着", "helping an". */
const personBefore =
  /[给教帮救抱牵背陪扶]着?$|^s? (?:help|teach|hug|carry|hold|kiss|meet)\w* (?:an?|the|his|her|my|their) /i;
/** The words for something that is to go, in Chinese and in English. */
export const REMOVE = '[去移删擦抹消清]除|[去删拿擦抹抠Pp]掉';
export const REMOVE_ENGLISH = 'remove|delete|erase|get rid of|take out|take away';

const unwantedBefore = new RegExp(
  `(?:(?<![淹沉埋])没有?|不要有?|不想要|不需要|(?<![是要])不是|并非|不[带含见下画]|别[要有画加放]|避免|${REMOVE})[^，。；！？,.;的有]*$|无一?$|\\b(?:no|neither|without|not|never|replace|${REMOVE_ENGLISH})(?: (?!(?:on|in|at|with|but|only|just|to) )[a-z-]+){0,3} $|\\b(?:not|(?:is|are|do|does)n['’]t) (?:(?:on|in|at|draw|paint|show|add|include|have|want|need) )?(?:any |an? |the )?$`,
  'i',
);
const unwantedAfter = new RegExp(
  `^${SAME_CLAUSE}{0,2}(?:${REMOVE}|消失|不要|(?:[换改变][成为]|替换)(?!了?${chinese}色))`,
);
const listed =
  /^(?:[子物们]|s? [a-z]+(?= n?or ))?\s*(?:和|与|或|跟|以?及|、|,? ?(?:and|or|nor)\b)?\s*(?:an? |any |the )?$/i;

const wordIn = (found: RegExpExecArray | null) => found?.slice(1).find(Boolean);

const toneWords = (Object.keys(tones) as ToneName[]).map((name) => {
  const { chinese, english } = tones[name];
  return { name, pattern: new RegExp(`^(?:[${chinese}]|${english})$`, 'i') };
});
const toneOf = (word: string) => toneWords.find(({ pattern }) => pattern.test(word))?.name;

function numberOf(word: string): number {
  if (word === '群') return 5;
  if (word.includes('几')) return 3;
  if (word.includes('两')) return 2;
  const last = digits.indexOf(word.at(-1)!) + 1;
  if (last > 0) return word.length > 1 && word.startsWith('十') ? 10 + last : last;
  return Number(word) || numbers.indexOf(word.toLowerCase()) + 1;
}

interface Word {
  name: string;
  start: number;
  end: number;
}

/** Without the animals and things whose word is only a part of another's: the cat in "熊猫", the duck in "烤鸭". */
function wholeWords(words: Word[]): Word[] {
  const things = words.filter(({ name }) => isFigure(name) && !isPerson(name));
  const parts = new Set<Word>();
  let longest: Word | undefined;
  for (const word of things.sort((a, b) => a.start - b.start || b.end - a.end)) {
    if (!longest || word.end > longest.end) longest = word;
    else if (word.start > longest.start || word.end < longest.end) parts.add(word);
  }
  return words.filter((word) => !parts.has(word));
}

/**
 * What a text in simplified characters names, in its order. A colour that is itself a name, like "紫", belongs to the
 * figure after it.
 */
export function readMentions(wholeText: string): Mention[] {
  // Long gaps would make the patterns backtrack.
  const text = wholeText.replace(/(\s)\s+/g, '$1').replace(ruledOut, '$1');
  const found = Object.entries(meanings).flatMap(([name, pattern]) =>
    pattern?.test(text)
      ? Array.from(text.matchAll(new RegExp(pattern, 'gi')), ({ index, 0: word }) => ({
          name,
          start: index,
          end: index + word.length,
        }))
      : [],
  );
  const words = wholeWords(found).sort((a, b) => a.start - b.start);

  // Words that touch each other, like "雪山" or "雨夜", share what is said about them.
  const things: { names: string[]; start: number; end: number }[] = [];
  for (const { name, start, end } of words) {
    const last = things.at(-1);
    if (last && start <= last.end) {
      if (!last.names.includes(name)) last.names.push(name);
      last.end = Math.max(last.end, end);
    } else things.push({ names: [name], start, end });
  }

  // The text before each thing, and after the last one.
  const gaps = [...things, undefined].map((thing, index) =>
    text.slice(things[index - 1]?.end ?? 0, thing?.start),
  );
  const textBefore = gaps.map((gap) => gap.slice(-MAX_GAP));
  const after = gaps.slice(1).map((gap) => gap.slice(0, MAX_GAP));
  const unwanted = things.map(
    (_, index) => unwantedBefore.test(textBefore[index]!) || unwantedAfter.test(after[index]!),
  );
  const share = (index: number, other: number) => {
    if (listed.test(gaps[Math.max(index, other)]!)) unwanted[index] ||= unwanted[other]!;
  };
  for (let index = 1; index < things.length; index++) share(index, index - 1);
  for (let index = things.length - 2; index >= 0; index--) share(index, index + 1);

  const wordOf = (index: number) => text.slice(things[index]?.start, things[index]?.end);
  /** The text since the last thing that isn't a pronoun: of "a girl and her teacher", " and her ". */
  const sinceOther = (index: number): string =>
    /^(?:his|her)$/i.test(wordOf(index - 1))
      ? gaps[index - 1]! + wordOf(index - 1) + gaps[index]!
      : gaps[index]!;
  const isToneOfNext = (index: number) =>
    toneOf(wordOf(index)) !== undefined &&
    (things[index + 1]?.names.some(isFigure) ?? false) &&
    toneBefore.test(wordOf(index) + after[index]!);
  return things.flatMap(({ names }, index) => {
    if (isToneOfNext(index)) return [];
    const said =
      index > 0 && isToneOfNext(index - 1)
        ? textBefore[index - 1]! + wordOf(index - 1) + textBefore[index]!
        : textBefore[index]!;
    const before = wordIn(toneBefore.exec(said));
    const toneWord = before ?? wordIn(toneAfter.exec(after[index]!));
    const tone = toneWord ? toneOf(toneWord) : undefined;
    const isOther = before ? otherToneBefore.test(said) : otherToneAfter.test(after[index]!);
    const count = wordIn(countBefore.exec(said));
    const ending = /^[子狸咪]/.exec(after[index]!)?.[0] ?? '';
    const phrase = (nounBefore.exec(said)?.[0] ?? '') + wordOf(index) + ending;
    return names.map((name) => ({
      name,
      phrase,
      others: names.filter((other) => other !== name),
      tone: tone && isOther ? (tone === 'white' ? 'black' : 'white') : tone,
      count: count ? numberOf(count) : undefined,
      age: agesBefore.find(([, before]) => before.test(said))?.[0],
      isPlural: plural.test(wordOf(index)) || /^[们群队]/.test(after[index]!),
      isAnother:
        index > 0 &&
        (anotherBefore.test(sinceOther(index)) ||
          (names.includes('person') && personBefore.test(sinceOther(index)))),
      isUnwanted: unwanted[index]!,
    }));
  });
}
