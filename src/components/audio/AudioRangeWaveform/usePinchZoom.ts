import { type PointerEvent, type RefObject, useRef, useState } from 'react';
import { capturePointer } from '@/lib/gestures/capturePointer';
import { createPinchTracker } from '@/lib/gestures/pinch';
import { anchorAt, type PinchAnchor, pinchedView } from './pinch';
import type { WaveformSession } from './session';
import type { WaveformUndoEntry } from './undo';

interface Gesture {
  anchor: PinchAnchor;
  before: WaveformUndoEntry | null;
  changed: boolean;
}

/** Two fingers on the waveform zoom it; one finger scrolls as usual. */
export function usePinchZoom(session: RefObject<WaveformSession | null>) {
  const [tracker] = useState(createPinchTracker);
  const gesture = useRef<Gesture | null>(null);

  /**
   * Called when a finger is added or lifted: the pinch so far becomes one undo step, and the next
   * pair begins a new one.
   */
  function restart(area: Element): void {
    const waveform = session.current;
    waveform?.applyPendingZoom();
    if (gesture.current?.changed && gesture.current.before) waveform?.remember(gesture.current.before);
    gesture.current = null;

    const pinch = tracker.pinch();
    const view = waveform?.zoomView();
    if (!waveform || !view || !pinch || tracker.pointers.size !== 2) return;
    const anchor = anchorAt(pinch.center.x - area.getBoundingClientRect().left, view);
    gesture.current = { anchor, before: waveform.snapshot(), changed: false };
    for (const id of tracker.pointers.keys()) capturePointer(area, id);
  }

  function onPointerEnd(event: PointerEvent): void {
    if (tracker.up(event)) restart(event.currentTarget);
  }

  return {
    onPointerDown(event: PointerEvent) {
      if (event.pointerType !== 'touch') return;
      tracker.down(event);
      restart(event.currentTarget);
      if (gesture.current) event.preventDefault();
    },
    onPointerMove(event: PointerEvent) {
      const pinch = tracker.move(event);
      const view = session.current?.zoomView();
      if (!pinch || !view || !gesture.current) return;
      event.preventDefault();
      const next = pinchedView(gesture.current.anchor, pinch.scale, view);
      if (!next) return;
      gesture.current.changed = true;
      session.current?.requestZoom(next);
    },
    onPointerUp: onPointerEnd,
    onPointerCancel: onPointerEnd,
  };
}
