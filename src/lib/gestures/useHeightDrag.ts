import { type PointerEvent, useState } from 'react';
import { clamp } from '../numbers';
import { usePointerDrag } from './usePointerDrag';

export interface HeightDragOptions {
  /** Called at the press: the current height and its limits, in px. */
  measure(): { height: number; min: number; max: number };
  onResize(heightPx: number): void;
}

/**
 * Props for the handle on top of a bottom panel: dragging it up makes the panel taller. It needs
 * `touch-action: none`.
 */
export function useHeightDrag({ measure, onResize }: HeightDragOptions) {
  const [isDragging, setDragging] = useState(false);
  const drag = usePointerDrag();

  function onPointerDown(event: PointerEvent): void {
    const { height, min, max } = measure();
    drag.begin(event, {
      perFrame: true,
      swallowClick: false,
      onStart: () => setDragging(true),
      onMove: ({ dy }) => onResize(clamp(height - dy, min, max)),
      onFinish: () => setDragging(false),
    });
  }

  return { isDragging, onPointerDown, cancel: drag.cancel };
}
