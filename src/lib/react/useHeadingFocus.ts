import { useEffect, useRef } from 'react';
import { focusArrival } from '../dom/focusContainer';

/**
 * For what opens within a page, such as the next step of a form: focuses the first heading that the selector finds
 * whenever the trigger changes, since what had the focus is gone.
 */
export function useHeadingFocus(selector: string, trigger: unknown): void {
  const lastTrigger = useRef(trigger);
  useEffect(() => {
    if (trigger === lastTrigger.current) return;
    lastTrigger.current = trigger;
    const heading = document.querySelector<HTMLElement>(selector);
    if (heading) focusArrival(heading);
  }, [selector, trigger]);
}
