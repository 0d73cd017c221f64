import { type PointerEvent, type RefObject, useRef, useState } from 'react';
import { beyond, type DragIntent } from '@/lib/gestures/dragIntent';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { sectionIndexAtY } from '../model/sectionOrder';
import type { Sections } from './useSections';

const LONG_PRESS_MS = 320;
const SCROLL_TOLERANCE_PX = 10;
const MOUSE_THRESHOLD_PX = 4;
const VIBRATION_MS = 12;
const TAP_GUARD_MS = 500;

const unlessScrolling: DragIntent = ({ dy }) => (Math.abs(dy) > SCROLL_TOLERANCE_PX ? 'abort' : 'wait');

/**
 * Lets the user reorder the list's children by their handles: at once with a mouse, after a long
 * press with a finger.
 */
export function useSectionDrag(list: RefObject<HTMLElement | null>, { order, isOpen, move }: Sections) {
  const gesture = usePointerDrag({ holdsScroll: true });
  const [dragging, setDragging] = useState<{ from: number; target: number } | null>(null);
  const guardedUntil = useRef(0);

  function indexAt(y: number): number | null {
    const boxes = [...(list.current?.children ?? [])].map((section) => section.getBoundingClientRect());
    return sectionIndexAtY(boxes, y);
  }

  function onGripPress(event: PointerEvent, from: number): void {
    const isMouse = event.pointerType === 'mouse';
    let target = from;
    gesture.begin(event, {
      ...(isMouse
        ? { intent: beyond(MOUSE_THRESHOLD_PX) }
        : { intent: unlessScrolling, longPressMs: LONG_PRESS_MS }),
      swallowClick: false,
      onStart() {
        if (!isMouse) navigator.vibrate?.(VIBRATION_MS);
        setDragging({ from, target });
      },
      onMove({ y }) {
        const index = indexAt(y);
        if (index === null || index === from || index === target || isOpen(order[index]!.id)) return;
        target = index;
        setDragging({ from, target });
      },
      onEnd({ y }) {
        move(from, isMouse ? target : (indexAt(y) ?? target));
        guardedUntil.current = performance.now() + TAP_GUARD_MS;
      },
      onFinish: () => setDragging(null),
    });
  }

  /** Returns true once after a drag, for the click that follows it and must not open a section. */
  function consumeGuard(): boolean {
    const isGuarded = performance.now() < guardedUntil.current;
    guardedUntil.current = 0;
    return isGuarded;
  }

  return { dragging, onGripPress, consumeGuard };
}
