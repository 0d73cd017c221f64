/**
 * Distributes items, in their order, over two columns: each goes to the shorter one so far, or to the first
 * if they are equal.
 */
export function masonryColumns<Item>(
  items: readonly Item[],
  heightOf: (item: Item) => number,
): [Item[], Item[]] {
  const columns: [Item[], Item[]] = [[], []];
  const heights: [number, number] = [0, 0];
  for (const item of items) {
    const shorter = heights[1] < heights[0] ? 1 : 0;
    columns[shorter].push(item);
    heights[shorter] += heightOf(item);
  }
  return columns;
}
