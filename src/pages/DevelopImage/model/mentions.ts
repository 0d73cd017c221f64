/** A prompt refers to its reference images with "@图1", "@图2" and so on, in every language. */

const MENTION = /@图(\d+)/g;
const OPEN_MENTION = /@图?\d*$/;

export interface MentionRange {
  start: number;
  end: number;
}

export const referenceLabel = (index: number): string => `图${index + 1}`;

export const mentionOf = (index: number): string => `@${referenceLabel(index)}`;

const isReference = (index: number, referenceCount: number): boolean => index >= 0 && index < referenceCount;

/** The mention that is being typed at the caret. */
export function findPromptMentionRange(text: string, caret: number): MentionRange | null {
  const before = text.slice(0, Math.max(0, caret));
  const match = OPEN_MENTION.exec(before);
  return match && { start: match.index, end: before.length };
}

export const replacePromptMention = (text: string, { start, end }: MentionRange, mention: string): string =>
  text.slice(0, start) + mention + text.slice(end);

export const appendPromptMention = (text: string, mention: string): string =>
  [text.trimEnd(), mention].filter(Boolean).join(' ');

/** The prompt after a reference was removed; `referenceCount` is the count before that. */
export const remapPromptReferenceMentions = (
  text: string,
  removedIndex: number,
  referenceCount: number,
): string =>
  text.replace(MENTION, (mention, number: string) => {
    const index = Number(number) - 1;
    if (index === removedIndex || !isReference(index, referenceCount)) return '';
    return index > removedIndex ? mentionOf(index - 1) : mention;
  });

export interface PromptMention extends MentionRange {
  index: number;
  isValid: boolean;
}

export const findPromptMentions = (text: string, referenceCount: number): PromptMention[] =>
  [...text.matchAll(MENTION)].map((match) => {
    const index = Number(match[1]) - 1;
    return {
      start: match.index,
      end: match.index + match[0].length,
      index,
      isValid: isReference(index, referenceCount),
    };
  });

/** The references that the prompt mentions, in the order of their first appearance. */
export function extractPromptReferenceIndexes(text: string, referenceCount: number): number[] {
  const valid = findPromptMentions(text, referenceCount).filter((mention) => mention.isValid);
  return [...new Set(valid.map((mention) => mention.index))];
}
