import type { Point } from '../gestures/geometry';
import { clamp } from '../numbers';

type Context = CanvasRenderingContext2D;

/** A position from 0 to 1 along a gradient, and the colour there. */
export type ColorStop = readonly [offset: number, color: string];

export const FULL_TURN = 2 * Math.PI;

/** For colours written as `#rgb` or `#rrggbb`; minifiers shorten the one to the other. */
export function withAlpha(hex: string, alpha: number): string {
  const digits = hex.length === 4 ? hex.replace(/\w/g, '$&$&') : hex;
  const channel = Math.round(clamp(alpha, 0, 1) * 255);
  return digits + channel.toString(16).padStart(2, '0');
}

/** The stops of a gradient in one colour, from pairs of position and opacity. */
export const fade = (hex: string, ...stops: [offset: number, alpha: number][]): ColorStop[] =>
  stops.map(([offset, alpha]) => [offset, withAlpha(hex, alpha)]);

function withStops(gradient: CanvasGradient, stops: readonly ColorStop[]): CanvasGradient {
  for (const [offset, color] of stops) gradient.addColorStop(offset, color);
  return gradient;
}

export const lineGradient = (context: Context, from: Point, to: Point, stops: readonly ColorStop[]) =>
  withStops(context.createLinearGradient(from.x, from.y, to.x, to.y), stops);

export function fillDisc(context: Context, { x, y }: Point, radius: number, style: string | CanvasGradient) {
  context.fillStyle = style;
  context.beginPath();
  context.arc(x, y, Math.max(0, radius), 0, FULL_TURN);
  context.fill();
}

export function fillGlow(context: Context, center: Point, radius: number, stops: readonly ColorStop[]) {
  if (radius <= 0) return;
  const { x, y } = center;
  fillDisc(context, center, radius, withStops(context.createRadialGradient(x, y, 0, x, y, radius), stops));
}

export interface Stroke {
  color: string | CanvasGradient;
  width: number;
  dash?: number[];
  glow?: { color: string; blur: number };
}

/** Casts a shadow without an offset around whatever `draw` paints. */
export function withGlow(context: Context, color: string, blur: number, draw: () => void): void {
  context.shadowColor = color;
  context.shadowBlur = blur;
  draw();
  context.shadowBlur = 0;
}

export function strokePath(context: Context, { color, width, dash, glow }: Stroke): void {
  context.strokeStyle = color;
  context.lineWidth = width;
  if (dash) context.setLineDash(dash);
  if (glow) withGlow(context, glow.color, glow.blur, () => context.stroke());
  else context.stroke();
  if (dash) context.setLineDash([]);
}

export function strokePolyline(context: Context, points: readonly Point[], stroke: Stroke): void {
  context.beginPath();
  for (const { x, y } of points) context.lineTo(x, y);
  strokePath(context, stroke);
}

/** A whole circle, unless `from` and `sweep` (in radians) say otherwise. */
export function strokeArc(
  context: Context,
  { x, y }: Point,
  radius: number,
  { from = 0, sweep = FULL_TURN, ...stroke }: Stroke & { from?: number; sweep?: number },
): void {
  context.beginPath();
  context.arc(x, y, Math.max(0, radius), from, from + sweep);
  strokePath(context, stroke);
}

export const ORIGIN: Point = { x: 0, y: 0 };

/** Calls `draw` with the origin moved to the point and rotated, then restores the context's state. */
export function drawAt(context: Context, { x, y }: Point, rotation: number, draw: () => void): void {
  context.save();
  context.translate(x, y);
  context.rotate(rotation);
  draw();
  context.restore();
}
