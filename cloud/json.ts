/** Deeper values exhaust the database's stack, after which it answers nobody. */
const MAX_DEPTH = 100;

/** A text of many tiny values takes a hundred times its size, and everybody waits for it. */
const MAX_VALUES = 200_000;

/** The escapes of half an emoji and of a zero character, which no text of the database can hold. */
const UNSTORABLE = /\\u(?:0000|d[89a-f])/i;

const storable = (_key: string, value: unknown) =>
  typeof value === 'string' ? value.replace(/[\0\p{Surrogate}]/gu, '') : value;

/** The value of a JSON text from outside; undefined when it is none, or one beyond reason. */
export function parseJson(text: string): unknown {
  if (hasMoreValues(text, MAX_VALUES)) return undefined;
  try {
    const value: unknown = JSON.parse(text, UNSTORABLE.test(text) ? storable : undefined);
    return isDeeper(value, MAX_DEPTH) ? undefined : value;
  } catch {
    return undefined;
  }
}

/** Every value but the first one of a list or object follows a comma. */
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
