import { type RefObject, useEffect, useState } from 'react';

/** One observer serves all elements with the same root and margin: lists hold hundreds of them. */
const observers = new WeakMap<Node, Map<number, IntersectionObserver>>();
const callbacks = new Map<Element, () => void>();

function tellNear(entries: IntersectionObserverEntry[]): void {
  for (const { target, isIntersecting } of entries) {
    if (isIntersecting) callbacks.get(target)?.();
  }
}

function observerFor(root: Element | null, marginPx: number): IntersectionObserver {
  const byMargin = observers.get(root ?? document) ?? new Map<number, IntersectionObserver>();
  observers.set(root ?? document, byMargin);
  const known = byMargin.get(marginPx);
  if (known) return known;
  const margin = `${marginPx}px 0px`;
  // Pages scroll inside the app's column, which clips `rootMargin`; `scrollMargin` extends that scroller.
  const observer = new IntersectionObserver(tellNear, { root, rootMargin: margin, scrollMargin: margin });
  byMargin.set(marginPx, observer);
  return observer;
}

function scrollerOf({ parentElement: parent }: Element): Element | null {
  if (!parent) return null;
  const overflows = parent.scrollHeight > parent.clientHeight;
  return overflows && /auto|scroll/.test(getComputedStyle(parent).overflowY) ? parent : scrollerOf(parent);
}

/**
 * Web views without `scrollMargin` apply the margin only to the observer's own root. The viewport stays one
 * of the roots, since a scroller never sees a fixed element inside it.
 */
function rootsOf(element: Element): (Element | null)[] {
  const scroller = 'scrollMargin' in IntersectionObserver.prototype ? null : scrollerOf(element);
  return scroller ? [null, scroller] : [null];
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
  const watching = rootsOf(element).map((root) => observerFor(root, marginPx));
  function stop(): void {
    if (callbacks.get(element) !== arrive) return;
    callbacks.delete(element);
    for (const observer of watching) observer.unobserve(element);
  }
  function arrive(): void {
    stop();
    onNear();
  }
  callbacks.set(element, arrive);
  for (const observer of watching) observer.observe(element);
  return stop;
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
