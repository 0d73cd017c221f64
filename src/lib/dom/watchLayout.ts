import { type Rect, unionRect } from '../gestures/geometry';

/** Around all matching elements, in viewport coordinates; null when none is shown. */
export const rectAround = (selector: string): Rect | null =>
  unionRect([...document.querySelectorAll(selector)].map((element) => element.getBoundingClientRect()));

const CONTENT = { subtree: true, childList: true, characterData: true, attributeFilter: ['hidden'] };

/**
 * Calls `measure` in the next frame, after every scroll and resize, and after each of the delays, for
 * elements that are still sliding into place. With `content`, also after each change of what that contains. Returns
 * a cleanup function.
 */
export function watchLayout(
  measure: () => void,
  remeasureAfterMs: readonly number[],
  content?: Element,
): () => void {
  let frame = 0;
  function schedule(): void {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(measure);
  }
  const listening = new AbortController();
  window.addEventListener('resize', schedule, { signal: listening.signal });
  window.addEventListener('scroll', schedule, { signal: listening.signal, capture: true });
  const changes = new MutationObserver(schedule);
  if (content) {
    changes.observe(content, CONTENT);
    // The lengths that the whole app shares are set there, such as the player's room.
    changes.observe(document.documentElement, { attributeFilter: ['style'] });
  }
  const timers = remeasureAfterMs.map((delayMs) => setTimeout(schedule, delayMs));
  schedule();
  return () => {
    listening.abort();
    changes.disconnect();
    timers.forEach(clearTimeout);
    cancelAnimationFrame(frame);
  };
}
