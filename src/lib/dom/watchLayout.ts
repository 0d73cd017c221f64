import { type Rect, unionRect } from '../gestures/geometry';

/** Around all matching elements, in viewport coordinates; null when none is shown. */
export const rectAround = (selector: string): Rect | null =>
  unionRect([...document.querySelectorAll(selector)].map((element) => element.getBoundingClientRect()));

/**
 * Calls `measure` in the next frame, after every scroll and resize, and after each of the delays, for
 * elements that are still sliding into place. Returns a cleanup function.
 */
export function watchLayout(measure: () => void, remeasureAfterMs: readonly number[]): () => void {
  let frame = 0;
  function schedule(): void {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(measure);
  }
  const listening = new AbortController();
  window.addEventListener('resize', schedule, { signal: listening.signal });
  window.addEventListener('scroll', schedule, { signal: listening.signal, capture: true });
  const timers = remeasureAfterMs.map((delayMs) => setTimeout(schedule, delayMs));
  schedule();
  return () => {
    listening.abort();
    timers.forEach(clearTimeout);
    cancelAnimationFrame(frame);
  };
}
