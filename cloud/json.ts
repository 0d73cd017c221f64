/** Deeper nesting exhausts the database's stack, after which it answers no more queries. */
const MAX_DEPTH = 100;

/**
 * Many tiny values take up a hundred times the size of their text, and parsing them blocks all other
 * requests.
 */
const MAX_VALUES = 200_000;

/**
 * The escapes of surrogates and of the null character: the database can't store null characters or lone
 * surrogates.
 */
const UNSTORABLE = /\\u(?:0000|d[89a-f])/i;

const storable = (_key: string, value: unknown) =>
  typeof value === 'string' ? value.replace(/[\0\p{Surrogate}]/gu, '') : value;

/** Parses untrusted JSON. Returns undefined if it is invalid, too large or nested too deeply. */
export function parseJson(text: string): unknown {
  if (hasMoreValues(text, MAX_VALUES)) return undefined;
  try {
    const value: unknown = JSON.parse(text, UNSTORABLE.test(text) ? storable : undefined);
    return isDeeper(value, MAX_DEPTH) ? undefined : value;
  } catch {
    return undefined;
  }
}

/**
 * Counts commas and opening brackets, which is faster than parsing: every value but the first of a list or
 * object follows one.
 */
function hasMoreValues(text: string, max: number): boolean {
  let count = 0;
  for (const mark of ',[{') {
    for (let at = text.indexOf(mark); at >= 0 && count <= max; at = text.indexOf(mark, at + 1)) count += 1;
  }
  return count > max;
}

function isDeeper(value: unknown, levels: number): boolean {
  if (typeof value !== 'object' || value === null) return false;
  return levels === 0 || Object.values(value).some((part) => isDeeper(part, levels - 1));
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
