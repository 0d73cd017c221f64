import { type Context, fade, mirrored, vertical } from '../../canvas';
import { mix, type Palette } from '../../palettes';

/** What people eat and drink for pleasure: up to 1 high, at the origin. */

export function drawWine(ctx: Context, { fur: wine = '#9c2f45' }: Palette): void {
  const glass = fade('#ffffff', 0.42);
  ctx.oval(glass, 0, -0.03, 0.2, 0.035);
  ctx.limb(glass, 0.03, 0.03, [0, -0.05, 0, -0.46]);
  ctx.blob(glass, mirrored([0.02, -0.44, 0.2, -0.58, 0.23, -0.78, 0.18, -1]));
  ctx.blob(wine, mirrored([0.02, -0.47, 0.17, -0.58, 0.205, -0.72]));
  ctx.oval(mix(wine, '#ffffff', 0.25), 0, -0.72, 0.2, 0.035);
  ctx.line(fade('#ffffff', 0.75), 0.018, [-0.15, -0.92, -0.18, -0.76, -0.15, -0.6]);
}

export function drawPizza(ctx: Context): void {
  ctx.oval('#e9e4e6', 0, -0.14, 0.68, 0.2);
  ctx.oval('#c98a45', 0, -0.2, 0.58, 0.18);
  ctx.oval('#f6cf6a', 0, -0.225, 0.5, 0.145);
  for (const [x, y] of [
    [-0.3, -0.24],
    [-0.08, -0.31],
    [0.16, -0.27],
    [0.34, -0.21],
    [0.05, -0.16],
    [-0.2, -0.15],
  ] as const) {
    ctx.oval('#cf4a36', x, y, 0.075, 0.03);
    ctx.oval('#5f9a50', x + 0.11, y + 0.02, 0.035, 0.014, 0.4);
  }
  for (const side of [-1, 1]) ctx.line('#c98a45', 0.008, [-0.48 * side, -0.25, 0.48 * side, -0.2]);
}

export function drawBurger(ctx: Context): void {
  const bun = '#dc9a4e';
  ctx.box(bun, -0.42, -0.17, 0.84, 0.17, 0.07);
  ctx.box('#6b3f2a', -0.45, -0.3, 0.9, 0.14, 0.06);
  ctx.polygon('#f6c945', [-0.44, -0.32, 0.44, -0.32, 0.24, -0.2, 0.08, -0.3, -0.2, -0.3, -0.3, -0.22]);
  ctx.box('#cf4a36', -0.41, -0.37, 0.82, 0.06, 0.03);
  for (let leaf = 0; leaf < 9; leaf++) ctx.oval('#7fb35c', -0.42 + leaf * 0.105, -0.39, 0.07, 0.035);
  ctx.blob(
    vertical(-0.75, -0.4, mix(bun, '#ffffff', 0.2), bun),
    mirrored([0.2, -0.73, 0.4, -0.6, 0.45, -0.43, 0.3, -0.41]),
  );
  for (const [x, y] of [
    [-0.24, -0.6],
    [-0.08, -0.67],
    [0.1, -0.62],
    [0.26, -0.56],
  ] as const)
    ctx.oval('#fff0cf', x, y, 0.028, 0.016, x);
}

export function drawIceCream(ctx: Context, { accent: colour }: Palette): void {
  ctx.polygon(vertical(-0.55, 0, '#e9b46a', '#c98a45'), [-0.19, -0.52, 0.19, -0.52, 0, 0]);
  for (const line of [-0.1, 0, 0.1]) ctx.line('#b5763a', 0.01, [line, -0.5, line * 0.2 + 0.03, -0.14]);
  for (const [x, y, tone] of [
    [-0.12, -0.61, '#f7ead0'],
    [0.12, -0.61, '#8a5a3c'],
    [0, -0.79, mix(colour, '#ffffff', 0.35)],
  ] as const)
    ctx.oval(vertical(y - 0.15, y + 0.15, mix(tone, '#ffffff', 0.25), tone), x, y, 0.155, 0.145);
  ctx.oval('#cf3a34', 0.02, -0.96, 0.045);
}

export function drawCarrot(ctx: Context, { fur: colour = '#ee8a3c' }: Palette): void {
  for (const [x, y] of [
    [-0.2, -0.98],
    [0, -1.08],
    [0.2, -0.98],
  ] as const)
    ctx.limb('#5f9a50', 0.1, 0.05, [0, -0.7, x * 0.6, -0.85, x, y]);
  ctx.blob(
    vertical(-0.75, 0, mix(colour, '#ffffff', 0.15), colour),
    mirrored([0.12, -0.74, 0.2, -0.6, 0.08, -0.2, 0.01, 0]),
  );
  for (const [x, y] of [
    [-0.1, -0.58],
    [0.08, -0.44],
    [-0.04, -0.3],
  ] as const)
    ctx.line(mix(colour, '#8a3a1c', 0.4), 0.016, [x - 0.05, y, x + 0.05, y + 0.01]);
}
