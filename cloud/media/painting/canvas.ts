import { type Canvas, createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import type { Size } from '../ratios';
import type { Palette } from './palettes';

export type Context = SKRSContext2D;
export type Point = [x: number, y: number];
/** Points one by one, or their numbers in a row. */
export type Path = readonly (number | Point)[];
export type Paint = string | CanvasGradient;

/** What every painter gets. The subject fills the unit square (origin top left); the scenery goes on to the edges. */
export interface Easel {
  ctx: Context;
  palette: Palette;
  random: () => number;
  left: number;
  right: number;
  top: number;
  bottom: number;
  /** Pixels per unit. */
  unit: number;
  size: Size;
}

/** The share of a portrait image's extra height that goes to the sky. */
const SKY_SHARE = 0.65;

/** Edges are a little outside, so that two sizes of nearly one ratio don't change what chance picks. */
const EDGE_STEP = 0.04;

const unitOf = ({ width, height }: Size): number => (width >= height ? height : Math.sqrt(width * height));

const originOf = (size: Size): Point => {
  const unit = unitOf(size);
  return [(1 - size.width / unit) / 2, (1 - size.height / unit) * SKY_SHARE];
};

export function createEasel(size: Size, palette: Palette, random: () => number): Easel {
  const unit = unitOf(size);
  const outwards = (edge: number) => Math.floor(edge / EDGE_STEP - 0.1) * EDGE_STEP;
  const [x, y] = originOf(size);
  const [left, top, bottom] = [outwards(x), outwards(y), -outwards(-y - size.height / unit)];
  return { ctx: contextOf(size), palette, random, left, right: 1 - left, top, bottom, unit, size };
}

function contextOf(size: Size): Context {
  const ctx = createCanvas(size.width, size.height).getContext('2d');
  const [unit, [left, top]] = [unitOf(size), originOf(size)];
  ctx.setTransform(unit, 0, 0, unit, -left * unit, -top * unit);
  ctx.lineCap = 'round';
  ctx.lineJoin = 'round';
  return ctx;
}

/** A number between the two. */
export const between = ({ random }: Pick<Easel, 'random'>, from: number, to: number): number =>
  from + random() * (to - from);

export const pick = <Item>({ random }: Pick<Easel, 'random'>, items: readonly Item[]): Item =>
  items[Math.floor(random() * items.length)]!;

/** Runs a drawing whose transform and styles end with it. */
export function at(
  ctx: Context,
  x: number,
  y: number,
  scale: number,
  draw: () => void,
  turn = 0,
  flip = false,
) {
  ctx.save();
  ctx.translate(x, y);
  ctx.rotate(turn);
  ctx.scale(flip ? -scale : scale, scale);
  draw();
  ctx.restore();
}

export function pointsOf(path: Path): Point[] {
  const numbers = path.flat();
  return Array.from({ length: numbers.length / 2 }, (_, index) => [
    numbers[index * 2]!,
    numbers[index * 2 + 1]!,
  ]);
}

/** A path that is drawn to the right, or mirrored to the left. */
export const sided = (side: number, path: Path): Point[] => pointsOf(path).map(([x, y]) => [x * side, y]);

/** The right half of a shape, and its reflection. */
export const mirrored = (path: Path): Point[] => [...pointsOf(path), ...sided(-1, path).reverse()];

/** A soft curve through the points: closed, or open for strokes. */
function trace(ctx: Context, path: Path, closed = true): void {
  const points = pointsOf(path);
  const { length } = points;
  const point = (index: number) =>
    closed ? points[(index + length) % length]! : points[Math.min(length - 1, Math.max(0, index))]!;
  ctx.beginPath();
  ctx.moveTo(...point(0));
  for (let index = 0; index < (closed ? length : length - 1); index++) {
    const [before, from, to, after] = [point(index - 1), point(index), point(index + 1), point(index + 2)];
    ctx.bezierCurveTo(
      from[0] + (to[0] - before[0]) / 6,
      from[1] + (to[1] - before[1]) / 6,
      to[0] - (after[0] - from[0]) / 6,
      to[1] - (after[1] - from[1]) / 6,
      ...to,
    );
  }
  if (closed) ctx.closePath();
}

export function blob(ctx: Context, paint: Paint, path: Path): void {
  trace(ctx, path);
  ctx.fillStyle = paint;
  ctx.fill();
}

export function polygon(ctx: Context, paint: Paint, path: Path): void {
  ctx.beginPath();
  for (const point of pointsOf(path)) ctx.lineTo(...point);
  ctx.closePath();
  ctx.fillStyle = paint;
  ctx.fill();
}

export function oval(ctx: Context, paint: Paint, x: number, y: number, rx: number, ry = rx, turn = 0): void {
  ctx.beginPath();
  ctx.ellipse(x, y, Math.max(0, rx), Math.max(0, ry), turn, 0, 2 * Math.PI);
  ctx.fillStyle = paint;
  ctx.fill();
}

export function box(
  ctx: Context,
  paint: Paint,
  x: number,
  y: number,
  width: number,
  height: number,
  round = 0,
) {
  ctx.beginPath();
  ctx.roundRect(x, y, width, height, round);
  ctx.fillStyle = paint;
  ctx.fill();
}

export function stroke(ctx: Context, paint: Paint, width: number, path: Path): void {
  trace(ctx, path, false);
  ctx.strokeStyle = paint;
  ctx.lineWidth = width;
  ctx.stroke();
}

/** A stroke that narrows from its first width to its last: arms, tails, stems, branches. */
export function limb(ctx: Context, paint: Paint, from: number, to: number, path: Path): void {
  const points = pointsOf(path);
  const sides: [Point[], Point[]] = [[], []];
  points.forEach(([x, y], index) => {
    const [before, after] = [
      points[Math.max(0, index - 1)]!,
      points[Math.min(points.length - 1, index + 1)]!,
    ];
    const length = Math.hypot(after[0] - before[0], after[1] - before[1]) || 1;
    const half = (from + ((to - from) * index) / (points.length - 1)) / 2;
    const [across, down] = [
      (-(after[1] - before[1]) / length) * half,
      ((after[0] - before[0]) / length) * half,
    ];
    sides[0].push([x + across, y + down]);
    sides[1].unshift([x - across, y - down]);
  });
  blob(ctx, paint, [...sides[0], ...sides[1]]);
  oval(ctx, paint, ...points[0]!, from / 2);
  oval(ctx, paint, ...points.at(-1)!, to / 2);
}

export function fade(colour: string, alpha: number): string {
  const value = Number.parseInt(colour.slice(1), 16);
  return `rgba(${value >> 16}, ${(value >> 8) & 255}, ${value & 255}, ${alpha})`;
}

export function vertical(ctx: Context, from: number, to: number, ...colours: string[]): CanvasGradient {
  const gradient = ctx.createLinearGradient(0, from, 0, to);
  for (const [index, colour] of colours.entries())
    gradient.addColorStop(index / (colours.length - 1), colour);
  return gradient as unknown as CanvasGradient;
}

export function radial(
  ctx: Context,
  x: number,
  y: number,
  radius: number,
  ...colours: string[]
): CanvasGradient {
  const gradient = ctx.createRadialGradient(x, y, 0, x, y, radius);
  for (const [index, colour] of colours.entries())
    gradient.addColorStop(index / (colours.length - 1), colour);
  return gradient as unknown as CanvasGradient;
}

/** Light that adds to what is there. */
export function glow(
  ctx: Context,
  colour: string,
  x: number,
  y: number,
  radius: number,
  strength = 0.6,
): void {
  ctx.save();
  ctx.globalCompositeOperation = 'screen';
  const paint = radial(
    ctx,
    x,
    y,
    radius,
    fade(colour, strength),
    fade(colour, strength * 0.3),
    fade(colour, 0),
  );
  oval(ctx, paint, x, y, radius);
  ctx.restore();
}

export interface Relief {
  /** How much of the scene's own colour falls onto the subject. */
  air?: number;
  /** How strongly the light catches the edges that face it. */
  rim?: number;
  /** How much lighter and darker the two sides are. */
  volume?: number;
  /** In pixels of a 640 pixel image: for what is out of focus. */
  blur?: number;
}

/** Paints a subject apart and gives it the scene's light, so that flat shapes get volume and belong to the place. */
export function relief(easel: Easel, options: Relief, draw: (ctx: Context) => void): void {
  const { palette, unit, size } = easel;
  const { air = 0.12, rim = 0.55, volume = 0.3, blur = 0 } = options;
  const [lightX, lightY] = palette.from;
  const layer = contextOf(size);
  draw(layer);
  const { left, right, top, bottom } = easel;
  const flood = (target: Context, paint: Paint, operation: GlobalCompositeOperation) => {
    target.globalCompositeOperation = operation;
    box(target, paint, left, top, right - left, bottom - top);
  };

  const edge = rim > 0 ? contextOf(size) : null;
  if (edge) {
    const offset = unit * 0.0055;
    const away = Math.hypot(lightX - 0.5, lightY - 0.6) || 1;
    edge.save();
    edge.resetTransform();
    edge.drawImage(layer.canvas, 0, 0);
    edge.globalCompositeOperation = 'destination-out';
    edge.filter = `blur(${(unit * 0.0025).toFixed(2)}px)`;
    edge.drawImage(layer.canvas, ((0.5 - lightX) / away) * offset, ((0.6 - lightY) / away) * offset);
    edge.restore();
    flood(edge, palette.light, 'source-in');
  }

  flood(layer, fade(palette.mid, air), 'source-atop');
  const shading = layer.createLinearGradient(lightX, lightY, 1 - lightX, 1.3 - lightY);
  shading.addColorStop(0, fade(palette.light, volume * 0.8));
  shading.addColorStop(0.45, fade(palette.light, 0));
  shading.addColorStop(0.55, fade(palette.near, 0));
  shading.addColorStop(1, fade(palette.near, volume));
  flood(layer, shading as unknown as CanvasGradient, 'source-atop');

  const { ctx } = easel;
  ctx.save();
  ctx.resetTransform();
  if (edge) {
    layer.save();
    layer.resetTransform();
    layer.globalAlpha = rim;
    layer.globalCompositeOperation = 'source-atop';
    layer.drawImage(edge.canvas, 0, 0);
    layer.restore();
  }
  if (blur) ctx.filter = `blur(${((blur * Math.min(size.width, size.height)) / 640).toFixed(1)}px)`;
  ctx.drawImage(layer.canvas as Canvas, 0, 0);
  ctx.restore();
}
