import { type Canvas, createCanvas, type Image, type SKRSContext2D } from '@napi-rs/canvas';
import type { Size } from '../ratios';
import type { Palette } from './palettes';

export type Point = [x: number, y: number];
/** Points, or the same coordinates in one flat list. */
export type Path = readonly (number | Point)[];
type Paint = string | CanvasGradient;

/**
 * What every painting function gets. The subject fills the unit square (origin top left); the scenery extends
 * to the edges.
 */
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
  /** Whether no people may appear in the scenery. */
  isDeserted?: boolean;
  /** Whether neither the sun nor the moon may be seen. */
  isSunHidden?: boolean;
  /** The names of what was taken out of the finished image. */
  removed?: string[];
  /** Paints the weather, which is seen only through the windows. */
  paintOutside?: () => void;
  /** Paints what the words want in the sky, around the point where the place shows most of it. */
  paintSights?: (x: number, y: number) => void;
}

/** The share of a portrait image's extra height that is added at the top. */
const SKY_SHARE = 0.65;

/** Rounds the edges outwards, so that two sizes of nearly the same ratio get the same random choices. */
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

/** For what was taken out of an image: drawn unseen, it leaves the random choices for everything else as they were. */
export const unseen = ({ size, palette, random }: Easel): Easel => createEasel(size, palette, random);

function contextOf(size: Size): Context {
  const ctx = Object.assign(createCanvas(size.width, size.height).getContext('2d'), shapes);
  const [unit, [left, top]] = [unitOf(size), originOf(size)];
  ctx.setTransform(unit, 0, 0, unit, -left * unit, -top * unit);
  ctx.lineCap = 'round';
  ctx.lineJoin = 'round';
  return ctx;
}

/** A random number between the two. */
export const between = ({ random }: Pick<Easel, 'random'>, from: number, to: number): number =>
  from + random() * (to - from);

/** A random x position between the left and the right edge. */
export const across = ({ left, right, random }: Easel): number => left + random() * (right - left);

export const somewhere = (easel: Easel): Point => [
  across(easel),
  easel.top + easel.random() * (easel.bottom - easel.top),
];

/** Fills the image from `y` to its lower edge. */
export function fillDown({ ctx, left, right, top, bottom }: Easel, paint: Paint, y = top): void {
  ctx.fillStyle = paint;
  ctx.fillRect(left, y, right - left, bottom - y);
}

/** Covers the whole image with a picture, whose overhanging edges are cut off. */
export function fillWith({ ctx, size }: Easel, picture: Image, zoom = 1): void {
  const scale = Math.max(size.width / picture.width, size.height / picture.height) * zoom;
  const [width, height] = [picture.width * scale, picture.height * scale];
  ctx.save();
  ctx.resetTransform();
  ctx.drawImage(picture, (size.width - width) / 2, (size.height - height) / 2, width, height);
  ctx.restore();
}

export const pick = <Item>({ random }: Pick<Easel, 'random'>, items: readonly Item[]): Item =>
  items[Math.floor(random() * items.length)]!;

export function pointsOf(path: Path): Point[] {
  const numbers = path.flat();
  return Array.from({ length: numbers.length / 2 }, (_, at) => [numbers[at * 2]!, numbers[at * 2 + 1]!]);
}

/** The path for the right side, mirrored for the left. */
export const sided = (side: number, path: Path): Point[] => pointsOf(path).map(([x, y]) => [x * side, y]);

/** Completes a symmetrical shape from its right half. */
export const mirrored = (path: Path): Point[] => [...pointsOf(path), ...sided(-1, path).reverse()];

export function fade(colour: string, alpha: number): string {
  const value = Number.parseInt(colour.slice(1), 16);
  return `rgba(${value >> 16}, ${(value >> 8) & 255}, ${value & 255}, ${alpha})`;
}

/** Gradients can be created on any canvas. */
const anywhere = createCanvas(1, 1).getContext('2d');

function gradientOf(gradient: ReturnType<typeof anywhere.createLinearGradient>, colours: string[]) {
  for (const [at, colour] of colours.entries()) gradient.addColorStop(at / (colours.length - 1), colour);
  return gradient as unknown as CanvasGradient;
}

export const vertical = (from: number, to: number, ...colours: string[]) =>
  gradientOf(anywhere.createLinearGradient(0, from, 0, to), colours);

export const radial = (x: number, y: number, radius: number, ...colours: string[]) =>
  gradientOf(anywhere.createRadialGradient(x, y, 0, x, y, radius), colours);

/** A smooth curve through the points: closed for shapes, open for lines. */
function trace(ctx: SKRSContext2D, path: Path, closed: boolean): void {
  const points = pointsOf(path);
  const { length } = points;
  const point = (at: number) =>
    points[closed ? (at + length) % length : Math.min(length - 1, Math.max(0, at))]!;
  ctx.beginPath();
  ctx.moveTo(...point(0));
  for (let at = 0; at < (closed ? length : length - 1); at++) {
    const [before, from, to, after] = [point(at - 1), point(at), point(at + 1), point(at + 2)];
    const [leaveX, leaveY] = [from[0] + (to[0] - before[0]) / 6, from[1] + (to[1] - before[1]) / 6];
    const [reachX, reachY] = [to[0] - (after[0] - from[0]) / 6, to[1] - (after[1] - from[1]) / 6];
    ctx.bezierCurveTo(leaveX, leaveY, reachX, reachY, ...to);
  }
  if (closed) ctx.closePath();
}

