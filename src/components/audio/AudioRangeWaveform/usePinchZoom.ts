import { type PointerEvent, type RefObject, useRef, useState } from 'react';
import { capturePointer } from '@/lib/gestures/capturePointer';
import { pinchGesture } from './pinch';
import type { WaveformSession } from './session';
import type { WaveformUndoEntry } from './undo';

/** Two fingers on the waveform zoom it; one scrolls as everywhere. */
export function usePinchZoom(
  container: RefObject<HTMLDivElement | null>,
  session: RefObject<WaveformSession | null>,
) {
  const [gesture] = useState(pinchGesture);
  const before = useRef<WaveformUndoEntry | null>(null);
  const changed = useRef(false);

  const onEnd = (event: PointerEvent) => {
    if (event.pointerType !== 'touch') return;
    session.current?.applyPendingZoom();
    if (!gesture.up(event.pointerId)) return;
    if (changed.current && before.current) session.current?.remember(before.current);
    before.current = null;
    changed.current = false;
  };

  return {
    onPointerDown(event: PointerEvent) {
      const box = container.current;
      if (event.pointerType !== 'touch' || !box) return;
      const finger = { x: event.clientX, y: event.clientY };
      const view = session.current?.zoomView() ?? null;
      if (!gesture.down(event.pointerId, finger, box.getBoundingClientRect().left, view)) return;
      before.current = session.current?.snapshot() ?? null;
      event.preventDefault();
      for (const id of gesture.fingerIds()) capturePointer(box, id);
    },
    onPointerMove(event: PointerEvent) {
      const view = session.current?.zoomView();
      if (event.pointerType !== 'touch' || !view) return;
      const next = gesture.move(event.pointerId, { x: event.clientX, y: event.clientY }, view);
      if (gesture.isPinching()) event.preventDefault();
      if (!next) return;
      changed.current = true;
      session.current?.requestZoom(next);
    },
    onPointerUp: onEnd,
    onPointerCancel: onEnd,
  };
}
