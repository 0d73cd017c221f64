import { type PointerEvent, useState } from 'react';
import { useLatest } from '../react/useLatest';
import type { Drag, DragIntent } from './dragIntent';
import { horizontalRatio } from './geometry';
import { usePointerDrag } from './usePointerDrag';

export interface SliderDragOptions {
  /** Usually `horizontal(…)`, which leaves a vertical swipe to the page. */
  intent: DragIntent;
  disabled?: boolean;
  /** Gets the pointer's position across the track, from 0 to 1. */
  onRatio(ratio: number): void;
  onDragStart?(): void;
  onDragEnd?(): void;
}

/** The pointer handling of a slider's track, which needs `touch-action: pan-y`. */
export function useSliderDrag(options: SliderDragOptions) {
  const latest = useLatest(options);
  const [isDragging, setDragging] = useState(false);
  const drag = usePointerDrag();

  function onPointerDown(event: PointerEvent): void {
    if (options.disabled) return;
    const track = event.currentTarget;
    const follow = ({ x }: Drag) => latest.current.onRatio(horizontalRatio(track, x));
    const end = () => {
      setDragging(false);
      latest.current.onDragEnd?.();
    };
    const hasBegun = drag.begin(event, {
      intent: options.intent,
      onStart(start) {
        setDragging(true);
        latest.current.onDragStart?.();
        // A finger's drag starts with a move, which is reported anyway.
        if (start.dx === 0 && start.dy === 0) follow(start);
      },
      onMove: follow,
      onEnd: end,
      onCancel: end,
    });
    // Keeps the mouse from selecting text.
    if (hasBegun && event.pointerType === 'mouse') event.preventDefault();
  }

  return { isDragging, onPointerDown };
}
