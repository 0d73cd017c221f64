import { type TransitionEvent, useLayoutEffect, useState } from 'react';

/** Keeps the overlay mounted until it has slid out. */
export function useSlide(isOpen: boolean) {
  const [hasAppeared, setAppeared] = useState(false);

  useLayoutEffect(() => {
    if (!isOpen) return;
    // Forces a layout, so that the transition starts from the initial position without waiting for a frame.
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
