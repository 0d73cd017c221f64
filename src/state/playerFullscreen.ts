/** Whether the player covers the screen; animated scenes behind it pause meanwhile. */
const BODY_CLASS = 'gmp-fullscreen-open';
const CHANGE_EVENT = 'vesaro:player-fullscreen-change';

/**
 * Without a document, the state reads as closed, and setting or listening does nothing.
 */
const page = (): Document | null => (typeof document === 'undefined' ? null : document);

export const isPlayerFullscreenOpen = (): boolean => page()?.body.classList.contains(BODY_CLASS) ?? false;

export function setPlayerFullscreen(open: boolean): void {
  // The class changes before the event, so a callback that asks `isPlayerFullscreenOpen` gets the
  // new state. Setting the same state again keeps the class but still sends the event.
  page()?.body.classList.toggle(BODY_CLASS, open);
  page()?.dispatchEvent(new CustomEvent(CHANGE_EVENT, { detail: open }));
}

/** Returns a cleanup function. */
export function onPlayerFullscreenChange(callback: (open: boolean) => void): () => void {
  const listener = (event: Event) => callback((event as CustomEvent).detail === true);
  page()?.addEventListener(CHANGE_EVENT, listener);
  return () => page()?.removeEventListener(CHANGE_EVENT, listener);
}
