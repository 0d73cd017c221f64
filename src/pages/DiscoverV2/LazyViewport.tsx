import { type ReactNode, useEffect, useRef, useState } from 'react';
import { classNames } from '@/lib/dom/classNames';
import { usePlayerFullscreen } from './usePlayerFullscreen';

interface LazyViewportProps {
  className?: string;
  rootMargin?: string;
  /** In milliseconds; it spares a card at the edge from stopping and starting all the time. */
  pauseDelay?: number;
  /** `mounted`: has been near the viewport. `active`: is near it now, and the player doesn't cover it. */
  children: (mounted: boolean, active: boolean) => ReactNode;
}

export function LazyViewport({
  className,
  rootMargin = '300px',
  pauseDelay = 600,
  children,
}: LazyViewportProps) {
  const element = useRef<HTMLDivElement>(null);
  const [mounted, setMounted] = useState(false);
  const [isNear, setNear] = useState(false);
  const isCovered = usePlayerFullscreen();

  useEffect(() => {
    const target = element.current!;
    let pause: ReturnType<typeof setTimeout> | undefined;
    const onChange = (entries: IntersectionObserverEntry[]) => {
      clearTimeout(pause);
      if (entries.at(-1)?.isIntersecting) {
        setMounted(true);
        setNear(true);
      } else {
        pause = setTimeout(() => setNear(false), pauseDelay);
      }
    };
    // A margin around the window wouldn't reach past the edges of the scrolling container.
    const observer = new IntersectionObserver(onChange, { root: target.closest('.dv2-page'), rootMargin });
    observer.observe(target);
    return () => {
      observer.disconnect();
      clearTimeout(pause);
    };
  }, [rootMargin, pauseDelay]);

  return (
    <div ref={element} className={classNames(className, !isNear && 'dv2-far')}>
      {children(mounted, isNear && !isCovered)}
    </div>
  );
}
