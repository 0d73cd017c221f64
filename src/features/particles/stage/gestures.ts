/*
 * Translates pointer events on the container into changes of the view or calls to the option
 * callbacks. A press starts a drag, whose first clear move fixes it as a turn or a swipe for the
 * rest of the gesture; a press that the pinch tracker claims cancels that drag instead. Options
 * are read anew at each event, so they may change in between.
 */
import { createPinchTracker } from '@/lib/gestures/pinch';
import { isPrimaryPress, trackDrag } from '@/lib/gestures/pointerDrag';
import { clampDistance } from '../model/camera';
import { classifyDrag, swipeDirection, TURN_RAD_PER_PX } from '../model/gestureRules';
import type { StageOptions } from './options';
import type { StageView } from './StageView';

/** One finger rotates the view or swipes, two fingers pinch. Returns a cleanup function. */
export function bindGestures(
  container: HTMLElement,
  view: StageView,
  options: () => StageOptions,
  viewportDistanceScale: () => number,
): () => void {
  const fingers = createPinchTracker();
  let pinchStartDistance = 0;
  let cancelDrag = () => {};

  function startDrag(press: PointerEvent): () => void {
    // Turning is measured from the target at the press, so moves don't accumulate errors: 100 px
    // to the right adds 0.6 rad of yaw.
    const { rx, ry } = view.target;
    const pressedAt = performance.now();
    let kind: ReturnType<typeof classifyDrag> = null;
    return trackDrag(press, {
      intent(drag) {
        const { readOnly, onSwipe } = options();
        kind = classifyDrag(drag, !readOnly && Boolean(onSwipe));
        return kind ? 'start' : 'wait';
      },
      onMove({ dx, dy }) {
        if (kind !== 'turn') return;
        // The move that decided the kind of gesture doesn't rotate the view yet.
        if (view.isDragging) {
          view.target = { rx: rx + dy * TURN_RAD_PER_PX, ry: ry + dx * TURN_RAD_PER_PX };
          options().onViewRotationChange?.(view.group.rotation.x, view.group.rotation.y);
        }
        view.isDragging = true;
      },
      onEnd({ dx }) {
        // A drag that never got a kind, or that turned the view, reports no swipe.
        const direction = kind === 'swipe' && swipeDirection(dx, performance.now() - pressedAt);
        if (direction) options().onSwipe?.(direction);
      },
      onFinish() {
        view.isDragging = false;
      },
    });
  }

  function press(event: PointerEvent): void {
    const { readOnly, enableObserveGestures } = options();
    if ((readOnly && !enableObserveGestures) || !isPrimaryPress(event)) return;
    // The old drag must end before the tracker decides, or it would keep turning the view during a
    // pinch.
    cancelDrag();
    pinchStartDistance = view.distance;
    if (!fingers.down(event)) cancelDrag = startDrag(event);
  }

  function move(event: PointerEvent): void {
    const pinch = fingers.move(event);
    if (!pinch) return;
    // Spreading the fingers brings the camera closer: a scale of 2 takes a start distance of 24 to
    // 12, before clamping.
    const distance = pinchStartDistance / pinch.scale;
    const { onPinchZoom } = options();
    // A look's camera distance refers to the reference stage.
    if (onPinchZoom) onPinchZoom(clampDistance(distance / viewportDistanceScale()));
    else view.pinDistance(distance);
  }

  function release(event: PointerEvent): void {
    // Taking the present distance as the new base avoids a jump if pinching goes on.
    if (fingers.up(event)) pinchStartDistance = view.distance;
  }

  const listening = new AbortController();
  const { signal } = listening;
  container.addEventListener('pointerdown', press, { signal });
  window.addEventListener('pointermove', move, { signal, capture: true });
  window.addEventListener('pointerup', release, { signal, capture: true });
  window.addEventListener('pointercancel', release, { signal, capture: true });
  return () => {
    listening.abort();
    // A running drag isn't covered by the abort signal, so it is cancelled separately.
    cancelDrag();
  };
}
