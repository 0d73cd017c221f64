/**
 * Joins tags into text, and parses text into at most `maxCount` tags, dropping blank ones before
 * the cut.
 */
export const tagsText = (tags: readonly string[]): string => tags.join(' / ');

export const parseTags = (text: string, separator: RegExp, maxCount: number): string[] =>
  text
    .split(separator)
    .map((tag) => tag.trim())
    .filter(Boolean)
    .slice(0, maxCount);
