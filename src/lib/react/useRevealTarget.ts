import { type RefObject, useEffect, useRef } from 'react';
import { focusArrival } from '../dom/focusContainer';

/** Lets the new content be laid out first. */
const REVEAL_DELAY_MS = 100;

/**
 * A ref for the element that is scrolled into view and gets the focus whenever the trigger changes, for results below
 * the screen.
 */
export function useRevealTarget(trigger: string | number): RefObject<HTMLDivElement | null> {
  const target = useRef<HTMLDivElement>(null);
  const lastTrigger = useRef(trigger);
  useEffect(() => {
    if (trigger === lastTrigger.current) return;
    lastTrigger.current = trigger;
    const timer = setTimeout(() => {
      if (!target.current) return;
      target.current.scrollIntoView({ behavior: 'smooth', block: 'center' });
      focusArrival(target.current);
    }, REVEAL_DELAY_MS);
    return () => clearTimeout(timer);
  }, [trigger]);
  return target;
}
