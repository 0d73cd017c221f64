import { type TransitionEvent, useLayoutEffect, useState } from 'react';

/** Keeps the overlay in the document while it slides out. */
export function useSlide(isOpen: boolean) {
  const [hasAppeared, setAppeared] = useState(false);

  useLayoutEffect(() => {
    if (!isOpen) return;
    // The slide starts from the place that the browser has last computed, so that needs no frame of its own.
    document.body.getBoundingClientRect();
    setAppeared(true);
  }, [isOpen]);

  return {
    isDrawn: isOpen || hasAppeared,
    isVisible: isOpen && hasAppeared,
    onTransitionEnd(event: TransitionEvent) {
      if (!isOpen && event.target === event.currentTarget) setAppeared(false);
    },
  };
}
