import { type Context, fade, mirrored, type Path, sided, vertical } from '../../canvas';
import { mix, type Palette } from '../../palettes';

/** What stands in a landscape: 1 high, at the origin. */

export function drawTent(ctx: Context, { accent: colour }: Palette): void {
  const dark = mix(colour, '#15121c', 0.3);
  ctx.polygon(dark, [0.1, -0.86, 0.82, 0, -0.2, 0]);
  ctx.polygon(
    vertical(-0.86, 0, mix(colour, '#ffffff', 0.2), colour),
    [-0.1, -0.86, 0.1, -0.86, 0.46, 0, -0.66, 0],
  );
  ctx.glow('#ffd98a', -0.1, -0.2, 0.5, 0.4);
  ctx.polygon('#ffe6a8', [-0.09, -0.66, 0.12, 0, -0.32, 0]);
  ctx.polygon(mix(colour, '#ffffff', 0.4), [-0.09, -0.66, -0.18, 0, -0.32, 0]);
}

export function drawCactus(ctx: Context, { fur: green = '#5f9a63' }: Palette): void {
  for (const side of [-1, 1]) {
    const lift = side * 0.09;
    ctx.limb(green, 0.13, 0.12, sided(side, [0.08, -0.42 + lift, 0.32, -0.42 + lift, 0.34, -0.72 + lift]));
  }
  ctx.limb(green, 0.24, 0.2, [0, -0.06, 0, -0.5, 0, -0.9]);
  for (const x of [-0.06, 0, 0.06]) ctx.line(mix(green, '#15321c', 0.35), 0.01, [x, -0.94, x, -0.04]);
  for (const [x, y] of [
    [0, -1.01],
    [0.34, -0.7],
    [-0.34, -0.88],
  ] as const)
    ctx.oval('#ef7f9a', x, y, 0.055);
}

export function drawMushroom(ctx: Context, { fur: colour = '#d4483c' }: Palette): void {
  ctx.blob(vertical(-0.5, 0, '#fbf3e4', '#d9c9ae'), mirrored([0.1, -0.52, 0.11, -0.25, 0.17, -0.02]));
  ctx.oval('#e9dcc4', 0, -0.5, 0.42, 0.08);
  ctx.blob(
    vertical(-1, -0.45, mix(colour, '#ffffff', 0.15), colour),
    mirrored([0.18, -0.95, 0.42, -0.72, 0.48, -0.5, 0.2, -0.47]),
  );
  for (const [x, y, size] of [
    [-0.22, -0.68, 0.07],
    [0.06, -0.82, 0.08],
    [0.26, -0.62, 0.055],
    [0, -0.58, 0.045],
  ] as const)
    ctx.oval('#fff8ea', x, y, size, size * 0.8);
}

export function drawPumpkin(ctx: Context, { fur: colour = '#e8852f' }: Palette): void {
  ctx.limb('#6f8f4a', 0.1, 0.07, [0, -0.68, 0.02, -0.82, 0.12, -0.9]);
  for (const [x, tone] of [
    [0.32, 0.25],
    [-0.32, 0.25],
    [0.18, 0.12],
    [-0.18, 0.12],
    [0, 0],
  ] as const)
    ctx.oval(mix(colour, '#7a2f14', tone), x, -0.36, 0.24, 0.36);
  const face = '#ffe08a';
  for (const side of [-1, 1]) ctx.polygon(face, sided(side, [0.1, -0.4, 0.2, -0.56, 0.29, -0.4]));
  ctx.polygon(
    face,
    [
      -0.3, -0.28, -0.16, -0.24, -0.08, -0.28, 0.08, -0.28, 0.16, -0.24, 0.3, -0.28, 0.14, -0.12, -0.14,
      -0.12,
    ],
  );
}

export function drawGhost(ctx: Context): void {
  ctx.glow('#cfe0ff', 0, -0.5, 0.7, 0.4);
  ctx.blob(
    vertical(-1, 0, '#ffffff', fade('#c9d3ee', 0.85)),
    [
      0, -1, 0.26, -0.86, 0.34, -0.5, 0.4, -0.04, 0.24, -0.12, 0.1, 0, 0, -0.1, -0.12, 0, -0.24, -0.12, -0.4,
      -0.04, -0.34, -0.5, -0.26, -0.86,
    ],
  );
  for (const side of [-1, 1]) ctx.oval('#2a2634', side * 0.1, -0.68, 0.045, 0.07);
  ctx.oval('#2a2634', 0, -0.5, 0.05, 0.06);
}

