import { type Context, fade, sided, vertical } from '../../canvas';
import { mix, type Palette } from '../../palettes';

/** What stands or flies where people spend a free day: 1 high, at the origin. */

export function drawHouse(ctx: Context, { accent: colour, light }: Palette): void {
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

export function drawFerrisWheel(ctx: Context, { accent: colour, second }: Palette): void {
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

export function drawBall(ctx: Context, { accent: colour }: Palette): void {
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

export function drawKite(ctx: Context, { accent: colour, second }: Palette): void {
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

/** Balloons on strings, which somebody may hold. */
export function drawToyBalloons(ctx: Context, { accent: colour, second }: Palette): void {
  for (const [x, y, tone] of [
    [-0.3, -0.12, second],
    [0.3, -0.06, '#f6d27c'],
    [0, -0.34, colour],
  ] as const) {
    ctx.line(fade('#fffaf2', 0.85), 0.012, [x, y + 0.3, x * 0.5, y + 0.9, 0, 1.5]);
    ctx.polygon(tone, [x, y + 0.27, x - 0.05, y + 0.36, x + 0.05, y + 0.36]);
    ctx.oval(vertical(y - 0.3, y + 0.3, mix(tone, '#ffffff', 0.2), tone), x, y, 0.25, 0.3);
    ctx.oval(fade('#ffffff', 0.55), x - 0.1, y - 0.14, 0.045, 0.075, 0.5);
  }
}

export function drawCampfire(ctx: Context): void {
  ctx.glow('#ffb347', 0, -0.4, 0.9, 0.5);
  ctx.blob(
    '#e8622c',
    [-0.28, -0.14, -0.3, -0.42, -0.16, -0.6, -0.04, -0.98, 0.12, -0.66, 0.28, -0.5, 0.28, -0.14],
  );
  ctx.blob('#f6a63c', [-0.18, -0.14, -0.19, -0.38, -0.04, -0.7, 0.1, -0.46, 0.18, -0.14]);
  ctx.blob('#fff0b0', [-0.08, -0.14, -0.08, -0.28, 0, -0.46, 0.08, -0.28, 0.08, -0.14]);
  for (const side of [-1, 1]) {
    ctx.limb('#6b4632', 0.11, 0.11, sided(side, [-0.36, -0.2, 0.36, -0.05]));
    ctx.oval('#d9a878', side * 0.38, -0.05, 0.035, 0.055);
  }
}

export function drawSnowman(ctx: Context, { accent: colour }: Palette): void {
  const [snow, ink] = ['#fdfbff', '#2a2430'];
  for (const side of [-1, 1])
    for (const twig of [-0.74, -0.62])
      ctx.limb('#6b4632', 0.024, 0.01, sided(side, [0.14, -0.48, 0.32, -0.6, 0.42, twig]));
  for (const [y, size] of [
    [-0.21, 0.25],
    [-0.51, 0.185],
    [-0.76, 0.14],
  ] as const)
    ctx.oval(vertical(y - size, y + size, snow, '#bccbe0'), 0, y, size);
  ctx.limb(colour, 0.07, 0.06, [0.07, -0.63, 0.12, -0.5, 0.1, -0.38]);
  ctx.limb(colour, 0.065, 0.065, [-0.12, -0.655, 0, -0.63, 0.12, -0.655]);
  ctx.box(ink, -0.16, -0.9, 0.32, 0.03, 0.01);
  ctx.box(ink, -0.105, -1.06, 0.21, 0.17, 0.015);
  ctx.box(colour, -0.105, -0.94, 0.21, 0.04);
  for (const [x, y] of [
    [-0.05, -0.8],
    [0.05, -0.8],
    [0, -0.54],
    [0, -0.44],
  ] as const)
    ctx.oval(ink, x, y, 0.016);
  ctx.blob('#ee8a3c', [0, -0.78, 0.15, -0.745, 0, -0.725]);
}

/** With a star, baubles and presents. */
export function drawChristmasTree(ctx: Context, { accent: colour, second: light }: Palette): void {
  ctx.box('#6b4632', -0.045, -0.14, 0.09, 0.14);
  for (const [foot, width, height] of [
    [-0.1, 0.36, 0.4],
    [-0.34, 0.29, 0.36],
    [-0.57, 0.21, 0.34],
  ] as const)
    ctx.polygon(vertical(foot - height, foot, '#4f9468', '#2c6347'), [
      [-width, foot],
      [0, foot - height],
      [width, foot],
    ]);
  for (let bauble = 0; bauble < 13; bauble++) {
    const y = -0.16 - bauble * 0.052;
    ctx.oval([colour, light, '#f2c14e'][bauble % 3]!, Math.sin(bauble * 2.4) * (y + 0.92) * 0.32, y, 0.024);
  }
  ctx.glow('#ffe08a', 0, -0.93, 0.16, 0.7);
  const star = Array.from({ length: 10 }, (_, at) => {
    const [angle, reach] = [(at / 10) * Math.PI * 2 - Math.PI / 2, at % 2 ? 0.03 : 0.07];
    return [Math.cos(angle) * reach, -0.93 + Math.sin(angle) * reach] as [number, number];
  });
  ctx.polygon('#f6c945', star);
  for (const [x, size, tone] of [
    [-0.3, 0.15, colour],
    [0.2, 0.12, '#5d8ac4'],
  ] as const) {
    ctx.box(tone, x - size / 2, -size, size, size, 0.01);
    ctx.box('#fff3d9', x - size * 0.1, -size, size * 0.2, size);
  }
}
