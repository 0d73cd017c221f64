/*
 * Takes apart the bracketed and quoted lists that selections, conditions and orders are made of.
 * The parts keep their own quotes and brackets, so that callers can parse nested lists or unquote
 * values afterwards.
 */
import { badRequest } from './restError';

/** Limits the recursion of the parsers. */
const MAX_DEPTH = 4;

/** Splits "a,b(c,d),"e,f"" at commas outside of brackets and quotes. */
export function splitList(text: string): string[] {
  const parts: string[] = [];
  let depth = 0;
  let quoted = false;
  let start = 0;
  for (let at = 0; at < text.length; at++) {
    const char = text[at]!;
    if (quoted) {
      // Skips the escaped character, so that \" doesn't end the quotes.
      if (char === '\\') at++;
      else if (char === '"') quoted = false;
    } else if (char === '"') quoted = true;
    else if ('({'.includes(char)) depth++;
    else if (')}'.includes(char)) depth--;
    else if (char === ',' && depth === 0) {
      parts.push(text.slice(start, at).trim());
      start = at + 1;
    }
    // Stops at the first surplus closing bracket; otherwise "a)(b" would end at depth 0 and pass
    // as balanced.
    if (depth < 0) break;
    if (depth > MAX_DEPTH) throw badRequest(`Brackets are nested more than ${MAX_DEPTH} levels deep`);
  }
  if (depth !== 0 || quoted) throw badRequest(`Unbalanced brackets or quotes in "${text}"`);
  const last = text.slice(start).trim();
  // Empty text is an empty list, but "a," has two parts, the second one empty.
  return last || parts.length ? [...parts, last] : [];
}

/** The text inside "(…)". */
export function insideBrackets(text: string): string {
  if (!text.startsWith('(') || !text.endsWith(')'))
    throw badRequest(`Expected a list in brackets, not "${text}"`);
  return text.slice(1, -1);
}

export function unquote(text: string): string {
  // The length check keeps a lone quote from counting as both ends.
  return text.length > 1 && text.startsWith('"') && text.endsWith('"')
    ? text.slice(1, -1).replace(/\\(.)/gs, '$1')
    : text;
}
