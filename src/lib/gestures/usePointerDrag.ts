import { useEffect, useState } from 'react';
import { type DragOptions, isPrimaryPress, type Press, trackDrag } from './pointerDrag';

function createDragController() {
  let current: { cancel?: () => void } | null = null;

  return {
    /** Call it from `onPointerDown`. Ignores a second pointer and other mouse buttons: returns false. */
    begin(press: Press, options: DragOptions): boolean {
      if (current || !isPrimaryPress(press)) return false;
      const gesture: { cancel?: () => void } = {};
      current = gesture;
      gesture.cancel = trackDrag(press, {
        ...options,
        onFinish() {
          current = null;
          options.onFinish?.();
        },
      });
      return true;
    },
    cancel: (): void => current?.cancel?.(),
  };
}

/**
 * One drag at a time, cancelled on unmount. The options are given at the press, so they can close over the
 * pressed item and its position.
 *
 * `holdsScroll` is for long-press drags inside a scrolling area: a touch can be kept from scrolling only if a
 * non-passive listener was there before it began.
 */
export function usePointerDrag({ holdsScroll = false } = {}) {
  const [controller] = useState(createDragController);
  useEffect(() => controller.cancel, [controller]);

  useEffect(() => {
    if (!holdsScroll) return;
    const keepCancelable = () => {};
    window.addEventListener('touchmove', keepCancelable, { passive: false });
    return () => window.removeEventListener('touchmove', keepCancelable);
  }, [holdsScroll]);

  return controller;
}
