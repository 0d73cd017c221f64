import { type RefObject, useEffect, useState } from 'react';

/** Calls `onNear` once, when the element comes within `marginPx` of the viewport; at once without an observer. */
export function watchNearViewport(element: Element, marginPx: number, onNear: () => void): () => void {
  if (typeof IntersectionObserver === 'undefined') {
    onNear();
    return () => {};
  }
  const observer = new IntersectionObserver(
    (entries) => {
      if (!entries.some((entry) => entry.isIntersecting)) return;
      observer.disconnect();
      onNear();
    },
    // Pages scroll inside the app's column, which the first margin alone doesn't reach beyond.
    { rootMargin: `${marginPx}px`, scrollMargin: `${marginPx}px` },
  );
  observer.observe(element);
  return () => observer.disconnect();
}

/** True from the moment the element has come near the viewport. */
export function useNearViewport(ref: RefObject<Element | null>, marginPx: number): boolean {
  const [near, setNear] = useState(false);
  useEffect(() => {
    if (near || !ref.current) return;
    return watchNearViewport(ref.current, marginPx, () => setNear(true));
  }, [near, ref, marginPx]);
  return near;
}
