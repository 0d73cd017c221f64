import type { PointerEvent } from 'react';
import { beyond } from '@/lib/gestures/dragIntent';
import { swallowNextClick } from '@/lib/gestures/swallowClick';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { dotPlacement, type Position } from '../../model/placement';
import { useDragFeedback } from '../placement/useDragFeedback';
import { usePlayerView } from '../viewContext';

const LONG_PRESS_MS = 350;
const leavesStart = beyond(12);

function moveDotTo({ style }: HTMLElement, { left, top }: Position): void {
  style.left = `${left}px`;
  style.top = `${top}px`;
}

/** Dragging moves the dot; a press without a drag expands it. */
export function useDotGesture() {
  const { screen, dot, placeDot, expandFromDot, blockClicks } = usePlayerView().placement;
  const { isDragging, callbacks } = useDragFeedback();
  const drag = usePointerDrag();

  function expand(): void {
    // Otherwise the click of this press would hit the button of the bar that is now under the finger.
    swallowNextClick();
    expandFromDot();
  }

  function onPointerDown(event: PointerEvent<HTMLElement>): void {
    const element = event.currentTarget;
    let moved: Position | null = null;
    drag.begin(event, {
      ...callbacks,
      intent: leavesStart,
      longPressMs: LONG_PRESS_MS,
      perFrame: true,
      swallowClick: false,
      onMove(move) {
        if (!moved && leavesStart(move) !== 'start') return;
        moved = dotPlacement({ left: dot.left + move.dx, top: dot.top + move.dy }, screen);
        moveDotTo(element, moved);
      },
      onEnd(release) {
        if (moved && leavesStart(release) === 'start') {
          placeDot(moved);
          blockClicks();
        } else {
          moveDotTo(element, dot);
          expand();
        }
      },
      onCancel: () => moveDotTo(element, dot),
      onTap: expand,
    });
  }

  return { isDragging, onPointerDown };
}
