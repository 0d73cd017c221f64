/*
 * Holds the drawer's height in pixels, between a fixed minimum and what the viewport leaves above
 * the navigation. The upper limit is measured anew at opening, for a drag and on a resize, because
 * the viewport can change in between.
 */
import { useEffect, useState } from 'react';
import { useHeightDrag } from '@/lib/gestures/useHeightDrag';
import { clamp } from '@/lib/numbers';

const MIN_HEIGHT_PX = 380;
/** Room for the playlist's header and six rows. */
const OPENING_HEIGHT_PX = 316 + 6 * 47;
const DEFAULT_NAV_HEIGHT_PX = 88;
const MIN_TOP_GAP_PX = 12;

function rootLength(property: string, fallback: number): number {
  // An unset property parses to NaN and gives the fallback. The unit is dropped, so values must be
  // in pixels.
  const length = Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue(property));
  return Number.isFinite(length) ? length : fallback;
}

function maxHeight(): number {
  const viewport = window.visualViewport?.height ?? window.innerHeight;
  const topGap = Math.max(MIN_TOP_GAP_PX, rootLength('--app-safe-content-top', 0));
  // With an 88px navigation and a 12px gap, an 800px viewport allows 700, so the drawer opens at
  // 598. A 450px viewport would allow 350, which is raised to 380.
  return Math.max(
    MIN_HEIGHT_PX,
    viewport - rootLength('--app-bottom-nav-height', DEFAULT_NAV_HEIGHT_PX) - topGap,
  );
}

/**
 * The drawer's height. It is reset at each opening, changed by dragging the handle, and
 * limited by the screen.
 */
export function useDrawerHeight(open: boolean) {
  const [height, setHeight] = useState(OPENING_HEIGHT_PX);
  const { isDragging, onPointerDown, cancel } = useHeightDrag({
    measure: () => ({ height, min: MIN_HEIGHT_PX, max: maxHeight() }),
    onResize: setHeight,
  });

  useEffect(() => {
    if (!open) return;
    setHeight(Math.min(maxHeight(), OPENING_HEIGHT_PX));
    const fit = () => setHeight((current) => clamp(current, MIN_HEIGHT_PX, maxHeight()));
    window.addEventListener('resize', fit);
    window.visualViewport?.addEventListener('resize', fit);
    return () => {
      window.removeEventListener('resize', fit);
      window.visualViewport?.removeEventListener('resize', fit);
      cancel();
    };
  }, [open, cancel]);

  return { height, isDragging, onPointerDown };
}
