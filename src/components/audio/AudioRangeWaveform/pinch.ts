import { clamp } from '@/lib/numbers';
import { limitZoom, type ZoomRequest, type ZoomView } from './zoom';

interface Pinch {
  distance: number;
  zoom: number;
  focusTime: number;
  focusRatio: number;
}

interface Finger {
  x: number;
  y: number;
}

const SMALLEST_CHANGE = 0.25;

/**
 * Two fingers on the waveform: they keep the moment between them in place while the zoom follows their
 * distance. `left` is the waveform's left edge on the screen.
 */
export function pinchGesture() {
  const fingers = new Map<number, Finger>();
  let pinch: Pinch | null = null;

  const distance = (): number => {
    const [a, b] = [...fingers.values()];
    return a && b ? Math.hypot(a.x - b.x, a.y - b.y) : 0;
  };

  return {
    fingerIds: () => [...fingers.keys()],
    isPinching: () => pinch !== null,

    /** True when this finger starts a pinch. */
    down(id: number, finger: Finger, left: number, view: ZoomView | null): boolean {
      fingers.set(id, finger);
      if (fingers.size !== 2 || !view) return false;
      const [a, b] = [...fingers.values()] as [Finger, Finger];
      const zoom = Math.max(view.zoom, view.fit);
      const focusRatio = clamp(((a.x + b.x) / 2 - left) / view.width, 0, 1);
      const visibleSeconds = Math.min(view.duration, view.width / zoom);
      const focusTime = Math.min(view.duration, view.scroll / zoom + focusRatio * visibleSeconds);
      pinch = { distance: distance(), zoom, focusTime, focusRatio };
      return pinch.distance > 0;
    },

    /** The zoom and scroll that this movement asks for, or null when it changes nothing. */
    move(id: number, finger: Finger, view: ZoomView): ZoomRequest | null {
      if (!fingers.has(id)) return null;
      fingers.set(id, finger);
      if (!pinch || fingers.size !== 2 || pinch.distance === 0) return null;
      const zoom = limitZoom((pinch.zoom * distance()) / pinch.distance, view.fit);
      if (Math.abs(zoom - view.zoom) < SMALLEST_CHANGE) return null;
      return { zoom, scroll: Math.max(0, pinch.focusTime * zoom - pinch.focusRatio * view.width) };
    },

    /** True when this finger ends the pinch. */
    up(id: number): boolean {
      fingers.delete(id);
      const ended = pinch !== null && fingers.size < 2;
      if (ended) pinch = null;
      return ended;
    },
  };
}
