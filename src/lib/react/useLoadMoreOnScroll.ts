import { useEffect, useRef } from 'react';
import type { PagedList } from './usePagedList';

interface LoadMoreOptions {
  /** How near the end the next page is asked for. */
  distancePx: number;
  paused?: boolean;
}

/**
 * Feeds a scrolling area from paged lists; spread the result onto the area. It asks when the user nears the end,
 * and by itself while the content is too short to scroll that far. Only the user's scroll repeats a failed page.
 */
export function useLoadMoreOnScroll(
  lists: readonly PagedList<unknown>[],
  { distancePx, paused = false }: LoadMoreOptions,
) {
  const ref = useRef<HTMLDivElement>(null);
  const waiting = paused ? [] : lists.filter((list) => list.hasMore && !list.loading);

  // After every render: whatever changes the content, such as a filter, may have made it too short.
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
