import { horizontal } from '@/lib/gestures/dragIntent';
import type { DragOptions, Press } from '@/lib/gestures/pointerDrag';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';

const HOLD_MS = 250;
const sideways = horizontal({ startPx: 8 });

/**
 * Begins a showcase's effect, from `onPointerDown`. A finger starts it by a tap, a short hold or a sideways
 * move, so that a swipe up or down only scrolls the page.
 */
export function useShowcasePress() {
  const drag = usePointerDrag({ holdsScroll: true });
  return (press: Press, options: DragOptions) =>
    drag.begin(press, {
      intent: sideways,
      longPressMs: HOLD_MS,
      onTap(released) {
        options.onStart?.(released, 'move');
        options.onEnd?.(released);
      },
      ...options,
    });
}
