import { type RefObject, useEffect, useState } from 'react';

/** One observer serves all elements with the same margin: lists hold hundreds of them. */
const observers = new Map<number, IntersectionObserver>();
const callbacks = new Map<Element, () => void>();

function tellNear(entries: IntersectionObserverEntry[], observer: IntersectionObserver): void {
  for (const { target, isIntersecting } of entries) {
    const onNear = isIntersecting ? callbacks.get(target) : undefined;
    if (!onNear) continue;
    callbacks.delete(target);
    observer.unobserve(target);
    onNear();
  }
}

function observerFor(marginPx: number): IntersectionObserver {
  const known = observers.get(marginPx);
  if (known) return known;
  const margin = `${marginPx}px 0px`;
  // Pages scroll inside the app's column, which the first margin alone doesn't reach beyond.
  const observer = new IntersectionObserver(tellNear, { rootMargin: margin, scrollMargin: margin });
  observers.set(marginPx, observer);
  return observer;
}

/**
 * Calls `onNear` once, when the element comes within `marginPx` above or below the viewport; at once without an
 * observer. Returns a cleanup function.
 */
export function observeNearViewport(element: Element, marginPx: number, onNear: () => void): () => void {
  if (typeof IntersectionObserver === 'undefined') {
    onNear();
    return () => {};
  }
  const observer = observerFor(marginPx);
  callbacks.set(element, onNear);
  observer.observe(element);
  return () => {
    if (callbacks.get(element) !== onNear) return;
    callbacks.delete(element);
    observer.unobserve(element);
  };
}

/** True from the moment the element has come near the viewport. */
export function useNearViewport(ref: RefObject<Element | null>, marginPx: number): boolean {
  const [near, setNear] = useState(false);
  useEffect(() => {
    if (near || !ref.current) return;
    return observeNearViewport(ref.current, marginPx, () => setNear(true));
  }, [near, ref, marginPx]);
  return near;
}
