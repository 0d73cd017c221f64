interface Dated {
  id: string;
  created_at?: string | null;
}

/** A comparator for vault rows. Those without a readable date come last, by descending id. */
export function newestFirst(a: Dated, b: Dated): number {
  const first = Date.parse(a.created_at ?? '');
  const second = Date.parse(b.created_at ?? '');
  if (Number.isNaN(first)) return Number.isNaN(second) ? b.id.localeCompare(a.id) : 1;
  return Number.isNaN(second) ? -1 : second - first;
}
