/** Events after which the page's content may be outdated. */
export type WakeEvent = 'focus' | 'visible' | 'online' | 'pageshow';

/** The user returns to the page. */
export const PAGE_RETURN: readonly WakeEvent[] = ['focus', 'visible'];

/** Calls `listener` at each of the events; returns a cleanup function. */
export function onWake(events: readonly WakeEvent[], listener: () => void): () => void {
  const controller = new AbortController();
  const { signal } = controller;
  const ifVisible = () => {
    if (!document.hidden) listener();
  };
  for (const event of events) {
    if (event === 'visible') document.addEventListener('visibilitychange', ifVisible, { signal });
    else window.addEventListener(event, event === 'online' ? () => listener() : ifVisible, { signal });
  }
  return () => controller.abort();
}

/** Calls `listener` when the page is hidden or left: a phone may kill a hidden page without another event. */
export function onPageLeave(listener: () => void): () => void {
  const controller = new AbortController();
  const { signal } = controller;
  const ifHidden = () => {
    if (document.hidden) listener();
  };
  document.addEventListener('visibilitychange', ifHidden, { signal });
  window.addEventListener('pagehide', listener, { signal });
  return () => controller.abort();
}
