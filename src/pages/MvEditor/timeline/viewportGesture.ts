import { type Point, pointOf } from '@/lib/gestures/geometry';
import { createPinchTracker } from '@/lib/gestures/pinch';

type Pointer = Pick<PointerEvent, 'pointerId' | 'clientX' | 'clientY'>;

const PAN_START_PX = 6;
/** A pan begins only if the horizontal movement is at least this many times the vertical one. */
const PAN_DOMINANCE = 1.1;

/** What the gesture controls. Lengths are in pixels, the zoom in pixels per second. */
export interface GestureViewport {
  offset(): number;
  zoom(): number;
  /** The distance of a client position from the playhead line, positive to the right. */
  fromCenter(clientX: number): number;
  scrubTo(offset: number): void;
  zoomTo(zoom: number, anchorTime: number, anchorFromCenter: number): void;
}

type Gesture =
  | { mode: 'idle' | 'pinch-release' }
  | { mode: 'pending-pan' | 'pan'; start: Point; offset: number }
  | { mode: 'pinch'; zoom: number; anchorTime: number; anchorX: number };

/** One finger pans the timeline, two zoom it. The finger that remains after a pinch does nothing. */
export function createViewportGesture(viewport: GestureViewport) {
  const tracker = createPinchTracker();
  let gesture: Gesture = { mode: 'idle' };
  let hasPanned = false;

  return {
    /** Stays true until the next gesture, so that the click at the end of a pan can be ignored. */
    hasPanned: (): boolean => hasPanned,

    down(pointer: Pointer): void {
      const pinch = tracker.down(pointer);
      if (pinch) {
        const [anchorX, zoom] = [viewport.fromCenter(pinch.center.x), viewport.zoom()];
        gesture = {
          mode: 'pinch',
          zoom,
          anchorX,
          anchorTime: Math.max(0, (viewport.offset() + anchorX) / zoom),
        };
      } else {
        gesture = { mode: 'pending-pan', start: pointOf(pointer), offset: viewport.offset() };
        hasPanned = false;
      }
    },

    move(pointer: Pointer): void {
      if (!tracker.pointers.has(pointer.pointerId)) return;
      const pinch = tracker.move(pointer);
      if (gesture.mode === 'pinch' && pinch) {
        viewport.zoomTo(gesture.zoom * pinch.scale, gesture.anchorTime, gesture.anchorX);
      }
      if (gesture.mode !== 'pending-pan' && gesture.mode !== 'pan') return;
      const [dx, dy] = [pointer.clientX - gesture.start.x, pointer.clientY - gesture.start.y];
      const isPan = Math.hypot(dx, dy) >= PAN_START_PX && Math.abs(dx) >= Math.abs(dy) * PAN_DOMINANCE;
      if (gesture.mode === 'pending-pan' && !isPan) return;
      gesture.mode = 'pan';
      hasPanned = true;
      viewport.scrubTo(gesture.offset - dx);
    },

    up(pointer: Pointer): void {
      if (tracker.up(pointer)) gesture = { mode: tracker.pointers.size > 0 ? 'pinch-release' : 'idle' };
    },
  };
}
