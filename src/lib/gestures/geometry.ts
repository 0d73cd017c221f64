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
