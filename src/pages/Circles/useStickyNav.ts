import { useEffect, useRef, useState } from 'react';

const STUCK_WITHIN_PX = 1;

/**
 * A block that sticks to the top of its scroller. If `content` changes while it is stuck, the new content
 * starts right below it.
 */
export function useStickyNav(content: string) {
  const scroller = useRef<HTMLDivElement>(null);
  const anchor = useRef<HTMLDivElement>(null);
  const [isStuck, setStuck] = useState(false);
  const shown = useRef(content);

  useEffect(() => {
    const container = scroller.current!;
    const start = anchor.current!;
    const isPast = () => start.offsetTop - container.scrollTop <= STUCK_WITHIN_PX;
    if (shown.current !== content && isPast()) container.scrollTop = start.offsetTop;
    shown.current = content;

    const update = () => setStuck(isPast());
    update();
    container.addEventListener('scroll', update, { passive: true });
    return () => container.removeEventListener('scroll', update);
  }, [content]);

  return { scroller, anchor, isStuck };
}
