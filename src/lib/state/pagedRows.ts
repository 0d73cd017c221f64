/** A list that is read page by page, while its rows also change on the screen. */
export interface PagedRows<Row> {
  rows: Row[];
  hasMore: boolean;
  /** False until the first page has arrived: the number of rows is unknown. */
  isRead: boolean;
}

export const noRows = <Row>(): PagedRows<Row> => ({ rows: [], hasMore: false, isRead: false });

/** Takes a fresh first page. The rows of later pages stay if they still follow it. */
export function withFirstPage<Row extends { id: string }>(
  list: PagedRows<Row>,
  page: Row[],
  pageSize: number,
): PagedRows<Row> {
  if (page.length < pageSize) return { rows: page, hasMore: false, isRead: true };
  const end = list.rows.findIndex(({ id }) => id === page.at(-1)!.id) + 1;
  const isSameList = end > 0;
  return {
    rows: isSameList ? [...page, ...list.rows.slice(end)] : page,
    hasMore: !isSameList || list.hasMore,
    isRead: true,
  };
}

/**
 * Adds the page that was requested when the list had `offset` rows. If a row was added or deleted since, the page
 * no longer fits, and has to be requested again.
 */
export function withNextPage<Row extends { id: string }>(
  list: PagedRows<Row>,
  page: Row[],
  pageSize: number,
  offset: number,
): PagedRows<Row> {
  if (list.rows.length !== offset) return list;
  const known = new Set(list.rows.map(({ id }) => id));
  return {
    rows: [...list.rows, ...page.filter(({ id }) => !known.has(id))],
    hasMore: page.length === pageSize,
    isRead: true,
  };
}
