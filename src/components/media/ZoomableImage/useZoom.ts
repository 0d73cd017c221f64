/*
 * Turns pointer events on an element into a scale and an offset. Each tracked press or release
 * starts a new gesture from the transform reached so far, a pan for one finger or a pinch for two,
 * and moves are computed from that start. The latest transform is held twice: in a ref, which the
 * handlers can read before the next render, and in state, which causes that render. New transforms
 * go through `apply`, which fits them to the sizes measured at that moment.
 */
import { type PointerEvent, type RefObject, useCallback, useLayoutEffect, useRef, useState } from 'react';
import { capturePointer } from '@/lib/gestures/capturePointer';
import { distance, type Point, pointOf } from '@/lib/gestures/geometry';
import { createPinchTracker } from '@/lib/gestures/pinch';
import { clampScale, IDENTITY, isZoomed, type Transform, withinReach, zoomAbout } from './transform';

interface Pan {
  kind: 'pan';
  pointerId: number;
  start: Point;
  before: Transform;
  moved: boolean;
}

interface Pinch {
  kind: 'pinch';
  before: Transform;
  centre: Point;
  /**
   * Fixed to true, so that the end of a pinch can't count as a tap.
   */
  moved: true;
}

interface Touches {
  tracker: ReturnType<typeof createPinchTracker>;
  gesture: Pan | Pinch | null;
  lastTap: { at: number; point: Point } | null;
}

const DOUBLE_TAP_MS = 280;
const DOUBLE_TAP_PX = 30;
const MOVED_PX = 4;

const noTouches = (): Touches => ({ tracker: createPinchTracker(), gesture: null, lastTap: null });

/** The centre of the untransformed element, which also works during a transition. */
function restingCentre(element: HTMLElement): Point {
  // Scaling about the centre leaves the centre in place, so only the translation, m41 and m42, has
  // to be subtracted. The box and the computed style both show the same moment of a running
  // transition.
  const box = element.getBoundingClientRect();
  const shown = new DOMMatrixReadOnly(getComputedStyle(element).transform);
  return { x: box.x + box.width / 2 - shown.m41, y: box.y + box.height / 2 - shown.m42 };
}

