import { type Context, fade, mirrored, type Path, radial, sided, vertical } from '../../canvas';
import { mix, type Palette } from '../../palettes';

/** Creatures and objects of fairy tales: 1 high, at the origin. */

export function drawFox(ctx: Context, { fur = '#d8743a' }: Palette): void {
  const white = '#fbf1e4';
  ctx.limb(fur, 0.2, 0.12, [0.16, -0.08, 0.42, -0.06, 0.56, -0.26, 0.5, -0.48]);
  ctx.limb(white, 0.13, 0.04, [0.55, -0.36, 0.49, -0.52]);
  ctx.blob(
    vertical(-0.7, 0, fur, mix(fur, '#5a2a1c', 0.35)),
    mirrored([0.11, -0.64, 0.22, -0.36, 0.26, -0.08, 0.16, 0]),
  );
  ctx.blob(white, mirrored([0.06, -0.6, 0.1, -0.42, 0.05, -0.26]));
  for (const side of [-1, 1]) {
    ctx.limb('#3a2420', 0.075, 0.07, sided(side, [0.075, -0.2, 0.08, -0.035]));
    ctx.blob(fur, sided(side, [0.05, -0.86, 0.2, -0.8, 0.24, -1.04, 0.18, -1.02]));
    ctx.blob('#3a2420', sided(side, [0.17, -0.92, 0.235, -1.03, 0.215, -0.9]));
  }
  ctx.blob(fur, mirrored([0.1, -0.92, 0.23, -0.78, 0.16, -0.68, 0.03, -0.58]));
  for (const side of [-1, 1]) {
    ctx.blob(white, sided(side, [0.02, -0.59, 0.06, -0.7, 0.22, -0.76, 0.15, -0.67]));
    ctx.oval('#1c151a', side * 0.085, -0.785, 0.019, 0.024);
  }
  ctx.oval('#1c151a', 0, -0.605, 0.027, 0.02);
}

export function drawPanda(ctx: Context): void {
  const [white, black] = ['#f7f2ea', '#2a2630'];
  for (const side of [-1, 1]) ctx.oval(black, side * 0.19, -0.94, 0.085);
  ctx.blob(
    vertical(-0.6, 0, white, mix(white, '#8c8798', 0.35)),
    mirrored([0.2, -0.58, 0.34, -0.3, 0.3, -0.04, 0.1, 0]),
  );
  ctx.limb(black, 0.17, 0.17, [-0.25, -0.5, 0, -0.47, 0.25, -0.5]);
  for (const side of [-1, 1]) {
    ctx.limb(black, 0.14, 0.12, sided(side, [0.26, -0.48, 0.27, -0.32, 0.12, -0.27]));
    ctx.oval(black, side * 0.2, -0.05, 0.13, 0.08);
  }
  ctx.oval(white, 0, -0.75, 0.265, 0.225);
  for (const side of [-1, 1]) {
    ctx.oval(black, side * 0.105, -0.76, 0.058, 0.072, side * 0.5);
    ctx.oval(white, side * 0.1, -0.77, 0.018);
  }
  ctx.oval(black, 0, -0.69, 0.034, 0.023);
  ctx.limb('#6f9c57', 0.026, 0.026, [-0.05, -0.16, 0.2, -0.5]);
}

export function drawOwl(ctx: Context, { second, fur: colour = second }: Palette): void {
  const fur = mix(colour, '#5a4638', 0.65);
  ctx.limb('#5a3a2a', 0.05, 0.03, [-0.5, 0.02, 0, -0.01, 0.55, 0.03]);
  ctx.blob(
    vertical(-0.95, 0, mix(fur, '#ffffff', 0.16), fur),
    mirrored([0.1, -0.86, 0.25, -0.97, 0.29, -0.66, 0.28, -0.25, 0.1, 0]),
  );
  ctx.blob(mix(fur, '#fff6e6', 0.65), mirrored([0.06, -0.56, 0.17, -0.4, 0.13, -0.12, 0.03, -0.05]));
  for (let row = 0; row < 4; row++) {
    for (const x of [-0.08, 0, 0.08])
      ctx.line(fade(fur, 0.7), 0.014, [
        [x - 0.03, -0.42 + row * 0.08],
        [x, -0.39 + row * 0.08],
        [x + 0.03, -0.42 + row * 0.08],
      ]);
  }
  for (const side of [-1, 1]) {
    ctx.blob(mix(fur, '#15121c', 0.25), sided(side, [0.19, -0.6, 0.31, -0.5, 0.3, -0.2, 0.19, -0.08]));
    ctx.oval('#fff6e6', side * 0.11, -0.7, 0.1);
    ctx.oval('#e9a03f', side * 0.105, -0.7, 0.062);
    ctx.oval('#17131b', side * 0.1, -0.7, 0.036);
  }
  ctx.blob('#e9a03f', [-0.026, -0.65, 0.026, -0.65, 0, -0.57]);
}

