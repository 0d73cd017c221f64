import type { PointerEvent, RefObject } from 'react';
import type { DragOptions } from '@/lib/gestures/pointerDrag';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { bottomOffset, clampLift, nominalViewWidth } from '../../model/placement';
import { usePlayerView } from '../viewContext';

interface LiftDragOptions extends Pick<DragOptions, 'intent' | 'longPressMs' | 'onStart' | 'onFinish'> {
  view: 'bar' | 'panel';
  element: RefObject<HTMLElement | null>;
  height: number;
}

/**
 * Positions the bar or the panel, and lets the user drag it by a handle. Nothing renders until the drag ends.
 */
export function useLiftDrag({ view, element, height, ...gesture }: LiftDragOptions) {
  const { screen, lift, setLift } = usePlayerView().placement;
  const drag = usePointerDrag();
  const start = clampLift(lift, view, height, screen);
  const width = nominalViewWidth(view, screen);

  function displace(dx: number, dy: number): void {
    element.current?.style.setProperty('--gmp-drag-x', `${dx}px`);
    element.current?.style.setProperty('--gmp-drag-y', `${dy}px`);
  }

  function onPointerDown(event: PointerEvent): void {
    let moved = start;
    let hasLeftPress = false;
    drag.begin(event, {
      ...gesture,
      perFrame: true,
      onMove(move) {
        hasLeftPress ||= (gesture.intent?.(move) ?? 'start') === 'start';
        const wanted = { offset: start.offset - move.dy, offsetX: start.offsetX + move.dx };
        moved = clampLift(wanted, view, height, screen);
        displace(moved.offsetX - start.offsetX, start.offset - moved.offset);
      },
      onFinish() {
        displace(0, 0);
        if (hasLeftPress) setLift(moved);
        gesture.onFinish?.();
      },
    });
  }

  const left = (screen.width - width) / 2 + start.offsetX;
  return {
    style: { left, bottom: bottomOffset(view, screen, start.offset), width, height },
    offset: start.offset,
    /** The lift as far as it fits. A page's bar lifts the view only while it is there, so that isn't kept. */
    liftToKeep: { ...lift, offset: Math.min(lift.offset, start.offset) },
    onPointerDown,
  };
}
