import { clockTime } from '@/lib/media/clockTime';
import { isAnyStyle, splitStyles, styleText } from './styleTexts';
import { isStyleKey, styleKeyOfLabel, styleLabel } from './vocabulary';

export interface SongStyle {
  genre?: unknown;
  moods?: unknown;
  grooves?: unknown;
  bpm?: unknown;
  scale?: unknown;
  timeSig?: unknown;
  durationMs?: unknown;
}

/** A style tag in the reader's language; tags outside the vocabulary stay as they are. */
export function localizeStyleTag(tag: string, language: string): string {
  return styleLabel(styleKeyOfLabel(tag) ?? tag, language) ?? tag;
}

/** Translates several styles in one text, separated by slashes. */
export const localizeStyleList = (styles: string, language: string): string =>
  styles
    .split('/')
    .map((style) => localizeStyleTag(style.trim(), language))
    .filter(Boolean)
    .join(' / ');

/** The key of a tag that may be a key, an English label or a word of the user's own. */
export const toStyleKey = (tag: string): string => (isStyleKey(tag) ? tag : (styleKeyOfLabel(tag) ?? tag));

const tempoTag = (bpm: string): string => {
  if (isAnyStyle(bpm) || Number(bpm) === 0) return '';
  return /\bbpm\b/i.test(bpm) ? bpm : `${bpm} BPM`;
};

const lengthTag = (length: string): string => {
  if (isAnyStyle(length)) return '';
  if (/^\d{1,2}:\d{2}(?::\d{2})?$/.test(length)) return length;
  const number = Number(length);
  if (!(number > 0) || !Number.isFinite(number)) return '';
  return clockTime(Math.round(number > 1000 ? number / 1000 : number));
};

/** The tags that are shown for a song's style, without duplicates. */
export function buildStyleTagList(style: SongStyle, language: string): string[] {
  const localized = (tag: string) => (isAnyStyle(tag) ? '' : localizeStyleTag(tag, language));
  const timeSignature = styleText(style.timeSig);
  const tags = [
    ...[style.genre, style.moods, style.grooves].flatMap(splitStyles).map(localized),
    tempoTag(styleText(style.bpm)),
    localized(styleText(style.scale)),
    isAnyStyle(timeSignature) ? '' : timeSignature,
    lengthTag(styleText(style.durationMs)),
  ];
  return [...new Set(tags.filter(Boolean))];
}
