const characters = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** More than any emoji has. Anybody can add thousands of accents to one letter. */
const LONGEST_CHARACTER = 64;

/**
 * At most `maxLength` code units of the text, but at least its first character, and never a part of one: an emoji can
 * consist of many code units. `ending` marks what was cut.
 */
export function cutText(text: string, maxLength: number, ending = ''): string {
  if (text.length <= maxLength) return text;
  const { index, segment } = characters.segment(text).containing(maxLength)!;
  const end = index || Math.min(segment.length, LONGEST_CHARACTER);
  return end < text.length ? text.slice(0, end) + ending : text;
}
