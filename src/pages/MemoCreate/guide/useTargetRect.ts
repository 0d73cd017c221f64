import { useEffect, useState } from 'react';
import { type Rect, unionRect } from '../model/guideLayout';

/** Targets may still be sliding into place. */
const REMEASURE_AFTER_MS = [120, 360];

const unionTargetRect = (selector: string): Rect | null =>
  unionRect([...document.querySelectorAll(selector)].map((element) => element.getBoundingClientRect()));

/** Follows the rectangle around the matching elements: null when none is shown, undefined until measured. */
export function useTargetRect(selector: string): Rect | null | undefined {
  const [rect, setRect] = useState<Rect | null>();

  useEffect(() => {
    let frame = 0;
    const measure = () => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => setRect(unionTargetRect(selector)));
    };
    const listening = new AbortController();
    window.addEventListener('resize', measure, { signal: listening.signal });
    window.addEventListener('scroll', measure, { signal: listening.signal, capture: true });
    const timers = REMEASURE_AFTER_MS.map((delayMs) => setTimeout(measure, delayMs));
    measure();
    return () => {
      listening.abort();
      timers.forEach(clearTimeout);
      cancelAnimationFrame(frame);
    };
  }, [selector]);

  return rect;
}
