import { distance, pointOf } from './geometry';

function fingerDistance({ touches }: TouchEvent): number | null {
  return touches.length === 2 ? Math.max(1, distance(pointOf(touches[0]!), pointOf(touches[1]!))) : null;
}

/**
 * A two-finger pinch on an element that still scrolls with one finger. It uses touch events, because only
 * they can keep the browser from taking over a gesture that has begun. `onStart` returns the listener for
 * that pinch's scale.
 */
export function watchPinch(element: HTMLElement, onStart: () => (scale: number) => void): () => void {
  const listening = new AbortController();
  const options = { passive: false, signal: listening.signal };
  let pinch: { startDistance: number; onScale(scale: number): void } | null = null;

  function restart(event: TouchEvent): void {
    const startDistance = fingerDistance(event);
    pinch = startDistance === null ? null : { startDistance, onScale: onStart() };
    if (pinch && event.cancelable) event.preventDefault();
  }

  function move(event: TouchEvent): void {
    const current = fingerDistance(event);
    if (!pinch || current === null) return;
    if (event.cancelable) event.preventDefault();
    pinch.onScale(current / pinch.startDistance);
  }

  for (const type of ['touchstart', 'touchend', 'touchcancel'] as const)
    element.addEventListener(type, restart, options);
  element.addEventListener('touchmove', move, options);
  return () => listening.abort();
}
