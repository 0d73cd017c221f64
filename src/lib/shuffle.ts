/** A shuffled copy. `random` returns numbers from 0 to 1; the same numbers give the same order. */
export function shuffleWith<Item>(items: readonly Item[], random: () => number): Item[] {
  const shuffled = [...items];
  for (let i = shuffled.length - 1; i > 0; i--) {
    const r = Math.min(0.999999999999, Math.max(0, random()));
    const j = Math.floor(r * (i + 1));
    [shuffled[i], shuffled[j]] = [shuffled[j]!, shuffled[i]!];
  }
  return shuffled;
}