/** Handles pinch, pan and double tap for an element. Another `source` resets the zoom. */
export function useZoom(
  element: RefObject<HTMLElement | null>,
  source: string | undefined,
  { maxScale, doubleTapScale }: { maxScale: number; doubleTapScale: number },
) {
  const [transform, setTransform] = useState(IDENTITY);
  const [isTouched, setTouched] = useState(false);
  const current = useRef(IDENTITY);
  const touches = useRef(noTouches());

  const apply = useCallback(
    (wanted: Transform) => {
      const image = element.current;
      const { width, height } = window.visualViewport ?? { width: innerWidth, height: innerHeight };
      const size = { width: image?.offsetWidth ?? 0, height: image?.offsetHeight ?? 0 };
      // The ref must be set here and not on render, as several events may arrive before React
      // renders again.
      current.current = image ? withinReach(wanted, size, { width, height }, maxScale) : IDENTITY;
      setTransform(current.current);
    },
    [element, maxScale],
  );

  // Depends on `maxScale` through `apply`, so the effect below also resets the zoom when that
  // limit changes.
  const reset = useCallback(() => apply(IDENTITY), [apply]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: touches must not carry over to the next image.
  useLayoutEffect(() => {
    touches.current = noTouches();
    setTouched(false);
    reset();
  }, [source, reset]);

  useLayoutEffect(() => {
    // Applies the same transform again: its offsets may lie beyond the limits of the new size.
    const refit = () => apply(current.current);
    const targets = [window, window.visualViewport];
    for (const target of targets) target?.addEventListener('resize', refit);
    return () => {
      for (const target of targets) target?.removeEventListener('resize', refit);
    };
  }, [apply]);

  /** Begins the gesture of the fingers that are on the image, from its current transform. */
  function beginGesture(moved: boolean): void {
    // With two fingers down, the pinch needs the centre as it is now; with one left, the pan
    // starts where that finger is, so the image doesn't jump when the other is lifted.
    const [first, second] = touches.current.tracker.pointers;
    const before = current.current;
    if (first && second && element.current) {
      touches.current.gesture = {
        kind: 'pinch',
        before,
        centre: restingCentre(element.current),
        moved: true,
      };
    } else {
      touches.current.gesture = first
        ? { kind: 'pan', pointerId: first[0], start: first[1], before, moved }
        : null;
    }
  }

  function onPointerDown(event: PointerEvent<HTMLElement>): void {
    event.stopPropagation();
    capturePointer(event.currentTarget, event.pointerId);
    touches.current.tracker.down(event);
    setTouched(true);
    beginGesture(false);
  }

  function onPointerMove(event: PointerEvent<HTMLElement>): void {
    const { tracker, gesture } = touches.current;
    if (!tracker.pointers.has(event.pointerId)) return;
    event.stopPropagation();
    const point = pointOf(event);
    const pinch = tracker.move(event);

    if (gesture?.kind === 'pinch') {
      if (!pinch) return;
      event.preventDefault();
      // Clamped before the offset is computed. If only `withinReach` limited the scale, the offset
      // would belong to a larger scale, and the image would drift while the fingers spread beyond
      // the maximum.
      const scale = clampScale(gesture.before.scale * pinch.scale, maxScale);
      apply(zoomAbout(gesture.before, gesture.centre, scale, pinch.startCenter, pinch.center));
    } else if (gesture?.pointerId === event.pointerId) {
      // Recorded before the check for zoom below, so that scrolling over an unzoomed image isn't
      // taken for a tap. It stays true even if the finger returns to its start.
      if (distance(point, gesture.start) > MOVED_PX) gesture.moved = true;
      const { before, start } = gesture;
      if (!isZoomed(before)) return;
      event.preventDefault();
      apply({ ...before, x: before.x + point.x - start.x, y: before.y + point.y - start.y });
    }
  }

  /** Also handles lost captures, which follow every end: only the first event finds the pointer. */
  function onPointerEnd(event: PointerEvent<HTMLElement>): void {
    const { tracker, gesture } = touches.current;
    if (!tracker.pointers.has(event.pointerId)) return;
    event.stopPropagation();
    // Must be read before `beginGesture` replaces the gesture.
    const moved = gesture?.moved ?? false;
    tracker.up(event);
    // After a pinch, lifting the remaining finger isn't a tap.
    beginGesture(true);
    if (tracker.pointers.size > 0) return;
    setTouched(false);
    // Forgetting the earlier tap keeps a tap, a drag and another tap from counting as a double
    // tap.
    if (moved) touches.current.lastTap = null;
    else tap(event);
  }

  function tap(event: PointerEvent<HTMLElement>): void {
    const { lastTap } = touches.current;
    const point = pointOf(event);
    const at = performance.now();
    const isSecond =
      lastTap && at - lastTap.at <= DOUBLE_TAP_MS && distance(point, lastTap.point) <= DOUBLE_TAP_PX;
    // A second tap uses up the pair, so a quick third one starts a new pair instead of zooming
    // back.
    touches.current.lastTap = isSecond ? null : { at, point };
    if (!isSecond) return;
    event.preventDefault();
    if (isZoomed(current.current)) reset();
    else {
      const scale = clampScale(doubleTapScale, maxScale);
      // The tapped point stays in place: 42 px right of the centre, going from 1× to 2× gives x =
      // 42 − 42 · 2 = −42, before the limits apply.
      apply(zoomAbout(current.current, restingCentre(event.currentTarget), scale, point));
    }
  }

  return {
    transform,
    isTouched,
    reset,
    handlers: {
      onPointerDown,
      onPointerMove,
      onPointerUp: onPointerEnd,
      onPointerCancel: onPointerEnd,
      onLostPointerCapture: onPointerEnd,
    },
  };
}
