import { distance, midpoint, type Point, pointOf } from './geometry';

type PointerPosition = Pick<PointerEvent, 'pointerId' | 'clientX' | 'clientY'>;

/** The first two pointers, with their positions now and at the start of the pinch. */
export interface Pinch {
  /** Their distance as a multiple of the distance at the start. */
  scale: number;
  center: Point;
  startCenter: Point;
  points: [Point, Point];
  startPoints: [Point, Point];
}

/**
 * The pointers that are down on one element. Whenever one is added or lifted, the pinch starts again from
 * their current positions, so that nothing jumps: the caller notes its own zoom at those moments and
 * multiplies it by `scale`.
 */
export function createPinchTracker() {
  const pointers = new Map<number, Point>();
  let startPoints: [Point, Point] | null = null;

  function pair(): [Point, Point] | null {
    const [first, second] = pointers.values();
    return first && second ? [first, second] : null;
  }

  function pinch(): Pinch | null {
    const points = pair();
    if (!points || !startPoints) return null;
    return {
      scale: Math.max(1, distance(...points)) / Math.max(1, distance(...startPoints)),
      center: midpoint(...points),
      startCenter: midpoint(...startPoints),
      points,
      startPoints,
    };
  }

  return {
    /** By id, in the order in which they went down. */
    pointers: pointers as ReadonlyMap<number, Point>,
    /** Null with fewer than two pointers. */
    pinch,

    down(event: PointerPosition): Pinch | null {
      pointers.set(event.pointerId, pointOf(event));
      startPoints = pair();
      return pinch();
    },

    /** Also null for a pointer that isn't down, such as a hovering mouse. */
    move(event: PointerPosition): Pinch | null {
      if (!pointers.has(event.pointerId)) return null;
      pointers.set(event.pointerId, pointOf(event));
      return pinch();
    },

    /** False for a pointer that wasn't down. */
    up({ pointerId }: Pick<PointerEvent, 'pointerId'>): boolean {
      if (!pointers.delete(pointerId)) return false;
      startPoints = pair();
      return true;
    },

    clear(): void {
      pointers.clear();
      startPoints = null;
    },
  };
}
