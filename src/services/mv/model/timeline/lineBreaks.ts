/**
 * A line may break after spaces, and next to Chinese characters and punctuation, but not before closing or after
 * opening punctuation. Each alternative is a character that stays together with the next one.
 */
const WORDS =
  /(?:[^\s\u3001-\u30ff\u3400-\u9fff\uff01-\uff5e](?![\u3001-\u30ff\u3400-\u9fff\uff01-\uff5e])|[\p{Ps}\p{Pi}]|\S(?=[\s\p{Pe}\p{Pf}\p{Po}]))*./gsu;

/** The parts of a text between which a line may break. Spaces end a part. */
export const splitWords = (text: string): string[] => text.match(WORDS) ?? [];

/** Groups a list that has one item for each code point of the text. */
export function groupByWord<Item>(text: string, items: readonly Item[]): Item[][] {
  const rest = [...items];
  return splitWords(text).map((word) => rest.splice(0, [...word].length));
}

/** Breaks lines that are too long at the space nearest to their middle, if both halves then fit. */
export function breakAtSpaces(text: string, fits: (line: string) => boolean): string {
  const lines = text.split('\n').map((line) => {
    if (fits(line)) return line;
    const halves = [...line.matchAll(/\s+/g)]
      .map(({ index, 0: gap }) => [line.slice(0, index), line.slice(index + gap.length)] as const)
      .filter(([first, second]) => first && second && fits(first) && fits(second));
    const unevenness = ([first, second]: readonly [string, string]) => Math.abs(first.length - second.length);
    return halves.sort((a, b) => unevenness(a) - unevenness(b))[0]?.join('\n') ?? line;
  });
  return lines.join('\n');
}
