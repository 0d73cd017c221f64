import { lockScroll } from '@/lib/dom/scrollLock';
import { clamp } from '@/lib/numbers';

const DISCOVER_SCROLL_FACTOR = 0.44;
const LINE_HEIGHT_PX = 16;

const wheelLimitPx = () => clamp(window.innerHeight * 0.3, 96, 260);
const touchLimitPx = () => clamp(window.innerHeight * 0.12, 44, 96);

function wheelDeltaPx({ deltaY, deltaMode }: WheelEvent): number {
  if (deltaMode === WheelEvent.DOM_DELTA_LINE) return deltaY * LINE_HEIGHT_PX;
  return deltaMode === WheelEvent.DOM_DELTA_PAGE ? deltaY * window.innerHeight : deltaY;
}

/** Leaves the page's own container as the only thing that scrolls. Returns a cleanup function. */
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

/** Scrolls in slowed, bounded steps without momentum, so no fling skips the cards. Returns a cleanup function. */
export function dampedPageScroll(page: HTMLElement): () => void {
  const controller = new AbortController();
  const { signal } = controller;
  let fingerY: number | null = null;

  function scrollStep(deltaPx: number, limitPx: number): void {
    const top = clamp(deltaPx * DISCOVER_SCROLL_FACTOR, -limitPx, limitPx);
    if (top !== 0) page.scrollBy({ top, behavior: 'instant' });
  }

  function onWheel(event: WheelEvent): void {
    // A trackpad's pinch arrives as a wheel with the control key.
    if (event.ctrlKey) return;
    event.preventDefault();
    scrollStep(wheelDeltaPx(event), wheelLimitPx());
  }

  function onTouchStart({ touches, target }: TouchEvent): void {
    const isOnShowcase = target instanceof Element && target.closest('.dv2-canvas-area') !== null;
    fingerY = touches.length === 1 && !isOnShowcase ? touches[0]!.clientY : null;
  }

  function onTouchMove(event: TouchEvent): void {
    if (fingerY === null || event.touches.length !== 1) return;
    const { clientY } = event.touches[0]!;
    const deltaPx = fingerY - clientY;
    fingerY = clientY;
    if (deltaPx === 0) return;
    if (event.cancelable) event.preventDefault();
    scrollStep(deltaPx, touchLimitPx());
  }

  function onTouchEnd(): void {
    fingerY = null;
  }

  page.addEventListener('wheel', onWheel, { passive: false, signal });
  page.addEventListener('touchstart', onTouchStart, { passive: true, signal });
  page.addEventListener('touchmove', onTouchMove, { passive: false, signal });
  page.addEventListener('touchend', onTouchEnd, { signal });
  page.addEventListener('touchcancel', onTouchEnd, { signal });
  return () => controller.abort();
}
