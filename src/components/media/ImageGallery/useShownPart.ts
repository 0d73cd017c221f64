import { useEffect, useRef, useState } from 'react';
import { useLatest } from '@/lib/react/useLatest';

const STEP = 24;
/** Drawing a whole step in one frame would interrupt the scrolling. */
const PER_FRAME = 6;
const NEAR_PX = 200;

/** Calls `onNear` when the element comes close to the visible area, and at once if it already is. */
function watchNear(element: Element, onNear: () => void): () => void {
  if (typeof IntersectionObserver !== 'undefined') {
    const margin = `${NEAR_PX}px 0px`;
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some((entry) => entry.isIntersecting)) onNear();
      },
      // Pages scroll inside the app's column, where the root's margin alone has no effect.
      { rootMargin: margin, scrollMargin: margin },
    );
    observer.observe(element);
    return () => observer.disconnect();
  }
  const test = () => {
    if (element.getBoundingClientRect().top <= window.innerHeight + NEAR_PX) onNear();
  };
  // Scrolling of inner containers doesn't bubble.
  document.addEventListener('scroll', test, true);
  test();
  return () => document.removeEventListener('scroll', test, true);
}

interface ShownPartOptions {
  /** Another key starts again with the first part. */
  resetKey: string;
  length: number;
  /** Whether more items can be loaded once all are shown. */
  hasMore: boolean;
  onMore: () => void;
  /** Must change whenever items have been loaded. */
  loadedCount: number;
}

/**
 * Limits how much of a long list is rendered. The part grows while its end, marked by `sentinel`, is near.
 */
export function useShownPart({ resetKey, length, hasMore, onMore, loadedCount }: ShownPartOptions) {
  const sentinel = useRef<HTMLDivElement>(null);
  const [grown, setGrown] = useState({ resetKey, count: STEP, target: STEP });
  if (grown.resetKey !== resetKey) setGrown({ resetKey, count: STEP, target: STEP });
  const { count, target } = grown;
  const onNear = useLatest(() => {
    if (count < length) setGrown({ resetKey, count, target: Math.min(count + STEP, length) });
    else onMore();
  });

  useEffect(() => {
    if (count >= target) return;
    const frame = requestAnimationFrame(() =>
      setGrown({ resetKey, count: Math.min(count + PER_FRAME, target), target }),
    );
    return () => cancelAnimationFrame(frame);
  }, [resetKey, count, target]);

  // Observes the end again after each growth, so that the list keeps growing while its end is near. A failed
  // load adds nothing: the next one starts when the user scrolls back to the end.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again after each growth.
  useEffect(() => {
    if (!sentinel.current || count < target) return;
    return watchNear(sentinel.current, () => onNear.current());
  }, [resetKey, count, target, length, hasMore, loadedCount, onNear]);

  return { count, sentinel, hasSentinel: count < length || hasMore };
}
