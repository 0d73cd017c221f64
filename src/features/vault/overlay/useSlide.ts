import { type TransitionEvent, useEffect, useState } from 'react';

/** Keeps the overlay in the document while it slides out, and lets it be painted hidden before it slides in. */
export function useSlide(isOpen: boolean) {
  const [hasAppeared, setAppeared] = useState(false);

  useEffect(() => {
    if (!isOpen) return;
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => setAppeared(true));
    });
    return () => cancelAnimationFrame(frame);
  }, [isOpen]);

  return {
    isDrawn: isOpen || hasAppeared,
    isVisible: isOpen && hasAppeared,
    onTransitionEnd(event: TransitionEvent) {
      if (!isOpen && event.target === event.currentTarget) setAppeared(false);
    },
  };
}
