import { type Context, fade, sided, vertical } from '../canvas';
import { mix } from '../palettes';

/** What stands or flies where people spend a free day: 1 high, at the origin. */

export function drawHouse(ctx: Context, colour: string, light: string): void {
  const [wall, wood] = ['#f1e6d4', '#6b4632'];
  ctx.box(mix(wood, wall, 0.25), 0.2, -0.98, 0.1, 0.3);
  for (const [x, y, size] of [
    [0.27, -1.05, 0.05],
    [0.33, -1.14, 0.065],
    [0.42, -1.24, 0.08],
  ] as const)
    ctx.oval(fade('#ffffff', 0.55), x, y, size);
  ctx.box(vertical(-0.55, 0, wall, mix(wall, '#8c7f86', 0.3)), -0.42, -0.55, 0.84, 0.55);
  ctx.polygon(
    vertical(-0.98, -0.5, mix(colour, '#ffffff', 0.12), colour),
    [-0.54, -0.5, 0, -0.98, 0.54, -0.5],
  );
  ctx.box(mix(colour, '#15121c', 0.3), -0.54, -0.515, 1.08, 0.035, 0.012);
  ctx.box(wood, -0.08, -0.32, 0.19, 0.32, 0.02);
  ctx.oval('#f0c25c', 0.075, -0.15, 0.013);
  for (const x of [-0.34, 0.18]) {
    ctx.box('#fffaf0', x - 0.015, -0.385, 0.2, 0.2, 0.01);
    ctx.box(light, x, -0.37, 0.17, 0.17);
    ctx.line('#fffaf0', 0.014, [x + 0.085, -0.37, x + 0.085, -0.2]);
    ctx.line('#fffaf0', 0.014, [x, -0.285, x + 0.17, -0.285]);
  }
  ctx.oval(light, 0, -0.69, 0.07);
}

export function drawFerrisWheel(ctx: Context, colour: string, second: string): void {
  const [steel, hub, radius] = ['#e9e4e6', -0.54, 0.42];
  for (const side of [-1, 1])
    ctx.limb(mix(steel, '#4a4456', 0.45), 0.022, 0.034, sided(side, [0, hub, 0.24, 0]));
  ctx.strokeStyle = steel;
  for (const [ring, width] of [
    [radius, 0.018],
    [radius * 0.86, 0.008],
  ] as const) {
    ctx.lineWidth = width;
    ctx.beginPath();
    ctx.arc(0, hub, ring, 0, 7);
    ctx.stroke();
  }
  for (let cabin = 0; cabin < 12; cabin++) {
    const angle = (cabin / 12) * Math.PI * 2;
    const [x, y] = [Math.cos(angle) * radius, hub + Math.sin(angle) * radius];
    ctx.line(steel, 0.007, [0, hub, x, y]);
    const paint = [colour, second, '#fff3d9'][cabin % 3]!;
    ctx.box(paint, x - 0.04, y, 0.08, 0.07, 0.02);
    ctx.box(fade('#2a2430', 0.45), x - 0.028, y + 0.014, 0.056, 0.024, 0.006);
  }
  ctx.oval(colour, 0, hub, 0.045);
  ctx.oval('#fff3d9', 0, hub, 0.02);
}

export function drawBall(ctx: Context, colour: string): void {
  ctx.save();
  ctx.oval('#fbf6ee', 0, -0.5, 0.5);
  ctx.clip();
  for (const turn of [0, 1, 2])
    ctx.at(
      0,
      -0.5,
      1,
      () => ctx.blob(colour, [0, 0, 0.2, -0.3, 0.3, -0.7, -0.22, -0.7, -0.14, -0.3]),
      turn * 2.1,
    );
  ctx.restore();
  ctx.oval('#fffaf2', 0.02, -0.52, 0.07);
  ctx.oval(fade('#ffffff', 0.5), -0.2, -0.74, 0.09, 0.06, -0.6);
}

export function drawKite(ctx: Context, colour: string, second: string): void {
  ctx.line(fade('#fffaf2', 0.85), 0.008, [0, 0.1, 0.12, 0.7, -0.1, 1.5, -0.36, 2.4]);
  ctx.line(second, 0.016, [0, 0.42, 0.1, 0.58, 0.0, 0.72, 0.12, 0.9]);
  for (const [x, y] of [
    [0.08, 0.56],
    [0.02, 0.72],
    [0.11, 0.88],
  ] as const)
    for (const side of [-1, 1])
      ctx.polygon(colour, [x, y, x + side * 0.08, y - 0.04, x + side * 0.08, y + 0.04]);
  ctx.polygon(colour, [0, -0.5, 0.36, -0.1, 0, 0.42]);
  ctx.polygon(second, [0, -0.5, -0.36, -0.1, 0, 0.42]);
  ctx.polygon(mix(colour, '#ffffff', 0.3), [0, -0.1, -0.36, -0.1, 0, 0.42]);
  ctx.polygon(mix(second, '#15121c', 0.12), [0, -0.1, 0.36, -0.1, 0, 0.42]);
  ctx.line('#5a3a2a', 0.012, [0, -0.5, 0, 0.42]);
  ctx.line('#5a3a2a', 0.012, [-0.36, -0.1, 0.36, -0.1]);
}
