import { trimmedString } from './values';

/** True when a line begins with a time tag such as [01:12.50]. */
export const hasLrcTimeTags = (text: unknown): boolean =>
  typeof text === 'string' && /^[^\S\r\n]*\[\d{1,2}:\d{1,2}(?:\.\d{1,3})?\]/m.test(text);

/** Lyrics with time tags win over plain ones, any lyrics win over none. */
export function shouldReplaceLyrics(current: unknown, incoming: unknown): boolean {
  if (!trimmedString(incoming)) return false;
  if (!trimmedString(current)) return true;
  return hasLrcTimeTags(incoming) && !hasLrcTimeTags(current);
}

/** The text without time tags and section tags. */
export const stripLyricTags = (lyrics: string | null | undefined): string =>
  (lyrics ?? '')
    // Also matches a bracket that is never closed: looking for its end only once keeps this quick.
    .replace(/\[[^\]\n]*(\]\s*)?/g, (part, end) => (end ? '' : part))
    .trim();