export function drawButterfly(ctx: Context, { accent: colour, second }: Palette): void {
  for (const side of [-1, 1]) {
    ctx.blob(
      radial(0, 0, 0.6, mix(second, '#ffffff', 0.2), second, mix(second, '#15121c', 0.35)),
      sided(side, [0.02, 0.02, 0.24, 0.04, 0.4, 0.22, 0.3, 0.44, 0.12, 0.36]),
    );
    ctx.blob(
      radial(0, 0, 0.7, mix(colour, '#ffffff', 0.3), colour, mix(colour, '#15121c', 0.4)),
      sided(side, [0.02, -0.02, 0.14, -0.36, 0.44, -0.5, 0.56, -0.3, 0.4, 0.02, 0.16, 0.08]),
    );
    for (const [x, y, size] of [
      [0.42, -0.35, 0.045],
      [0.3, -0.18, 0.03],
      [0.27, 0.26, 0.04],
    ] as const)
      ctx.oval(fade('#fff6e6', 0.85), side * x, y, size);
    ctx.line('#2a2630', 0.01, sided(side, [0.01, -0.16, 0.06, -0.3, 0.14, -0.36]));
  }
  ctx.limb('#2a2630', 0.055, 0.024, [0, -0.16, 0, 0.24]);
}

export function drawRobot(ctx: Context, { accent: colour }: Palette): void {
  const [shell, dark] = ['#e4e4e4', '#3a3b47'];
  for (const side of [-1, 1]) {
    ctx.limb(dark, 0.07, 0.07, sided(side, [0.1, -0.3, 0.11, -0.06]));
    ctx.box(shell, side * 0.12 - 0.075, -0.08, 0.15, 0.08, 0.03);
    ctx.limb(dark, 0.055, 0.05, sided(side, [0.2, -0.58, 0.3, -0.44, 0.27, -0.28]));
    ctx.oval(shell, side * 0.27, -0.26, 0.05);
  }
  ctx.box(vertical(-0.66, -0.24, shell, mix(shell, dark, 0.3)), -0.2, -0.64, 0.4, 0.4, 0.08);
  ctx.oval(colour, 0, -0.46, 0.07);
  ctx.oval(mix(colour, '#ffffff', 0.6), 0, -0.46, 0.035);
  ctx.limb(dark, 0.03, 0.03, [0, -0.95, 0, -1.04]);
  ctx.oval(colour, 0, -1.05, 0.035);
  ctx.box(vertical(-0.98, -0.66, shell, mix(shell, dark, 0.18)), -0.23, -0.96, 0.46, 0.3, 0.1);
  ctx.box(dark, -0.17, -0.89, 0.34, 0.16, 0.07);
  for (const side of [-1, 1]) ctx.oval('#8ff0e6', side * 0.075, -0.81, 0.03, 0.035);
}

export function drawCastle(ctx: Context, { accent: colour, light }: Palette): void {
  const wall = '#e7ddd0';
  const tower = (x: number, width: number, height: number, tone: string) => {
    ctx.box(vertical(-height, 0, tone, mix(tone, '#6d6478', 0.35)), x - width / 2, -height, width, height);
    ctx.polygon(colour, [x - width * 0.66, -height, x, -height - width * 1.5, x + width * 0.66, -height]);
    ctx.line('#5a4638', 0.006, [x, -height - width * 1.45, x, -height - width * 1.95]);
    ctx.polygon(mix(colour, '#ffffff', 0.35), [
      [x, -height - width * 1.95],
      [x + width * 0.5, -height - width * 1.8],
      [x, -height - width * 1.65],
    ]);
    for (let row = 0.1; row < height - 0.08; row += 0.15)
      ctx.box(light, x - width * 0.11, -height + row, width * 0.22, 0.05, 0.012);
  };
  for (const [x, height] of [
    [-0.22, 0.55],
    [0.22, 0.6],
  ] as const)
    tower(x, 0.13, height, mix(wall, '#8c8798', 0.25));
  tower(0, 0.17, 0.68, wall);
  ctx.box(vertical(-0.34, 0, wall, mix(wall, '#6d6478', 0.3)), -0.44, -0.34, 0.88, 0.34);
  for (let merlon = 0; merlon < 10; merlon++) ctx.box(wall, -0.44 + merlon * 0.0935, -0.375, 0.045, 0.05);
  for (const x of [-0.42, 0.42]) tower(x, 0.14, 0.44, wall);
  ctx.box('#4a3430', -0.075, -0.2, 0.15, 0.2, 0.07);
}

