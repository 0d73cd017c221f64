import { type RefObject, useEffect, useRef } from 'react';
import { focusArrival } from '../dom/focusContainer';
import { useLatest } from './useLatest';

/** Lets the new content be laid out first. */
const REVEAL_DELAY_MS = 100;

/**
 * Focuses what has opened or arrived whenever the trigger changes, such as the heading of the next step, since what had
 * the focus may be gone.
 */
export function useArrivalFocus(trigger: unknown, find: () => HTMLElement | null, delayMs = 0): void {
  const last = useRef(trigger);
  const latestFind = useLatest(find);
  useEffect(() => {
    if (trigger === last.current) return;
    last.current = trigger;
    const timer = setTimeout(() => focusArrival(latestFind.current()), delayMs);
    return () => clearTimeout(timer);
  }, [trigger, delayMs, latestFind]);
}

/** The same for results below the screen: returns a ref for the element, which is also scrolled into view. */
export function useRevealTarget(trigger: string | number): RefObject<HTMLDivElement | null> {
  const target = useRef<HTMLDivElement>(null);
  const reveal = () => {
    target.current?.scrollIntoView({ behavior: 'smooth', block: 'center' });
    return target.current;
  };
  useArrivalFocus(trigger, reveal, REVEAL_DELAY_MS);
  return target;
}
