import { useEffect, useState } from 'react';
import { clamp } from '../numbers';
import { usePageVisible } from '../react/usePageVisible';
import { type SwipeRule, useSwipe } from './useSwipe';

export interface CarouselOptions {
  count: number;
  swipe: SwipeRule;
  /** Continues from the last slide to the first; otherwise it stops at both ends. */
  wrap?: boolean;
  initialIndex?: number;
  /** Advances by itself after this long on a slide, while the page is visible. */
  autoAdvanceMs?: number;
  paused?: boolean;
  pauseWhilePressed?: boolean;
}

/** The shown slide of a carousel. `swipeProps` go on the element that holds the slides. */
export function useCarousel({
  count,
  swipe,
  wrap = false,
  initialIndex = 0,
  autoAdvanceMs,
  paused = false,
  pauseWhilePressed = false,
}: CarouselOptions) {
  const [wanted, setWanted] = useState(initialIndex);
  const [isPressed, setPressed] = useState(false);
  const isVisible = usePageVisible();
  const last = Math.max(0, count - 1);
  const index = clamp(wanted, 0, last);

  const goTo = (target: number) =>
    setWanted(wrap && count > 0 ? ((target % count) + count) % count : clamp(target, 0, last));
  const step = (by: number) => goTo(index + by);
  const swipeProps = useSwipe({
    ...swipe,
    onSwipe: step,
    onPressChange: pauseWhilePressed ? setPressed : undefined,
  });

  const hasPrevious = count > 1 && (wrap || index > 0);
  const hasNext = count > 1 && (wrap || index < last);
  const isRunning = hasNext && isVisible && !paused && !isPressed;
  useEffect(() => {
    if (!isRunning || autoAdvanceMs === undefined) return;
    const timer = setTimeout(() => setWanted((index + 1) % count), autoAdvanceMs);
    return () => clearTimeout(timer);
  }, [isRunning, autoAdvanceMs, index, count]);

  return { index, hasPrevious, hasNext, goTo, step, swipeProps };
}