/** A watchtower of the Great Wall, with the wall on both sides. */
export function drawWatchtower(ctx: Context): void {
  const [stone, dark] = ['#c9b394', '#8a7660'];
  const battlements = (x: number, y: number, width: number) => {
    for (let at = 0; at < width - 0.04; at += 0.1) ctx.box(stone, x + at, y - 0.06, 0.06, 0.07);
  };
  for (const side of [-1, 1]) {
    const wall: Path = [0.2, -0.42, 0.9, -0.2, 1.7, -0.34, 1.7, 0.2, 0.2, 0.02];
    ctx.polygon(vertical(-0.45, 0.1, stone, dark), sided(side, wall));
    for (let at = 0; at < 13; at++) {
      const x = 0.24 + at * 0.112;
      const y = x < 0.9 ? -0.42 + (x - 0.2) * 0.314 : -0.2 - (x - 0.9) * 0.175;
      ctx.box(stone, side * x - 0.03, y - 0.06, 0.06, 0.08);
    }
  }
  ctx.box(vertical(-0.85, 0, stone, mix(stone, dark, 0.6)), -0.3, -0.85, 0.6, 0.87);
  ctx.box(mix(stone, '#ffffff', 0.2), -0.33, -0.86, 0.66, 0.04);
  battlements(-0.33, -0.85, 0.7);
  for (const x of [-0.19, 0, 0.19]) {
    ctx.oval('#4a3d38', x, -0.6, 0.05);
    ctx.box('#4a3d38', x - 0.05, -0.6, 0.1, 0.13);
  }
}

/** An iron lattice tower. */
export function drawIronTower(ctx: Context, { fur: iron = '#7a5f52' }: Palette): void {
  const [light, reach] = [mix(iron, '#ffffff', 0.25), [0.34, 0.2, 0.12, 0.06, 0.025, 0.012]];
  const levels = [0, -0.2, -0.36, -0.6, -0.85, -1];
  for (const side of [-1, 1])
    ctx.limb(
      iron,
      0.09,
      0.014,
      sided(
        side,
        levels.flatMap((y, at) => [reach[at]!, y]),
      ),
    );
  for (let bar = 0; bar < 15; bar++) {
    const y = -0.22 - bar * 0.05;
    const width = 0.2 * Math.exp(-(bar * 0.05) * 3.1);
    ctx.line(light, 0.007, [-width, y, width, y - 0.05]);
    ctx.line(light, 0.007, [width, y, -width, y - 0.05]);
  }
  ctx.strokeStyle = iron;
  ctx.lineWidth = 0.025;
  ctx.beginPath();
  ctx.arc(0, -0.02, 0.21, Math.PI, 0);
  ctx.stroke();
  for (const [y, width] of [
    [-0.21, 0.25],
    [-0.4, 0.15],
    [-0.86, 0.045],
  ] as const)
    ctx.box(iron, -width, y, width * 2, 0.035);
  ctx.line(iron, 0.012, [0, -0.98, 0, -1.08]);
}

/** Water that falls over a cliff into a pool. */
export function drawWaterfall(ctx: Context, { sky: [, water] }: Palette): void {
  const rock = '#6f6a78';
  for (const side of [-1, 1])
    ctx.blob(
      vertical(-1, 0, mix(rock, '#ffffff', 0.2), mix(rock, '#15121c', 0.35)),
      sided(side, [0.14, -1, 0.36, -0.96, 0.52, -0.7, 0.5, -0.4, 0.66, -0.1, 0.6, 0.02, 0.12, 0.02]),
    );
  ctx.box(
    vertical(-1, 0, mix(water, '#ffffff', 0.75), mix(water, '#ffffff', 0.5)),
    -0.2,
    -0.97,
    0.4,
    0.97,
    0.05,
  );
  for (let streak = 0; streak < 11; streak++) {
    const x = -0.17 + streak * 0.034;
    ctx.line(streak % 3 ? fade('#ffffff', 0.75) : fade(water, 0.5), 0.012, [
      [x, -0.94 + (streak % 4) * 0.08],
      [x, -0.1 - (streak % 3) * 0.12],
    ]);
  }
  for (let foam = 0; foam < 12; foam++)
    ctx.oval(fade('#ffffff', 0.8), -0.3 + foam * 0.055, -0.01 - (foam % 3) * 0.025, 0.06, 0.04);
  for (const [x, y] of [
    [-0.44, -0.8],
    [0.42, -0.9],
    [0.52, -0.44],
    [-0.5, -0.36],
  ] as const)
    ctx.oval('#6f9c57', x, y, 0.11, 0.05);
}

export function drawPyramids(ctx: Context, { fur: sand = '#dcb574' }: Palette): void {
  const dark = mix(sand, '#5a3a2a', 0.45);
  for (const [x, size] of [
    [0.62, 0.5],
    [-0.7, 0.62],
    [0, 1],
  ] as const) {
    ctx.polygon(vertical(-size, 0, mix(sand, '#ffffff', 0.2), sand), [
      [x - size * 0.75, 0],
      [x, -size],
      [x + size * 0.2, 0],
    ]);
    ctx.polygon(dark, [x + size * 0.2, 0, x, -size, x + size * 0.75, 0]);
  }
}
