import { backendClient } from '@/platform/backendClient';

/** Below the backend's row limit for a reply, so that a page with fewer rows is certainly the last one. */
const ROWS_PER_REPLY = 500;
/** The ids are part of the address, whose length the backend limits. */
const IDS_PER_REQUEST = 100;

/** A query of the backend client. Only one that sorts by something unique is read completely over several pages. */
interface RowQuery<Row> {
  range(from: number, to: number): { throwOnError(): PromiseLike<{ data: Row[] }> };
}

/** Reads every row, however many there are. */
export async function fetchAllRows<Row>(createQuery: () => RowQuery<Row>): Promise<Row[]> {
  const rows: Row[] = [];
  for (;;) {
    const { data } = await createQuery()
      .range(rows.length, rows.length + ROWS_PER_REPLY - 1)
      .throwOnError();
    rows.push(...data);
    if (data.length < ROWS_PER_REPLY) return rows;
  }
}

/** Reads every row that belongs to any of the ids. The query sorts only the rows of its own group of ids. */
export async function fetchRowsByIds<Row>(
  ids: Iterable<string>,
  createQuery: (group: string[]) => RowQuery<Row>,
): Promise<Row[]> {
  const all = [...new Set(ids)];
  const groups: string[][] = [];
  for (let start = 0; start < all.length; start += IDS_PER_REQUEST)
    groups.push(all.slice(start, start + IDS_PER_REQUEST));
  return (await Promise.all(groups.map((group) => fetchAllRows(() => createQuery(group))))).flat();
}

/**
 * Those of the ids that the table has in `column`, in rows with the values of `match`: for example, which of the posts
 * a user has liked.
 */
export async function fetchIdsAmong(
  ids: Iterable<string>,
  table: string,
  match: Record<string, string>,
  column: string,
): Promise<Set<string>> {
  const rows = await fetchRowsByIds(ids, (group) =>
    backendClient.from(table).select<string, Record<string, string>>(column).match(match).in(column, group),
  );
  return new Set(rows.map((row) => row[column]!));
}
