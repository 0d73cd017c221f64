import { useEffect, useRef, useState } from 'react';
import { observeNearViewport } from '../dom/nearViewport';

const AHEAD_PX = 400;

/** Shows a long list a page at a time: another one whenever the element of `endRef` comes near the viewport. */
export function useGrowingList<Item>(items: readonly Item[], pageSize = 16, aheadPx = AHEAD_PX) {
  const endRef = useRef<HTMLDivElement>(null);
  const [count, setCount] = useState(pageSize);
  const hasMore = count < items.length;

  useEffect(() => {
    if (!hasMore || !endRef.current) return;
    return observeNearViewport(endRef.current, aheadPx, () => setCount(count + pageSize));
  }, [hasMore, count, pageSize, aheadPx]);

  return { shown: items.slice(0, count), endRef };
}
