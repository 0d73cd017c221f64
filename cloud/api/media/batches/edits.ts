import { isPerson } from '../../../media/painting/figures/figures';
import type { Motif } from '../../../media/painting/motif';
import type { Hour } from '../../../media/painting/palettes';
import { readText, withoutPeople } from '../../../media/painting/vocabulary';
import { REMOVE, REMOVE_ENGLISH } from '../../../media/painting/wording';
import { simplify } from '../../../words/script';

const REFERENCE = String.raw`@?(?:参考|原|这[张幅])?[图照](?:片|像|相)?\s*(\d*)`;
const START = String.raw`(?:^|[\s，。！？；：,.;:]|把|将|让|给|在)\s*`;
const ADD = '添加|增加|加[上入一两几个只点些]';
const ANY_CHANGE = `改|变|换|转|调[成亮暗]|上色|${ADD}|${REMOVE}`;
const SAME_CLAUSE = String.raw`[^\s，。！？；,.;]`;
const ENGLISH_REFERENCE = String.raw`\s*(?:@图(\d+)|(?:the|this|my) (?:image|photo|picture)\b)`;

/** Only these ask for a change of the image itself. "Its style", "its person" and the like want a new one. */
const EDITS = [
  new RegExp(`${START}${REFERENCE}${SAME_CLAUSE}{0,16}?\\s*(?:${ANY_CHANGE})`),
  new RegExp(`${START}${REFERENCE}\\s*(?:重?[画绘]成|做成)`),
  new RegExp(`(?:重[画绘]|${REMOVE}|保持|保留)\\s*${REFERENCE}(?!的)`),
  new RegExp(`(?:不要?|别)(?:改[变动]?|动)\\s*${REFERENCE}`),
  /\b(?:turn|convert|change|transform|make|redraw|repaint|restyle|edit)\s*(?:@图(\d+)|(?:the|this|my) (?:\w+ )?(?:image|photo|picture)\b(?!['’]s))/i,
  new RegExp(`\\badd\\b[^,.;]*? to${ENGLISH_REFERENCE}`, 'i'),
  new RegExp(`\\b(?:${REMOVE_ENGLISH}|add|replace|change|make it)\\b[^,.;]*? in${ENGLISH_REFERENCE}`, 'i'),
  // What follows "to" or "with" is where the new part comes from.
  new RegExp(
    `\\b(?:${REMOVE_ENGLISH}|replace|change)\\b(?:(?! (?:to|with) )[^,.;])*? (?:from|of)${ENGLISH_REFERENCE}`,
    'i',
  ),
  new RegExp(
    `^\\s*@图(\\d+)[\\s,:]*(?:turn|convert|change|transform|${REMOVE_ENGLISH}|add|replace|make (?:it|this)|without)\\b`,
    'i',
  ),
];

/** Somebody whom only the image can show: "给她戴上", "Let him", "this girl". */
const SHOWN = [
  String.raw`^\s*(?:请|帮我)?[把将给让]?[她他它]们?`,
  String.raw`^\s*(?:please )?(?:s?he|they|(?:give|let|make|put) (?:her|him|them))\b`,
  '这[个位只](?:[女男小]孩子?|孩子|[男女老]?人|小?[猫狗])',
  String.raw`\bthis (?:girl|boy|man|woman|person|dog|cat)\b`,
].join('|');
const isShown = new RegExp(SHOWN, 'i');

/** The same, without a word for the image: "把背景换成雪山", "Make it night". */
const UNNAMED_EDIT = new RegExp(
  `^\\s*(?:请|帮我|please )?(?:(?:[把将给让](?!我?一|我画)${SAME_CLAUSE}{1,16}?|背景|天空)(?:${ANY_CHANGE})|[改变换转][成为得个]|(?:在${SAME_CLAUSE}{1,9})?(?:${ADD})|${REMOVE}|(?:turn|convert|change|transform|${REMOVE_ENGLISH}|add|replace|make (?:it|this))\\b)`,
  'i',
);

/** "更温暖", "暗一点", "warmer". */
const moreOf = (chinese: string, english: string) =>
  new RegExp(`[更变调](?:得|成|加)?(?:${chinese})|(?:${chinese})一?[点些]|\\b(?:${english})\\b`, 'i');

/** The light that a wish for a change brings, unless the prompt names another one. */
const LIGHTS: [RegExp, Hour][] = [
  [moreOf('温?暖', 'warmer|more warmth|warm up'), 'autumn'],
  [moreOf('明?亮', 'brighter|lighter|brighten|more light'), 'cream'],
  [moreOf('[昏黑]?暗|黑', 'darker|darken|dimmer'), 'night'],
  [moreOf('[寒清]?冷', 'colder|cooler'), 'frost'],
];
const lightOf = (prompt: string) => LIGHTS.find(([words]) => words.test(prompt))?.[1];

const MORE = /更|\bmore\b/i;
const NEW_IMAGE = /画[一个张幅]|生成|\b(?:draw|paint|create|generate|(?:picture|image|photo) of)\b/i;

/** Words like "水彩风格" or "a winter night", which name nothing to draw, say how the image is to look. */
function isAboutLook(text: string): boolean {
  const { figures, hasPeople, place, unwanted } = readText(text);
  return figures.length === 0 && !hasPeople && !place && unwanted.length === 0;
}

/** Whether the prompt wants a change of an image that it doesn't name. */
const isUnnamedEdit = (text: string) =>
  UNNAMED_EDIT.test(text) ||
  isShown.test(text) ||
  (!NEW_IMAGE.test(text) && (MORE.test(text) || lightOf(text) !== undefined || isAboutLook(text)));

/** The index of the reference image that the prompt asks to change; -1 if it wants a new image. */
function editedReference(text: string, referenceCount: number): number {
  if (referenceCount === 0) return -1;
  const edit = EDITS.map((pattern) => pattern.exec(text)).find(Boolean);
  if (edit) {
    const number = Number(edit[1]) || 1;
    return number <= referenceCount ? number - 1 : 0;
  }
  const [unnamed = -1, another] = Array.from({ length: referenceCount }, (_, index) => index).filter(
    (index) => !text.includes(`图${index + 1}`),
  );
  return another === undefined && isUnnamedEdit(text) ? unnamed : -1;
}

const isStyle =
  /^(?:整体|画面)?(?:风格|画风|颜色|色调|配色|色彩|光线|氛围|style|colou?rs?|palette|mood|light)/i;
const isSetting = /^(?:背景|场景|环境|地方|地点|background|scene|place|setting)/i;
const named = /@?图(\d+)|[照图]片(?=[里中])|(?:the|this|my) (?:image|photo|picture)\b/gi;
/** "图1里的猫", "图2的海边", "图1's style". */
const partAfter = /^(?:[里中]面?|[这那一][样种])?(?:的|['’]s )([^，。！？；,.;@]{1,12})/;
/** "the dog in 图1", "the beach of 图2". */
const partBefore = /(\w+) (?:from|in|of) ?$/;
const placeBefore = /(?:背景[用是为]?|在|到|进|成|\b(?:in|at|on|to|into|onto)) ?$/;
const placeAfter =
  /^(?:[做作当]|当作|作为)(?:背景|场景)|^ ?as (?:an? |the )?(?:background|scene|place|setting)/i;
const styleBefore = /(?:参考|\b(?:like|on|by)) ?$/;

/** What the named reference images are for, by their indexes. */
export interface ReferenceUses {
  /** The image that is to be changed. */
  edited?: number;
  place?: number;
  style?: number;
  /** Who or what is to appear in the new image. */
  leads: number[];
  /** The names of what the leads show, as far as the words say so. */
  shown: string[];
}

export function usesOfReferences(prompt: string, referenceCount: number): ReferenceUses {
  const text = simplify(prompt)
    .replace(/(\s)\s+/g, '$1')
    .replace(/\s*(@?)图\s*(\d+)\s*(?![a-z])/gi, '$1图$2');
  const edited = editedReference(text, referenceCount);
  const uses: ReferenceUses = { leads: [], shown: [], ...(edited >= 0 && { edited }) };
  for (const { index: start, 0: name, 1: number } of text.matchAll(named)) {
    const reference = (Number(number) || 1) - 1;
    if (reference >= referenceCount || reference === edited || uses.leads.includes(reference)) continue;
    const before = text.slice(Math.max(0, start - 30), start);
    const after = text.slice(start + name.length);
    const part = partAfter.exec(after)?.[1] ?? partBefore.exec(before)?.[1] ?? '';
    const { figures, hasPeople, place } = readText(part);
    if (placeAfter.test(after)) uses.place ??= reference;
    else if (isStyle.test(part)) uses.style ??= reference;
    else if (figures.length > 0 || hasPeople) {
      uses.leads.push(reference);
      uses.shown.push(...figures.slice(0, 1).map(({ name }) => (isPerson(name) ? 'person' : name)));
    } else if (place || isSetting.test(part)) uses.place ??= reference;
    else if (styleBefore.test(before)) uses.style ??= reference;
    else if (placeBefore.test(before)) uses.place ??= reference;
    else uses.leads.push(reference);
  }
  // "Combine both photos" or "Let them dance" is about all of them.
  const isUnused =
    edited < 0 && uses.leads.length === 0 && uses.place === undefined && uses.style === undefined;
  if (isUnused && referenceCount > 1 && (isShown.test(text) || isAboutLook(text)))
    uses.leads = Array.from({ length: referenceCount }, (_, index) => index);
  return uses;
}

/** In a request to change an image, what stands before these words is there already. */
const CHANGE = new RegExp(
  `^.*?(?:${SHOWN}|[改换变转调画绘做][成为]|变得?|更多?|加[上入]?|添加|增加|放[上入]|下(?=[雨雪])|\\b(?:into|to|with|add|put|more|like|make (?:it|@?图\\d+|(?:the|this|my) \\w+))\\b)`,
  'is',
);

/** The words up to what is new. */
const orderIn = (clause: string) => CHANGE.exec(clause)?.[0] ?? '';

/** Where something new stands is no new background. */
const ADDITION = /(?:加[上入]?|添加|增加|放[上入]|更多|\b(?:add|put|more))$/i;

const NEW_STYLE =
  /风格|画风|重[画绘]|动漫|漫画|卡通|二次元|手绘|插画|\b(?:style|redraw|repaint|restyle|anime|manga|cartoon|comic|sketch)\b/i;

const isRemoval = new RegExp(`${REMOVE}|消失|不要有|\\b(?:${REMOVE_ENGLISH}|without)\\b`, 'i');

/** The names of what is to disappear from an image, and whether that is the request's aim. */
export const removalsIn = (prompt: string): { names: string[]; isRequired: boolean } => ({
  // "The people in the background" are as unwanted as "people".
  names: readText(simplify(prompt).replaceAll('的', '')).unwanted,
  isRequired: isRemoval.test(simplify(prompt)),
});

/** What is new in an image after the change that the prompt asks for. */
export function changesOf(request: string): Motif {
  const prompt = simplify(request);
  // A style can be named after anything, such as a place.
  const clauses = [...new Set(prompt.split(/[，。！？；,.;\n]/))].filter(
    (clause) => (CHANGE.test(clause) || isAboutLook(clause)) && !NEW_STYLE.test(clause),
  );
  const newIn = (some: string[]) => readText(some.map((clause) => clause.replace(CHANGE, '')).join('，'));
  const changes = newIn(clauses);
  const { place } = newIn(clauses.filter((clause) => !ADDITION.test(orderIn(clause))));
  // Another sky is no other place.
  const hasNewSky = clauses.some((clause) => /天空|\bsky\b/i.test(orderIn(clause)));
  const { finish } = readText(prompt);
  // One that has no word here can look like any.
  const isRestyled = NEW_STYLE.test(prompt);
  return {
    ...changes,
    // Of a singer whom the image shows, only the microphone is new.
    figures: changes.figures.flatMap((figure) =>
      figure.name !== 'person' && isShown.test(prompt) ? withoutPeople([figure]) : figure,
    ),
    place: hasNewSky ? undefined : place,
    hour: changes.hour ?? lightOf(prompt),
    finish: changes.finish ?? finish ?? (isRestyled ? undefined : 'plain'),
  };
}
