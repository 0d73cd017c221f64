import { useEffect, useState } from 'react';

/**
 * How many of `total` costly parts to render: `first` at once, and `step` more after each painted frame. The
 * top of a long page then shows early, and rendering the rest doesn't block the page.
 */
export function useStagedCount(total: number, first: number, step = first): number {
  const [count, setCount] = useState(first);
  const hasMore = count < total;

  useEffect(() => {
    if (!hasMore) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    // A timer that is set in a frame callback fires once that frame is painted.
    const frame = requestAnimationFrame(() => {
      timer = setTimeout(() => setCount(count + step));
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [hasMore, count, step]);

  return Math.min(count, total);
}
