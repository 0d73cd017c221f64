import { clamp } from '../numbers';

export interface Point {
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

export interface Rect extends Size {
  left: number;
  top: number;
}

export const pointOf = (event: { clientX: number; clientY: number }): Point => ({
  x: event.clientX,
  y: event.clientY,
});

export const distance = (a: Point, b: Point): number => Math.hypot(a.x - b.x, a.y - b.y);

export const midpoint = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });

/** The horizontal position of `clientX` in the element, from 0 to 1; 0 for an element without width. */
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

/** The smallest rectangle around all that have an area. */
export function unionRect(rects: readonly Rect[]): Rect | null {
  const shown = rects.filter(({ width, height }) => width > 0 && height > 0);
  if (shown.length === 0) return null;
  const left = Math.min(...shown.map((rect) => rect.left));
  const top = Math.min(...shown.map((rect) => rect.top));
  const right = Math.max(...shown.map((rect) => rect.left + rect.width));
  const bottom = Math.max(...shown.map((rect) => rect.top + rect.height));
  return { left, top, width: right - left, height: bottom - top };
}
