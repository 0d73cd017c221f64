import type { Point, Size } from '@/lib/gestures/geometry';
import { clamp } from '@/lib/numbers';

/** Moves by `x` and `y` pixels, then scales about the element's centre. */
export interface Transform extends Point {
  scale: number;
}

export const IDENTITY: Transform = { scale: 1, x: 0, y: 0 };
/** How far an image can be dragged beyond its edge. */
const OVERSCROLL_PX = 18;

export const isZoomed = ({ scale }: Transform): boolean => scale > 1.001;

export const clampScale = (scale: number, maxScale: number): number => clamp(scale, 1, maxScale);

/** The nearest transform that keeps the image within its limits. */
export function withinReach(wanted: Transform, image: Size, viewport: Size, maxScale: number): Transform {
  const scale = clampScale(wanted.scale, maxScale);
  if (!isZoomed({ ...wanted, scale })) return IDENTITY;
  const reach = (length: number, available: number) =>
    Math.max(0, (length * scale - available) / 2) + OVERSCROLL_PX;
  const reachX = reach(image.width, viewport.width);
  const reachY = reach(image.height, viewport.height);
  return { scale, x: clamp(wanted.x, -reachX, reachX), y: clamp(wanted.y, -reachY, reachY) };
}

/**
 * Scales so that the point at `from` moves to `to`. `centre` is the position of the
 * untransformed image's centre.
 */
export function zoomAbout(
  before: Transform,
  centre: Point,
  scale: number,
  from: Point,
  to = from,
): Transform {
  const grown = scale / before.scale;
  return {
    scale,
    x: to.x - centre.x - (from.x - centre.x - before.x) * grown,
    y: to.y - centre.y - (from.y - centre.y - before.y) * grown,
  };
}
