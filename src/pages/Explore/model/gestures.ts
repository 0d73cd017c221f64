/*
 * Translates pointer events into camera changes and star selections. One pointer drags and, when
 * lifted, flings; two pinch to zoom. State runs from `down` through `move` to `up` or `cancel`,
 * and `drag` is null whenever a pinch takes over.
 */
import { distance, type Point, pointOf } from '@/lib/gestures/geometry';
import { createPinchTracker } from '@/lib/gestures/pinch';
import { type Camera, turnBy, zoomBy } from './camera';

const RADIANS_PER_PX = 0.008;
const ZOOM_PER_PX = 0.008;
const FLING_SHARE = 0.6;
const TAP_MS = 300;
const TAP_PX = 12;

export type SkyPointer = Pick<
  PointerEvent,
  'pointerId' | 'pointerType' | 'clientX' | 'clientY' | 'timeStamp'
>;

/**
 * Turns, flings and zooms the camera. `selectAt` takes a viewport point and returns whether a star was there.
 */
export function createSkyGestures(camera: Camera, selectAt: (point: Point) => boolean) {
  const fingers = createPinchTracker();
  let drag: { start: Point; startedAt: number; last: Point; step: Point } | null = null;
  // The distance between the pinching fingers at the last event; zoom follows its change.
  let spreadPx = 0;

  function cancel(event: SkyPointer): void {
    if (fingers.up(event)) drag = null;
    const pinch = fingers.pinch();
    // Measured afresh in case a pinch continues with other fingers, or the zoom would jump.
    if (pinch) spreadPx = distance(...pinch.points);
  }

  return {
    isTouched: () => fingers.pointers.size > 0,
    isDragging: () => drag !== null,
    cancel,

    down(event: SkyPointer): void {
      const point = pointOf(event);
      // A mouse selects on press, and a hit starts no drag. Touch waits for `up`, since the press
      // may still become a drag or pinch.
      if (event.pointerType === 'mouse' && selectAt(point)) return;
      const pinch = fingers.down(event);
      if (pinch) spreadPx = distance(...pinch.points);
      // A second finger ends the drag. Lifting it doesn't bring the drag back, so the remaining
      // finger turns nothing.
      drag = pinch ? null : { start: point, startedAt: event.timeStamp, last: point, step: { x: 0, y: 0 } };
    },

    move(event: SkyPointer): void {
      const pinch = fingers.move(event);
      if (pinch) {
        const spread = distance(...pinch.points);
        zoomBy(camera, (spread - spreadPx) * ZOOM_PER_PX);
        spreadPx = spread;
      } else if (drag && fingers.pointers.has(event.pointerId)) {
        const point = pointOf(event);
        // The latest step is kept for the fling: 10 px make 0.08 radians, and a release then spins
        // at 0.048 per frame.
        drag.step = {
          x: (point.x - drag.last.x) * RADIANS_PER_PX,
          y: (point.y - drag.last.y) * RADIANS_PER_PX,
        };
        drag.last = point;
        turnBy(camera, drag.step);
      }
    },

    up(event: SkyPointer): void {
      if (drag) {
        // Distance is taken from start to last position, not along the path. Both limits are
        // exclusive.
        const isTap = event.timeStamp - drag.startedAt < TAP_MS && distance(drag.start, drag.last) < TAP_PX;
        if (isTap && event.pointerType !== 'mouse') selectAt(drag.start);
        camera.spin = { x: FLING_SHARE * drag.step.x, y: FLING_SHARE * drag.step.y };
      }
      // Comes last, because it clears the drag read above.
      cancel(event);
    },
  };
}
