import { useLatest } from '../react/useLatest';
import type { Press } from './pointerDrag';
import { swallowNextClick } from './swallowClick';
import { usePointerDrag } from './usePointerDrag';

export interface SwipeRule {
  /** Sideways distance that makes a swipe. */
  thresholdPx: number;
  /** Whether exactly the threshold is enough; true by default. */
  inclusive?: boolean;
  /** How many times the vertical distance the sideways one must exceed; by default any slope counts. */
  dominance?: number;
}

/** 1 for a swipe to the left (to the next item), -1 for one to the right, 0 for no swipe. */
export function swipeStep(
  dx: number,
  dy: number,
  { thresholdPx, inclusive = true, dominance = 0 }: SwipeRule,
): -1 | 0 | 1 {
  const across = Math.abs(dx);
  const isFarEnough = inclusive ? across >= thresholdPx : across > thresholdPx;
  if (!isFarEnough || across <= Math.abs(dy) * dominance) return 0;
  return dx < 0 ? 1 : -1;
}

export interface SwipeOptions extends SwipeRule {
  onSwipe(step: -1 | 1): void;
  onPressChange?(isPressed: boolean): void;
}

/** Props for an element that is swiped sideways; it needs `touch-action: pan-y`. Taps inside it still click. */
export function useSwipe(options: SwipeOptions) {
  const latest = useLatest(options);
  const drag = usePointerDrag();

  function onPointerDown(press: Press): void {
    const hasBegun = drag.begin(press, {
      // The swipe is evaluated only at the release, so the pointer is never captured.
      intent: () => 'wait',
      onTap({ dx, dy }) {
        const step = swipeStep(dx, dy, latest.current);
        if (step === 0) return;
        swallowNextClick();
        latest.current.onSwipe(step);
      },
      onFinish: () => latest.current.onPressChange?.(false),
    });
    if (hasBegun) latest.current.onPressChange?.(true);
  }

  // A mouse would otherwise drag the images and links inside, which cancels the pointer.
  const onDragStart = (event: Pick<Event, 'preventDefault'>) => event.preventDefault();
  return { onPointerDown, onDragStart };
}