function fill(ctx: SKRSContext2D, paint: Paint): void {
  ctx.fillStyle = paint;
  ctx.fill();
}

/** The methods that are added to the canvas context. */
const shapes = {
  /** Draws with a transform and styles that are restored afterwards. */
  at(
    this: SKRSContext2D,
    x: number,
    y: number,
    scale: number,
    draw: () => void,
    turn = 0,
    isMirrored = false,
  ) {
    this.save();
    this.translate(x, y);
    this.rotate(turn);
    this.scale(isMirrored ? -scale : scale, scale);
    draw();
    this.restore();
  },
  blob(this: SKRSContext2D, paint: Paint, path: Path) {
    trace(this, path, true);
    fill(this, paint);
  },
  polygon(this: SKRSContext2D, paint: Paint, path: Path) {
    this.beginPath();
    for (const point of pointsOf(path)) this.lineTo(...point);
    this.closePath();
    fill(this, paint);
  },
  oval(this: SKRSContext2D, paint: Paint, x: number, y: number, rx: number, ry = rx, turn = 0) {
    this.beginPath();
    this.ellipse(x, y, Math.max(0, rx), Math.max(0, ry), turn, 0, 2 * Math.PI);
    fill(this, paint);
  },
  box(this: SKRSContext2D, paint: Paint, x: number, y: number, width: number, height: number, round = 0) {
    this.beginPath();
    this.roundRect(x, y, width, height, round);
    fill(this, paint);
  },
  line(this: SKRSContext2D, paint: Paint, width: number, path: Path) {
    trace(this, path, false);
    this.strokeStyle = paint;
    this.lineWidth = width;
    this.stroke();
  },
  /** A line that tapers from its first width to its last: arms, tails, stems, branches. */
  limb(this: SKRSContext2D, paint: Paint, from: number, to: number, path: Path) {
    const points = pointsOf(path);
    const sides: [Point[], Point[]] = [[], []];
    for (const [at, [x, y]] of points.entries()) {
      const [before, after] = [points[Math.max(0, at - 1)]!, points[Math.min(points.length - 1, at + 1)]!];
      const [across, down] = [after[0] - before[0], after[1] - before[1]];
      const half = (from + ((to - from) * at) / (points.length - 1)) / 2 / (Math.hypot(across, down) || 1);
      sides[0].push([x - down * half, y + across * half]);
      sides[1].unshift([x + down * half, y - across * half]);
    }
    trace(this, sides.flat(), true);
    fill(this, paint);
    shapes.oval.call(this, paint, ...points[0]!, from / 2);
    shapes.oval.call(this, paint, ...points.at(-1)!, to / 2);
  },
  /** Light that is added to the colours below. */
  glow(this: SKRSContext2D, colour: string, x: number, y: number, radius: number, strength = 0.6) {
    this.save();
    this.globalCompositeOperation = 'screen';
    const falloff = [strength, strength * 0.3, 0].map((alpha) => fade(colour, alpha));
    shapes.oval.call(this, radial(x, y, radius, ...falloff), x, y, radius);
    this.restore();
  },
};

export type Context = SKRSContext2D & typeof shapes;

export interface Relief {
  /** How strongly the scene's colour tints the subject. */
  air?: number;
  /** How strongly the light catches the edges that face it. */
  rim?: number;
  /** How much the two sides differ in brightness. */
  volume?: number;
  /** In pixels of an image of 640 pixels, for subjects that are out of focus. */
  blur?: number;
}

/**
 * Paints a subject on a separate layer and applies the scene's light, so that flat shapes get volume and
 * match the place.
 */
export function relief(easel: Easel, options: Relief, draw: (ctx: Context) => void): void {
  const { palette, unit, size } = easel;
  const { air = 0.12, rim = 0.55, volume = 0.3, blur = 0 } = options;
  const [lightX, lightY] = palette.from;
  const layer = contextOf(size);
  draw(layer);
  const { left, right, top, bottom } = easel;
  const flood = (target: Context, paint: Paint, operation: GlobalCompositeOperation) => {
    target.globalCompositeOperation = operation;
    target.box(paint, left, top, right - left, bottom - top);
  };

  const edge = rim > 0 ? contextOf(size) : null;
  if (edge) {
    const offset = unit * 0.0055;
    const away = Math.hypot(lightX - 0.5, lightY - 0.6) || 1;
    edge.save();
    edge.resetTransform();
    edge.drawImage(layer.canvas, 0, 0);
    edge.globalCompositeOperation = 'destination-out';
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
