import { startTransition, useCallback, useState } from 'react';
import { observeNearViewport } from '../dom/nearViewport';
import { clamp } from '../numbers';

interface GrowingListOptions {
  pageSize?: number;
  aheadPx?: number;
  /** How many items are there from the start; a page by default. */
  firstCount?: number;
}

/** Of a list that has grown long, each step adds a sixteenth, up to this number of pages. */
const MAX_STEP_PAGES = 10;

/**
 * Shows a long list a page at a time: another one whenever the element of `endRef` comes near the viewport. The
 * steps become longer, so that the end of thousands of items can be reached.
 */
export function useGrowingList<Item>(
  items: readonly Item[],
  { pageSize = 16, aheadPx = 400, firstCount = pageSize }: GrowingListOptions = {},
) {
  const [grownTo, setGrownTo] = useState(0);
  const count = Math.max(grownTo, firstCount);
  const hasMore = count < items.length;

  const endRef = useCallback(
    (end: HTMLDivElement | null) => {
      if (!hasMore || !end) return;
      // As a transition the page renders in slices, between the frames of the scrolling.
      const step = clamp(Math.floor(count / 16), pageSize, pageSize * MAX_STEP_PAGES);
      const grow = () => startTransition(() => setGrownTo(count + step));
      return observeNearViewport(end, aheadPx, grow);
    },
    [hasMore, count, pageSize, aheadPx],
  );

  return { shown: items.slice(0, count), endRef };
}
