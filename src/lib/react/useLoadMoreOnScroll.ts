import { useEffect, useRef } from 'react';
import type { PagedList } from './usePagedList';

interface LoadMoreOptions {
  /** The distance from the end at which the next page is requested. */
  distancePx: number;
  paused?: boolean;
}

/**
 * Loads more of a paged list as its scrolling area nears the end; spread the result onto that area. It also
 * loads while the content is too short to scroll that far. A failed page is repeated only when the user
 * scrolls.
 */
export function useLoadMoreOnScroll(
  lists: readonly PagedList<unknown>[],
  { distancePx, paused = false }: LoadMoreOptions,
) {
  const ref = useRef<HTMLDivElement>(null);
  const waiting = paused ? [] : lists.filter((list) => list.hasMore && !list.loading);

  // After every render, because any change of the content, such as a filter, may have made it too short.
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      const area = ref.current;
      if (!area || area.scrollHeight - area.clientHeight > distancePx) return;
      for (const list of waiting) if (!list.error) list.loadMore();
    });
    return () => cancelAnimationFrame(frame);
  });

  function onScroll(): void {
    const { scrollHeight, scrollTop, clientHeight } = ref.current!;
    if (scrollHeight - scrollTop - clientHeight > distancePx) return;
    for (const list of waiting) list.loadMore();
  }

  return { ref, onScroll };
}
