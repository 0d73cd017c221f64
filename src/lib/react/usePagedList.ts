import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { listenerList } from '../async/listeners';
import { useLatest } from './useLatest';
import { useRetryOnWake } from './useRetryOnWake';

export type FetchPage<Row> = (page: number) => Promise<{ rows: Row[]; hasMore: boolean }>;

interface PagedListState<Row> {
  rows: Row[];
  /** The last page that was read; 0 before the first. */
  page: number;
  hasMore: boolean;
  loading: boolean;
  /** Why the last request failed, else null. */
  error: unknown;
}

export interface PagedList<Row> extends PagedListState<Row> {
  /**
   * Does nothing while a page loads, and at the end of the list. After a failure it requests that page again.
   */
  loadMore(): void;
}

function createPagedList<Row extends { id: string }>(fetchPage: FetchPage<Row>, isActive: boolean) {
  let state: PagedListState<Row> = { rows: [], page: 0, hasMore: isActive, loading: isActive, error: null };
  let isFetching = false;
  const { subscribe, notify } = listenerList();

  function change(patch: Partial<PagedListState<Row>>): void {
    state = { ...state, ...patch };
    notify();
  }

  async function fetchNext(): Promise<Partial<PagedListState<Row>>> {
    const page = state.page + 1;
    const { rows, hasMore } = await fetchPage(page);
    const known = new Set(state.rows.map((row) => row.id));
    return { page, hasMore, rows: [...state.rows, ...rows.filter((row) => !known.has(row.id))] };
  }

  async function loadMore(): Promise<void> {
    if (isFetching || !state.hasMore) return;
    isFetching = true;
    change({ loading: true, error: null });
    const outcome = await fetchNext().catch((error: unknown) => ({ error }));
    isFetching = false;
    change({ ...outcome, loading: false });
  }

  return { subscribe, loadMore, getState: () => state };
}

/**
 * A list that is read page by page, one request at a time, unique by id. Each `scope` (a user, an opening of a
 * dialog) starts a list of its own at page 1, so late answers never mix; `null` loads nothing. A failed page is
 * repeated when the device is online again or the user returns.
 */
export function usePagedList<Row extends { id: string }>(
  scope: string | null,
  fetchPage: FetchPage<Row>,
): PagedList<Row> {
  const latestFetch = useLatest(fetchPage);
  const list = useMemo(
    () => createPagedList((page) => latestFetch.current(page), scope !== null),
    [scope, latestFetch],
  );
  useEffect(() => void list.loadMore(), [list]);
  const state = useSyncExternalStore(list.subscribe, list.getState);
  useRetryOnWake(Boolean(state.error), list.loadMore);
  return { ...state, loadMore: list.loadMore };
}
