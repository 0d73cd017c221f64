import { renderHook } from '@testing/renderHook';
import { act } from 'react';
import { expect, it } from 'vitest';
import { type FetchPage, usePagedList } from './usePagedList';

function openList() {
  const requests: { page: number; answer(ids: string[]): Promise<void>; fail(): Promise<void> }[] = [];
  const fetchPage: FetchPage<{ id: string }> = (page) =>
    new Promise((resolve, reject) => {
      requests.push({
        page,
        answer: (ids) => act(async () => resolve({ rows: ids.map((id) => ({ id })), hasMore: true })),
        fail: () => act(async () => reject(new Error('offline'))),
      });
    });
  const { result, rerender } = renderHook(
    (scope: string) => usePagedList(scope, fetchPage),
    'first' as string,
  );
  const loadMore = () => act(() => void result.current.loadMore());
  return { requests, rerender, loadMore, ids: () => result.current.rows.map((row) => row.id) };
}

it('reads one page at a time, repeats a failed one, and lists each id once', async () => {
  const { requests, loadMore, ids } = openList();
  loadMore();
  await requests[0]!.answer(['a', 'b']);
  loadMore();
  await requests[1]!.fail();
  loadMore();
  await requests[2]!.answer(['b', 'c']);
  expect(requests.map(({ page }) => page)).toEqual([1, 2, 2]);
  expect(ids()).toEqual(['a', 'b', 'c']);
});

it('drops the late answer of an earlier scope', async () => {
  const { requests, rerender, ids } = openList();
  rerender('second');
  await requests[1]!.answer(['new']);
  await requests[0]!.answer(['old']);
  expect(ids()).toEqual(['new']);
});
