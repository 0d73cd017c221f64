/** Whole numbers of a version text: "1.10-beta2" gives 1, 10, 2. */
const numbersOf = (text: string): number[] => (text.match(/\d+/g) ?? []).map(Number);

/** Negative, zero or positive. A missing segment counts as 0; texts without numbers compare as texts. */
export function compareVersions(a: string, b: string): number {
  const left = numbersOf(a);
  const right = numbersOf(b);
  if (left.length === 0 || right.length === 0) return a.localeCompare(b);
  for (let index = 0; index < Math.max(left.length, right.length); index += 1) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0);
    if (difference !== 0) return difference;
  }
  return 0;
}

/** A version or build number as text; nothing when it is empty or neither text nor number. */
export function normalizeVersionText(value: unknown): string | null {
  if (typeof value !== 'string' && typeof value !== 'number') return null;
  return String(value).trim() || null;
}