/** A dragon that winds through the air, head first. */
export function drawDragon(
  ctx: Context,
  { accent, fur: colour = mix(accent, '#c23b2c', 0.5) }: Palette,
): void {
  const spine: Path = [
    -0.62, -0.22, -0.4, -0.34, -0.14, -0.16, 0.02, 0.12, 0.26, 0.22, 0.46, 0.04, 0.6, -0.2, 0.84, -0.24, 1.0,
    -0.06,
  ];
  const belly = mix(colour, '#f6d27c', 0.65);
  const legs = [
    [-0.24, -0.2, -0.3, 0.02],
    [0.14, 0.2, 0.06, 0.4],
    [0.5, 0.02, 0.6, 0.2],
  ];
  for (const [x, y, footX, footY] of legs as [number, number, number, number][]) {
    ctx.limb(mix(colour, '#15121c', 0.2), 0.07, 0.035, [
      [x, y],
      [(x + footX) / 2 + 0.06, (y + footY) / 2],
      [footX, footY],
    ]);
    for (const toe of [-0.05, 0, 0.05])
      ctx.limb('#f6d27c', 0.018, 0.006, [footX, footY, footX + toe - 0.03, footY + 0.055]);
  }
  ctx.limb('#e9b04c', 0.24, 0.05, spine);
  ctx.limb(colour, 0.2, 0.03, spine);
  ctx.limb(
    fade(belly, 0.8),
    0.07,
    0.01,
    sided(1, spine).map(([x, y]) => [x - 0.015, y + 0.035]),
  );
  ctx.blob('#e9b04c', [0.96, -0.1, 1.14, -0.2, 1.08, -0.04, 1.2, 0.06, 1.02, 0.04]);
  ctx.at(-0.58, -0.26, 1.5, () => {
    for (const lean of [0, 0.09]) {
      ctx.limb('#f6d27c', 0.028, 0.01, [0.04 + lean, -0.08, 0.1 + lean, -0.22, 0.2 + lean, -0.28]);
      ctx.limb('#f6d27c', 0.018, 0.008, [0.1 + lean, -0.21, 0.07 + lean, -0.29]);
    }
    ctx.blob(
      '#e9b04c',
      [0.0, -0.1, 0.12, -0.17, 0.14, -0.06, 0.24, -0.02, 0.14, 0.04, 0.16, 0.14, 0.04, 0.1],
    );
    ctx.blob(
      colour,
      [0.08, -0.08, -0.06, -0.11, -0.16, -0.05, -0.3, -0.05, -0.33, 0.0, -0.2, 0.03, -0.08, 0.1, 0.08, 0.08],
    );
    ctx.blob(mix(colour, '#15121c', 0.25), [-0.3, 0.03, -0.18, 0.06, -0.06, 0.12, -0.2, 0.11]);
    ctx.line('#f6d27c', 0.01, [-0.3, -0.02, -0.4, 0.06, -0.36, 0.16, -0.44, 0.22]);
    ctx.oval('#fff6e6', -0.08, -0.045, 0.028);
    ctx.oval('#17131b', -0.088, -0.042, 0.015);
  });
}

export function drawAlien(ctx: Context, { fur: skin = '#8fd07a' }: Palette): void {
  const suit = '#5a6488';
  for (const side of [-1, 1]) {
    ctx.limb(suit, 0.1, 0.08, sided(side, [0.07, -0.28, 0.09, -0.04]));
    ctx.limb(skin, 0.055, 0.05, sided(side, [0.12, -0.47, 0.24, -0.36, 0.3, -0.5]));
    ctx.line(skin, 0.018, sided(side, [0.06, -0.9, 0.12, -1.05]));
    ctx.oval('#f6d27c', side * 0.12, -1.06, 0.03);
  }
  ctx.blob(
    vertical(-0.52, -0.15, suit, mix(suit, '#15121c', 0.3)),
    mirrored([0.1, -0.52, 0.15, -0.32, 0.12, -0.18]),
  );
  ctx.blob(
    vertical(-0.95, -0.5, mix(skin, '#ffffff', 0.2), skin),
    mirrored([0.14, -0.95, 0.26, -0.8, 0.2, -0.62, 0.07, -0.52]),
  );
  for (const side of [-1, 1]) {
    ctx.oval('#17131b', side * 0.1, -0.75, 0.06, 0.085, side * 0.4);
    ctx.oval('#ffffff', side * 0.1 + 0.02, -0.79, 0.016);
  }
  ctx.line('#3f6b3c', 0.012, [-0.035, -0.6, 0, -0.59, 0.035, -0.6]);
}
