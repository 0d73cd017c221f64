/** Deals items, in their order, to whichever of two columns is shorter so far; the first wins a tie. */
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
