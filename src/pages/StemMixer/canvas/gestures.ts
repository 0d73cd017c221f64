/*
 * Turns pointer and wheel input into changes of the mixer: seeking, painting the envelope, panning
 * and zooming. A press on the zoom bar's thumb grabs it, and any other single press stays pending
 * until it moves far enough to become an edit or a pan. A second finger replaces whatever was
 * going on with a pinch. The current gesture is the only state besides the finger tracker, so
 * `down` must come before the other pointer calls.
 */
import { type Point, pointOf } from '@/lib/gestures/geometry';
import { createPinchTracker, type Pinch } from '@/lib/gestures/pinch';
import { clamp } from '@/lib/numbers';
import {
  envelopeValueAtY,
  fitViewport,
  isZoomed,
  laneOf,
  MAX_WAVE_HEIGHT_SCALE,
  positionAt,
  type Viewport,
  zoomAround,
} from '../model/geometry';
import { selectedTrackOf } from '../store/state';
import type { StemMixer } from '../store/stemMixer';

const DRAG_THRESHOLD_PX = 5;
const THUMB_ZONE_PX = 18;
const THUMB_SLACK_PX = 8;
const WHEEL_FACTOR = 1.15;
const MIN_PINCH_RATIO = 0.1;

type Gesture =
  | { mode: 'none' }
  | { mode: 'pending' | 'edit' | 'pan'; start: Point; last: Point; viewStart: number }
  | { mode: 'range'; grabX: number }
  | { mode: 'pinch'; viewport: Viewport; waveHeightScale: number };

type PointerInput = Pick<PointerEvent, 'pointerId' | 'clientX' | 'clientY'>;
type Box = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>;

const spread = ([a, b]: [Point, Point], axis: keyof Point): number => Math.abs(a[axis] - b[axis]);

/** A tap seeks, a vertical drag paints, a sideways one pans; two fingers and the wheel zoom. */
export function createCanvasGestures({ get, set, edits, transport }: StemMixer, measure: () => Box) {
  const fingers = createPinchTracker();
  let gesture: Gesture = { mode: 'none' };

  // The box is measured anew unless the caller passes one, so scrolling or resizing between events
  // doesn't shift positions.
  const across = (x: number, { left, width } = measure()) => (x - left) / width;
  const panTo = (viewStart: number) => set(fitViewport(get().zoom, viewStart));

  function paint(from: Point, to: Point): void {
    const track = selectedTrackOf(get());
    if (!track) return;
    const box = measure();
    const lane = laneOf(track.waveOffset, get(), box.height);
    // `t` is a position on the whole timeline, not within the track.
    const pointAt = ({ x, y }: Point) => ({
      t: positionAt(get(), across(x, box)),
      v: envelopeValueAtY(lane, y - box.top),
    });
    edits.paintEnvelope(pointAt(from), pointAt(to));
  }

  function pressAt(point: Point): Gesture {
    const { left, top, width, height } = measure();
    const { zoom, viewStart } = get();
    const thumbWidth = width / zoom;
    const onThumbX = point.x - left - viewStart * width;
    const isOnThumb =
      isZoomed(get()) &&
      point.y - top >= height - THUMB_ZONE_PX &&
      onThumbX >= -THUMB_SLACK_PX &&
      onThumbX <= thumbWidth + THUMB_SLACK_PX;
    return isOnThumb
      ? { mode: 'range', grabX: clamp(onThumbX, 0, thumbWidth) }
      : { mode: 'pending', start: point, last: point, viewStart };
  }

  function pinchTo(
    { points, startPoints, startCenter }: Pinch,
    start: Extract<Gesture, { mode: 'pinch' }>,
  ): void {
    // The axis is taken from where the fingers started, so a pinch can't switch between zoom and
    // wave height halfway. A tie counts as horizontal.
    const axis = spread(startPoints, 'x') >= spread(startPoints, 'y') ? 'x' : 'y';
    // The `Math.max(1, …)` avoids a division by zero for fingers that start at the same spot, and
    // the lower bound keeps the factor above zero when they meet.
    const ratio = Math.max(MIN_PINCH_RATIO, spread(points, axis) / Math.max(1, spread(startPoints, axis)));
    if (axis === 'x') set(zoomAround(start.viewport, across(startCenter.x), ratio));
    else set({ waveHeightScale: clamp(start.waveHeightScale * ratio, 1, MAX_WAVE_HEIGHT_SCALE) });
  }

  function dragTo(point: Point, drag: Extract<Gesture, { start: Point }>): void {
    const [dx, dy] = [point.x - drag.start.x, point.y - drag.start.y];
    if (drag.mode === 'pending') {
      if (Math.max(Math.abs(dx), Math.abs(dy)) < DRAG_THRESHOLD_PX) return;
      // The choice is made once and written into the gesture itself, so a stroke that later turns
      // sideways goes on painting. Equal distances count as an edit.
      drag.mode = Math.abs(dy) >= Math.abs(dx) ? 'edit' : 'pan';
      if (drag.mode === 'edit') {
        // The snapshot is taken once, before the first change, which makes the whole stroke a
        // single undo step. The zero-length stroke then paints the point of the press, since
        // `strokePoints` leaves out a stroke's start.
        edits.pushUndoSnapshot();
        paint(drag.start, drag.start);
      }
    }
    if (drag.mode === 'edit') {
      paint(drag.last, point);
      // A pan is computed from the press instead of the last move, so being stopped at an edge
      // adds up no error. Dividing by the zoom makes the content follow the pointer.
      drag.last = point;
    } else panTo(drag.viewStart - dx / measure().width / get().zoom);
  }

  function end(event: PointerInput): void {
    if (fingers.up(event)) gesture = { mode: 'none' };
  }

  return {
    down(event: PointerInput): void {
      const { zoom, viewStart, waveHeightScale } = get();
      // A pinch keeps the view from its start, because its ratio is relative to that moment and
      // not to the previous move.
      gesture = fingers.down(event)
        ? { mode: 'pinch', viewport: { zoom, viewStart }, waveHeightScale }
        : pressAt(pointOf(event));
    },

    move(event: PointerInput): void {
      if (!fingers.pointers.has(event.pointerId)) return;
      const pinch = fingers.move(event);
      // A pinch has no `start`, so the finger left over from one can't begin to pan or paint.
      if (gesture.mode === 'pinch' && pinch) pinchTo(pinch, gesture);
      else if (gesture.mode === 'range') panTo(across(event.clientX - gesture.grabX));
      else if ('start' in gesture) dragTo(pointOf(event), gesture);
    },

    up(event: PointerInput): void {
      // Still pending means that the press never became a drag. This has to be read before `end`
      // can reset the gesture; `cancel` goes straight to `end` and so never seeks.
      if (gesture.mode === 'pending') transport.seekPreview(positionAt(get(), across(event.clientX)));
      end(event);
    },

    cancel: end,

    wheel({ clientX, deltaY }: Pick<WheelEvent, 'clientX' | 'deltaY'>): void {
      // The two factors are inverses, so a step in and a step out cancel each other unless a limit
      // was reached.
      set(zoomAround(get(), across(clientX), deltaY < 0 ? WHEEL_FACTOR : 1 / WHEEL_FACTOR));
    },
  };
}
