import { clamp } from '../numbers';

export interface Point {
  x: number;
  y: number;
}

export const pointOf = (event: { clientX: number; clientY: number }): Point => ({
  x: event.clientX,
  y: event.clientY,
});

export const distance = (a: Point, b: Point): number => Math.hypot(a.x - b.x, a.y - b.y);

export const midpoint = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });

/** Where `clientX` lies across the element, from 0 to 1; 0 for an element without width. */
export function horizontalRatio(element: Element, clientX: number): number {
  const { left, width } = element.getBoundingClientRect();
  return width > 0 ? clamp((clientX - left) / width, 0, 1) : 0;
}

/** The point at a distance and an angle (in radians) from `from`. */
export const polar = (angle: number, length: number, from: Point = { x: 0, y: 0 }): Point => ({
  x: from.x + Math.cos(angle) * length,
  y: from.y + Math.sin(angle) * length,
});

/** In viewport coordinates. */
export function centerOf(element: Element): Point {
  const { left, top, width, height } = element.getBoundingClientRect();
  return { x: left + width / 2, y: top + height / 2 };
}

/** A point of the viewport, measured from the element's top left corner. */
export function relativeTo(element: Element, { x, y }: Point): Point {
  const { left, top } = element.getBoundingClientRect();
  return { x: x - left, y: y - top };
}
