/** The side from which the next image comes in: swiping to the right shows the left one. */
export type SwipeDirection = 'left' | 'right';

interface Move {
  dx: number;
  dy: number;
}

export const TURN_RAD_PER_PX = 0.006;

const SLOP_PX = 5;
const SWIPE_START_PX = 12;
const SWIPE_DOMINANCE = 1.6;
const SWIPE_PX = 80;
const FLICK_PX = 40;
const FLICK_PX_PER_MS = 0.5;

/** Decides by the first move beyond the tolerance what a drag does; null until then. */
export function classifyDrag({ dx, dy }: Move, canSwipe: boolean): 'swipe' | 'turn' | null {
  const [across, down] = [Math.abs(dx), Math.abs(dy)];
  if (across <= SLOP_PX && down <= SLOP_PX) return null;
  return canSwipe && across > SWIPE_START_PX && across > down * SWIPE_DOMINANCE ? 'swipe' : 'turn';
}

/** Null for a swipe that was too short and too slow. */
export function swipeDirection(dx: number, elapsedMs: number): SwipeDirection | null {
  const distance = Math.abs(dx);
  const isFlick = distance >= FLICK_PX && distance / Math.max(1, elapsedMs) > FLICK_PX_PER_MS;
  if (distance < SWIPE_PX && !isFlick) return null;
  return dx > 0 ? 'left' : 'right';
}
