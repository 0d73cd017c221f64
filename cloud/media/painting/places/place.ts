import { across, type Context, type Easel, fade, fillDown, type Point, radial, vertical } from '../canvas';
import { mix } from '../palettes';

/** Where a figure stands, and how tall an adult is there. */
export interface Ground {
  x: number;
  y: number;
  height: number;
  /** Painted in front of the figures: grass, a railing, rain on a window. */
  front?: () => void;
}

export type Place = (easel: Easel) => Ground;

export function sky(easel: Easel, horizon = 0.75, free?: Point): void {
  const { ctx, palette, top, random } = easel;
  fillDown(easel, vertical(top, horizon, ...palette.sky));
  for (let star = 0; palette.isDark && star < 140; star++) {
    const size = 0.0008 + random() ** 4 * 0.0028;
    const y = top + random() ** 1.4 * (horizon - top) * 0.9;
    ctx.oval(fade(palette.light, 0.35 + random() * 0.6), across(easel), y, size);
  }
  const side = Math.min(0.82, easel.right - 0.14);
  easel.paintSights?.(...(free ?? [palette.from[0] > 0.5 ? side : 1 - side, 0.16]));
}

/** A sun or a moon at the light's position; sometimes a crescent, or hidden by haze. */
export function sun(easel: Easel, radius = 0.075, y = easel.palette.from[1]): void {
  const { ctx, palette, random } = easel;
  const [[x], size, chance] = [palette.from, radius * (0.55 + random() * 0.8), random()];
  ctx.glow(palette.light, x, y, radius * 7, palette.isDark ? 0.35 : 0.55);
  if (chance < 0.25 || easel.isSunHidden) return;
  ctx.save();
  if (palette.isDark && chance < 0.6) {
    ctx.beginPath();
    ctx.rect(x - size, y - size, size * 2, size * 2);
    ctx.arc(x + size * 0.42, y - size * 0.2, size * 0.86, 0, 7);
    ctx.clip('evenodd');
  }
  ctx.oval(radial(x, y, size, palette.light, palette.light, fade(palette.light, 0.92)), x, y, size);
  ctx.restore();
}

/** Down to here, no clouds hide what the words want in the sky. */
const CLEAR_SKY = 0.36;

/** Long clouds with flat undersides, lit from above. */
export function clouds(easel: Easel, from: number, to: number, count = 5, strength = 0.75): void {
  const { ctx, palette, random } = easel;
  for (let index = 0; index < count; index++) {
    const [x, y] = [across(easel), from + ((to - from) * (index + random() * 0.6)) / count];
    if (easel.paintSights && y < CLEAR_SKY) continue;
    const width = 0.1 + random() * 0.2;
    ctx.save();
    ctx.beginPath();
    const humps = 5 + Math.floor(random() * 3);
    for (let hump = 0; hump < humps; hump++) {
      const share = (hump + 0.5) / humps;
      const radius = width * (0.12 + 0.2 * Math.sin(share * Math.PI) * (0.6 + random() * 0.6));
      const centre = x - width + share * width * 2;
      ctx.moveTo(centre + radius, y - radius * 0.5);
      ctx.ellipse(centre, y - radius * 0.5, radius * 1.5, radius, 0, 0, Math.PI * 2);
    }
    ctx.clip();
    const height = width * 0.4;
    ctx.fillStyle = vertical(y - height, y + 0.01, fade(palette.light, strength), fade(palette.sky[2], 0.1));
    ctx.fillRect(x - width * 1.5, y - height * 1.5, width * 3, height * 1.5);
    ctx.restore();
  }
}

/** A range of hills from edge to edge; `rough` gives it peaks. */
export function ridge(
  { ctx, left, right, bottom, random }: Easel,
  paint: string | CanvasGradient,
  level: number,
  height: number,
  rough = 0.3,
): (x: number) => number {
  const phases = [1.7, 4.1, 9.7, 23].map((pace) => [pace, random() * 7] as const);
  const top = (x: number) =>
    level -
    phases.reduce((sum, [pace, phase], octave) => {
      const wave = Math.sin(x * pace + phase);
      const peak = 1 - 2 * Math.abs(((x * pace * 0.32 + phase) % 1) - 0.5) * 2;
      return sum + ((wave * (1 - rough) + peak * rough) * height) / 2.1 ** octave;
    }, 0);
  const points: Point[] = [[left - 0.1, bottom + 0.1]];
  ctx.beginPath();
  ctx.moveTo(...points[0]!);
  for (let x = left - 0.1; x <= right + 0.1; x += 0.006) ctx.lineTo(x, top(x));
  ctx.lineTo(right + 0.1, bottom + 0.1);
  ctx.closePath();
  ctx.fillStyle = paint;
  ctx.fill();
  return top;
}

