import { lockScroll } from '@/lib/dom/scrollLock';
import { clamp } from '@/lib/numbers';
import { userStore } from '@/lib/state/userStore';

const DISCOVER_SCROLL_FACTOR = 0.44;
const LINE_HEIGHT_PX = 16;

const wheelLimitPx = () => clamp(window.innerHeight * 0.3, 96, 260);

function wheelDeltaPx({ deltaY, deltaMode }: WheelEvent): number {
  if (deltaMode === WheelEvent.DOM_DELTA_LINE) return deltaY * LINE_HEIGHT_PX;
  return deltaMode === WheelEvent.DOM_DELTA_PAGE ? deltaY * window.innerHeight : deltaY;
}

/** Makes the page's own container the only thing that scrolls. Returns a cleanup function. */
export function lockDocumentScroll(): () => void {
  const { style } = document.documentElement;
  const { overflow } = style;
  style.overflow = 'hidden';
  const unlockBody = lockScroll();
  return () => {
    style.overflow = overflow;
    unlockBody();
  };
}

/** Slows the mouse wheel and limits its steps, so that none skips a card. Returns a cleanup function. */
export function dampedWheelScroll(page: HTMLElement): () => void {
  function onWheel(event: WheelEvent): void {
    // A trackpad's pinch arrives as a wheel with the control key.
    if (event.ctrlKey) return;
    event.preventDefault();
    const limitPx = wheelLimitPx();
    const top = clamp(wheelDeltaPx(event) * DISCOVER_SCROLL_FACTOR, -limitPx, limitPx);
    page.scrollBy({ top, behavior: 'instant' });
  }

  page.addEventListener('wheel', onWheel, { passive: false });
  return () => page.removeEventListener('wheel', onWheel);
}

const places = userStore<{ top: number }>(() => ({ top: 0 }));

/**
 * Restores the scroll position of the user's last visit, and keeps track of it. Returns a cleanup function.
 */
export function keepPlace(page: HTMLElement, userId: string): () => void {
  const place = places(userId);
  page.scrollTop = place.getState().top;
  // Not read at the end: by then the page may be hidden while the next one loads, which resets its position.
  const note = () => place.setState({ top: page.scrollTop });
  page.addEventListener('scroll', note, { passive: true });
  return () => page.removeEventListener('scroll', note);
}
