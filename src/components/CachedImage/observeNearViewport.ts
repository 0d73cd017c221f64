/** One observer serves every picture: lists hold hundreds of them. */
const callbacks = new Map<Element, () => void>();
const MARGIN = '400px 0px';
let observer: IntersectionObserver | null = null;

function sharedObserver(): IntersectionObserver {
  observer ??= new IntersectionObserver(
    (entries) => {
      for (const { target, isIntersecting } of entries) {
        const onNear = isIntersecting ? callbacks.get(target) : undefined;
        if (!onNear) continue;
        callbacks.delete(target);
        observer?.unobserve(target);
        onNear();
      }
    },
    // Pages scroll inside the app's column, which the first margin alone doesn't reach beyond.
    { rootMargin: MARGIN, scrollMargin: MARGIN },
  );
  return observer;
}

/** Calls `onNear` once, when the element comes near the viewport; gives the way to stop waiting for it. */
export function observeNearViewport(element: Element, onNear: () => void): () => void {
  if (typeof IntersectionObserver === 'undefined') {
    onNear();
    return () => {};
  }
  callbacks.set(element, onNear);
  sharedObserver().observe(element);
  return () => {
    if (callbacks.get(element) !== onNear) return;
    callbacks.delete(element);
    observer?.unobserve(element);
  };
}