/** Haze that gathers above a line. */
export function mist({ ctx, palette, left, right }: Easel, y: number, depth: number, strength = 0.6): void {
  ctx.fillStyle = vertical(
    y - depth,
    y + depth * 0.5,
    fade(palette.sky[2], 0),
    fade(palette.sky[2], strength),
    fade(palette.sky[2], 0),
  );
  ctx.fillRect(left, y - depth, right - left, depth * 1.5);
}

export function pine(
  ctx: Context,
  paint: string | CanvasGradient,
  x: number,
  y: number,
  height: number,
): void {
  const tiers = 6;
  ctx.beginPath();
  ctx.moveTo(x, y - height);
  const edge = (side: number, tier: number) => {
    const level = y - height + (height * 0.92 * tier) / tiers;
    const reach = side * height * 0.052 * tier;
    return [reach, level] as const;
  };
  for (let tier = 1; tier <= tiers; tier++) {
    const [reach, level] = edge(1, tier);
    ctx.lineTo(x + reach, level);
    ctx.lineTo(x + reach * 0.5, level - height * 0.02);
  }
  for (let tier = tiers; tier >= 1; tier--) {
    const [reach, level] = edge(-1, tier);
    ctx.lineTo(x + reach * 0.5, level - height * 0.02);
    ctx.lineTo(x + reach, level);
  }
  ctx.closePath();
  ctx.fillStyle = paint;
  ctx.fill();
  ctx.fillRect(x - height * 0.015, y - height * 0.1, height * 0.03, height * 0.1);
}

/** A crown of leaves made of overlapping tufts, lit from the palette's side. */
export function crown(
  easel: Easel,
  ctx: Context,
  colour: string,
  x: number,
  y: number,
  radius: number,
): void {
  const { random, palette } = easel;
  const tufts = Array.from({ length: 44 }, () => {
    const [angle, reach] = [random() * Math.PI * 2, Math.sqrt(random()) * radius * 0.82];
    return [
      x + Math.cos(angle) * reach,
      y + Math.sin(angle) * reach * 0.72,
      radius * (0.15 + random() * 0.15),
    ] as const;
  }).sort((a, b) => b[1] - a[1]);
  for (const [tuftX, tuftY, size] of tufts) {
    const points = Array.from({ length: 9 }, (_, index): Point => {
      const angle = (index / 9) * Math.PI * 2;
      const reach = size * (0.85 + random() * 0.35);
      return [tuftX + Math.cos(angle) * reach, tuftY + Math.sin(angle) * reach];
    });
    const [lightX, lightY] = palette.from;
    const towards = Math.hypot(lightX - x, lightY - y) || 1;
    const paint = ctx.createRadialGradient(
      tuftX + ((lightX - x) / towards) * size * 0.7,
      tuftY + ((lightY - y) / towards) * size * 0.7,
      0,
      tuftX,
      tuftY,
      size * 1.5,
    );
    paint.addColorStop(0, mix(colour, palette.light, 0.24));
    paint.addColorStop(0.6, colour);
    paint.addColorStop(1, mix(colour, palette.near, 0.26));
    ctx.blob(paint as unknown as CanvasGradient, points);
  }
}

/** The image above a line, mirrored and blurred on wet ground. */
export function reflect(
  { ctx, unit, left, right, size, palette }: Easel,
  floor: number,
  strength: number,
): void {
  const y = ctx.getTransform().f + floor * unit;
  ctx.save();
  ctx.resetTransform();
  ctx.beginPath();
  ctx.rect(0, y, size.width, size.height - y);
  ctx.clip();
  ctx.globalAlpha = strength;
  ctx.filter = `blur(${(unit * 0.006).toFixed(1)}px)`;
  ctx.translate(0, 2 * y);
  ctx.scale(1, -1);
  ctx.drawImage(ctx.canvas, 0, 0);
  ctx.restore();
  ctx.fillStyle = vertical(floor, floor + 0.25, fade(palette.near, 0), fade(palette.near, 0.75));
  ctx.fillRect(left, floor, right - left, 1);
}
