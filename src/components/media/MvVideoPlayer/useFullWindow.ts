import { type RefObject, useEffect, useState } from 'react';
import { lockScroll } from '@/lib/dom/scrollLock';
import { useLayer } from '@/lib/react/useLayer';

/** Pages move or hide their own bars when the body has this class. */
const BODY_CLASS = 'mv-video-standalone-active';

/** Shows the player over the whole window. Escape, back and another `resetKey` end that. */
export function useFullWindow(element: RefObject<HTMLElement | null>, resetKey: string) {
  const [openFor, setOpenFor] = useState<string | null>(null);
  const isOpen = openFor === resetKey;
  if (openFor !== null && !isOpen) setOpenFor(null);

  useLayer(isOpen, () => setOpenFor(null), { element });

  useEffect(() => {
    if (!isOpen) return;
    const unlock = lockScroll();
    document.body.classList.add(BODY_CLASS);
    return () => {
      document.body.classList.remove(BODY_CLASS);
      unlock();
    };
  }, [isOpen]);

  return { isOpen, toggle: () => setOpenFor(isOpen ? null : resetKey) };
}
