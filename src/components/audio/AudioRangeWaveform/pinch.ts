import { clamp } from '@/lib/numbers';
import { limitZoom, type ZoomRequest, type ZoomView } from './zoom';

/** The time between the fingers when a pinch begins. It stays in place while the zoom changes. */
export interface PinchAnchor {
  zoom: number;
  focusTime: number;
  focusRatio: number;
}

/** In pixels per second. */
const SMALLEST_CHANGE = 0.25;

/** `x` is measured from the waveform's left edge. */
export function anchorAt(x: number, view: ZoomView): PinchAnchor {
  const zoom = Math.max(view.zoom, view.fit);
  const focusRatio = clamp(x / view.width, 0, 1);
  const visibleSeconds = Math.min(view.duration, view.width / zoom);
  const focusTime = Math.min(view.duration, view.scroll / zoom + focusRatio * visibleSeconds);
  return { zoom, focusTime, focusRatio };
}

/** The zoom and scroll position that result from the pinch, or null when that changes nothing. */
export function pinchedView(anchor: PinchAnchor, scale: number, view: ZoomView): ZoomRequest | null {
  const zoom = limitZoom(anchor.zoom * scale, view.fit);
  if (Math.abs(zoom - view.zoom) < SMALLEST_CHANGE) return null;
  return { zoom, scroll: Math.max(0, anchor.focusTime * zoom - anchor.focusRatio * view.width) };
}
