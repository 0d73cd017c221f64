import { type Context, mirrored, sided, vertical } from '../../canvas';
import { mix, type Palette } from '../../palettes';

/** Larger animals: 1 high, at the origin. Those seen from the side look to the left. */

const INK = '#1c151a';

/** Four legs from the belly to the ground, the far ones darker. */
function drawLegs(ctx: Context, fur: string, [front, back]: [number, number], belly: number, width: number) {
  const dark = mix(fur, '#2a1a18', 0.35);
  for (const [shift, tone] of [
    [0.09, dark],
    [0, fur],
  ] as const)
    for (const x of [front + shift, back + shift]) {
      ctx.limb(tone, width * 1.4, width, [x, belly, x + 0.012, belly / 2, x, -width / 2]);
      ctx.box(mix(tone, INK, 0.5), x - width * 0.55, -0.04, width * 1.1, 0.04, 0.012);
    }
}

export function drawHorse(ctx: Context, { fur = '#9a5f3c' }: Pick<Palette, 'fur'>): void {
  const mane = mix(fur, INK, 0.55);
  ctx.limb(mane, 0.05, 0.1, [0.34, -0.6, 0.45, -0.52, 0.45, -0.36, 0.41, -0.2]);
  drawLegs(ctx, fur, [-0.2, 0.22], -0.42, 0.048);
  ctx.blob(
    vertical(-0.68, -0.36, mix(fur, '#ffffff', 0.1), mix(fur, INK, 0.12)),
    [-0.27, -0.58, -0.14, -0.65, 0.1, -0.61, 0.26, -0.66, 0.37, -0.56, 0.33, -0.4, 0.08, -0.37, -0.2, -0.39],
  );
  ctx.limb(mane, 0.13, 0.07, [-0.09, -0.64, -0.18, -0.84, -0.26, -1.0]);
  ctx.limb(fur, 0.24, 0.13, [-0.16, -0.54, -0.26, -0.74, -0.31, -0.91]);
  ctx.blob(
    fur,
    [
      -0.24, -0.97, -0.32, -1.0, -0.4, -0.92, -0.53, -0.76, -0.5, -0.7, -0.43, -0.7, -0.33, -0.81, -0.24,
      -0.86,
    ],
  );
  ctx.blob(fur, [-0.3, -0.96, -0.31, -1.08, -0.25, -0.97]);
  ctx.limb(mane, 0.05, 0.03, [-0.29, -1.0, -0.37, -0.93]);
  ctx.oval(INK, -0.375, -0.885, 0.014);
  ctx.oval(mix(fur, INK, 0.5), -0.5, -0.745, 0.01);
}

export function drawCow(ctx: Context, { fur = '#f4ede2' }: Palette): void {
  const spot = fur === '#f4ede2' ? '#3a3238' : mix(fur, '#fffaf2', 0.75);
  ctx.limb(fur, 0.03, 0.02, [0.45, -0.66, 0.51, -0.5, 0.49, -0.32]);
  ctx.oval(spot, 0.49, -0.28, 0.03, 0.05);
  drawLegs(ctx, fur, [-0.26, 0.27], -0.34, 0.07);
  ctx.oval('#eeb0a8', 0.2, -0.29, 0.09, 0.06);
  ctx.save();
  ctx.blob(
    vertical(-0.75, -0.28, fur, mix(fur, '#8c7f86', 0.25)),
    [-0.38, -0.66, -0.2, -0.72, 0.2, -0.7, 0.43, -0.7, 0.47, -0.5, 0.38, -0.31, 0, -0.27, -0.3, -0.32],
  );
  ctx.clip();
  for (const [x, y, size] of [
    [-0.12, -0.66, 0.15],
    [0.2, -0.46, 0.13],
    [0.42, -0.7, 0.14],
  ] as const)
    ctx.blob(spot, [
      [x - size, y],
      [x - size * 0.3, y - size * 0.8],
      [x + size, y - size * 0.3],
      [x + size * 0.4, y + size],
    ]);
  ctx.restore();
  for (const side of [-1, 1]) {
    ctx.at(-0.43, -0.74, 1, () => {
      ctx.limb('#d9c9a8', 0.035, 0.012, sided(side, [0.07, -0.11, 0.14, -0.16, 0.12, -0.23]));
      ctx.blob(spot, sided(side, [0.09, -0.09, 0.22, -0.12, 0.19, -0.02, 0.1, -0.03]));
    });
  }
  ctx.at(-0.43, -0.74, 1, () => {
    ctx.blob(fur, mirrored([0.1, -0.14, 0.12, 0, 0.09, 0.14, 0.05, 0.2]));
    ctx.blob(spot, [0.02, -0.13, 0.11, -0.11, 0.12, 0.02, 0.05, 0.05]);
    ctx.oval('#eeb0a8', 0, 0.16, 0.105, 0.07);
    for (const side of [-1, 1]) {
      ctx.oval(INK, side * 0.065, -0.01, 0.016, 0.02);
      ctx.oval('#a8655f', side * 0.04, 0.15, 0.013);
    }
  });
}

export function drawCamel(ctx: Context, { fur = '#c99a62' }: Palette): void {
  const dark = mix(fur, '#5a3a2a', 0.35);
  ctx.limb(dark, 0.03, 0.045, [0.36, -0.58, 0.42, -0.46, 0.4, -0.36]);
  drawLegs(ctx, fur, [-0.17, 0.22], -0.4, 0.05);
  ctx.blob(
    vertical(-0.92, -0.36, mix(fur, '#fff0d0', 0.2), fur),
    [
      -0.25, -0.55, -0.17, -0.66, -0.1, -0.86, -0.02, -0.86, 0.05, -0.68, 0.11, -0.68, 0.17, -0.86, 0.25,
      -0.85, 0.33, -0.62, 0.36, -0.5, 0.28, -0.39, 0.02, -0.37, -0.2, -0.4,
    ],
  );
  ctx.limb(fur, 0.15, 0.085, [-0.19, -0.5, -0.34, -0.48, -0.4, -0.66, -0.39, -0.88]);
  ctx.blob(fur, [-0.34, -0.97, -0.43, -0.98, -0.58, -0.9, -0.58, -0.83, -0.48, -0.82, -0.36, -0.84]);
  ctx.blob(dark, [-0.36, -0.95, -0.32, -1.04, -0.3, -0.95]);
  ctx.oval(INK, -0.44, -0.92, 0.013);
  ctx.line(dark, 0.008, [-0.57, -0.86, -0.51, -0.855]);
}

export function drawElephant(ctx: Context, { fur: skin = '#8d93a5' }: Palette): void {
  const dark = mix(skin, '#2a2a3c', 0.3);
  ctx.limb(dark, 0.03, 0.015, [0.5, -0.68, 0.56, -0.5, 0.55, -0.38]);
  drawLegs(ctx, skin, [-0.16, 0.29], -0.3, 0.13);
  ctx.blob(
    vertical(-0.95, -0.2, mix(skin, '#ffffff', 0.15), skin),
    [-0.3, -0.75, -0.1, -0.92, 0.25, -0.92, 0.48, -0.76, 0.52, -0.45, 0.4, -0.25, 0, -0.24, -0.26, -0.34],
  );
  ctx.limb(skin, 0.2, 0.07, [-0.38, -0.6, -0.5, -0.44, -0.51, -0.24, -0.56, -0.12, -0.64, -0.13]);
  ctx.oval(skin, -0.32, -0.74, 0.2, 0.21);
  ctx.limb('#fbf3e4', 0.045, 0.012, [-0.36, -0.55, -0.43, -0.44, -0.56, -0.43]);
  ctx.blob(dark, [-0.2, -0.93, -0.02, -0.96, 0.09, -0.78, 0.02, -0.54, -0.12, -0.48, -0.2, -0.66]);
  ctx.blob(mix(dark, '#d99a94', 0.35), [-0.15, -0.86, -0.03, -0.88, 0.03, -0.76, -0.01, -0.6, -0.1, -0.57]);
  ctx.oval(INK, -0.39, -0.75, 0.018);
}

export function drawBear(ctx: Context, { fur = '#7a4f35' }: Palette): void {
  const [dark, muzzle] = [mix(fur, INK, 0.3), mix(fur, '#fff0d8', 0.6)];
  for (const side of [-1, 1]) {
    ctx.oval(fur, side * 0.18, -0.94, 0.08);
    ctx.oval(muzzle, side * 0.18, -0.935, 0.042);
  }
  ctx.blob(vertical(-0.62, 0, fur, dark), mirrored([0.18, -0.6, 0.33, -0.32, 0.31, -0.05, 0.1, 0]));
  ctx.oval(mix(fur, muzzle, 0.4), 0, -0.28, 0.19, 0.23);
  for (const side of [-1, 1]) {
    ctx.limb(fur, 0.15, 0.13, sided(side, [0.25, -0.5, 0.29, -0.34, 0.2, -0.22]));
    ctx.oval(fur, side * 0.21, -0.06, 0.13, 0.085);
    ctx.oval(muzzle, side * 0.22, -0.055, 0.06, 0.045);
  }
  ctx.oval(fur, 0, -0.76, 0.25, 0.21);
  ctx.oval(muzzle, 0, -0.69, 0.11, 0.085);
  for (const side of [-1, 1]) ctx.oval(INK, side * 0.1, -0.79, 0.021, 0.025);
  ctx.oval(INK, 0, -0.73, 0.037, 0.026);
  ctx.line(INK, 0.012, [-0.04, -0.665, 0, -0.65, 0.04, -0.665]);
}

export function drawTiger(ctx: Context, { fur = '#e28a35' }: Palette): void {
  const [white, stripe] = ['#fbf1e4', '#2f2226'];
  ctx.limb(fur, 0.09, 0.07, [0.2, -0.06, 0.42, -0.05, 0.52, -0.2, 0.46, -0.4]);
  for (const [x, y] of [
    [0.4, -0.06],
    [0.51, -0.2],
    [0.47, -0.35],
  ] as const)
    ctx.oval(stripe, x, y, 0.045, 0.022, x);
  ctx.blob(
    vertical(-0.7, 0, fur, mix(fur, '#8a3a1c', 0.3)),
    mirrored([0.14, -0.66, 0.27, -0.36, 0.3, -0.08, 0.18, 0]),
  );
  ctx.blob(white, mirrored([0.07, -0.56, 0.1, -0.36, 0.05, -0.2]));
  for (const side of [-1, 1]) {
    ctx.limb(fur, 0.12, 0.11, sided(side, [0.09, -0.36, 0.1, -0.05]));
    for (const y of [-0.5, -0.39, -0.28, -0.17])
      ctx.limb(stripe, 0.035, 0.008, sided(side, [0.27 - (y + 0.17) ** 2 * 0.6, y, 0.15, y + 0.04]));
    ctx.oval(fur, side * 0.19, -0.95, 0.075);
    ctx.oval(white, side * 0.19, -0.945, 0.035);
  }
  ctx.oval(fur, 0, -0.77, 0.25, 0.2);
  for (const side of [-1, 1]) {
    ctx.oval(white, side * 0.055, -0.685, 0.075, 0.06);
    ctx.oval(white, side * 0.1, -0.835, 0.05, 0.03);
    ctx.oval(INK, side * 0.1, -0.79, 0.022, 0.026);
    for (const y of [-0.79, -0.72]) ctx.limb(stripe, 0.03, 0.006, sided(side, [0.245, y, 0.16, y + 0.015]));
    ctx.limb(stripe, 0.024, 0.008, sided(side, [0.06, -0.965, 0.035, -0.9]));
  }
  ctx.limb(stripe, 0.026, 0.01, [0, -0.97, 0, -0.88]);
  ctx.blob('#c9666a', [-0.035, -0.735, 0.035, -0.735, 0, -0.695]);
  ctx.line(INK, 0.011, [-0.05, -0.675, 0, -0.66, 0.05, -0.675]);
}

export function drawPenguin(ctx: Context, { fur: coat = '#2c3348' }: Palette): void {
  for (const side of [-1, 1]) {
    ctx.oval('#eda23f', side * 0.11, -0.02, 0.1, 0.035);
    ctx.limb(mix(coat, INK, 0.3), 0.12, 0.05, sided(side, [0.22, -0.6, 0.33, -0.42, 0.36, -0.24]));
  }
  ctx.blob(
    vertical(-1, 0, mix(coat, '#ffffff', 0.1), coat),
    mirrored([0.1, -0.99, 0.18, -0.85, 0.19, -0.68, 0.28, -0.4, 0.25, -0.12, 0.1, -0.02]),
  );
  ctx.blob('#fbf6ee', mirrored([0.07, -0.64, 0.19, -0.46, 0.2, -0.2, 0.08, -0.06]));
  for (const side of [-1, 1]) {
    ctx.oval('#fbf6ee', side * 0.07, -0.81, 0.07, 0.085);
    ctx.oval('#f2b54a', side * 0.13, -0.68, 0.035, 0.05);
    ctx.oval(INK, side * 0.065, -0.83, 0.02, 0.024);
  }
  ctx.blob('#eda23f', [-0.045, -0.785, 0.045, -0.785, 0, -0.7]);
}

export function drawDuck(ctx: Context, { fur: feathers = '#f2c94c' }: Palette): void {
  const dark = mix(feathers, '#a0643c', 0.35);
  for (const x of [0, 0.14]) {
    ctx.limb('#e8833a', 0.04, 0.035, [x, -0.16, x, -0.03]);
    ctx.oval('#e8833a', x - 0.04, -0.015, 0.085, 0.025);
  }
  ctx.blob(
    vertical(-0.6, -0.1, feathers, mix(feathers, dark, 0.6)),
    [-0.32, -0.4, -0.18, -0.53, 0.1, -0.48, 0.34, -0.5, 0.56, -0.64, 0.5, -0.34, 0.26, -0.14, -0.12, -0.13],
  );
  ctx.limb(feathers, 0.24, 0.2, [-0.18, -0.4, -0.2, -0.62, -0.2, -0.76]);
  ctx.oval(feathers, -0.2, -0.8, 0.17, 0.165);
  ctx.blob('#e8833a', [-0.34, -0.82, -0.55, -0.78, -0.56, -0.73, -0.34, -0.71]);
  ctx.line(mix('#e8833a', INK, 0.35), 0.01, [-0.54, -0.755, -0.35, -0.76]);
  ctx.blob(dark, [-0.06, -0.42, 0.14, -0.43, 0.4, -0.42, 0.24, -0.24, 0.04, -0.22]);
  ctx.oval(INK, -0.26, -0.84, 0.022, 0.026);
}

/** A white horse with a horn, unless it has a colour of its own. */
export function drawUnicorn(ctx: Context, { fur = '#f6f0fa' }: Palette): void {
  drawHorse(ctx, { fur });
  ctx.limb('#f2c14e', 0.045, 0.008, [-0.36, -0.95, -0.44, -1.08, -0.52, -1.2]);
}

export function drawLion(ctx: Context, { fur = '#dba650' }: Palette): void {
  const mane = mix(fur, '#7a3d1c', 0.6);
  ctx.limb(fur, 0.05, 0.035, [0.28, -0.08, 0.46, -0.1, 0.52, -0.3]);
  ctx.oval(mane, 0.52, -0.33, 0.05, 0.07);
  ctx.blob(
    vertical(-0.62, 0, fur, mix(fur, mane, 0.4)),
    mirrored([0.16, -0.6, 0.29, -0.32, 0.31, -0.04, 0.1, 0]),
  );
  for (const side of [-1, 1]) ctx.limb(fur, 0.13, 0.12, sided(side, [0.1, -0.4, 0.11, -0.05]));
  for (let tuft = 0; tuft < 14; tuft++) {
    const angle = (tuft / 14) * Math.PI * 2;
    ctx.oval(mane, Math.cos(angle) * 0.25, -0.73 + Math.sin(angle) * 0.22, 0.1);
  }
  ctx.oval(mane, 0, -0.73, 0.27, 0.24);
  ctx.oval(fur, 0, -0.72, 0.2, 0.18);
  ctx.oval(mix(fur, '#fffaf2', 0.65), 0, -0.64, 0.1, 0.075);
  for (const side of [-1, 1]) {
    ctx.oval(fur, side * 0.17, -0.89, 0.055);
    ctx.oval(INK, side * 0.085, -0.755, 0.021, 0.025);
  }
  ctx.blob('#8a4a3a', [-0.038, -0.69, 0.038, -0.69, 0, -0.645]);
  ctx.line(INK, 0.011, [-0.045, -0.615, 0, -0.6, 0.045, -0.615]);
}

export function drawPig(ctx: Context, { fur: skin = '#f0aeb0' }: Palette): void {
  const dark = mix(skin, '#a8505c', 0.35);
  ctx.line(dark, 0.025, [0.42, -0.5, 0.5, -0.56, 0.47, -0.47, 0.55, -0.5]);
  drawLegs(ctx, skin, [-0.2, 0.24], -0.28, 0.085);
  ctx.blob(
    vertical(-0.78, -0.2, mix(skin, '#ffffff', 0.25), skin),
    [-0.34, -0.6, -0.1, -0.74, 0.24, -0.72, 0.45, -0.52, 0.4, -0.28, 0.1, -0.2, -0.24, -0.24],
  );
  ctx.oval(skin, -0.34, -0.54, 0.2, 0.19);
  for (const x of [-0.46, -0.24]) ctx.blob(dark, [x - 0.05, -0.67, x + 0.01, -0.83, x + 0.07, -0.66]);
  ctx.oval(dark, -0.4, -0.49, 0.095, 0.07);
  for (const x of [-0.43, -0.37]) ctx.oval(INK, x, -0.49, 0.013, 0.02);
  for (const x of [-0.47, -0.28]) ctx.oval(INK, x, -0.6, 0.019, 0.023);
}

export function drawSheep(ctx: Context, { fur: wool = '#f6f0e4' }: Palette): void {
  const [face, shade] = ['#4a4048', mix(wool, '#8c7f86', 0.3)];
  drawLegs(ctx, face, [-0.18, 0.2], -0.3, 0.055);
  for (const [tone, size] of [
    [shade, 0.15],
    [wool, 0.135],
  ] as const)
    for (let curl = 0; curl < 13; curl++) {
      const angle = (curl / 13) * Math.PI * 2;
      ctx.oval(tone, 0.05 + Math.cos(angle) * 0.3, -0.5 + Math.sin(angle) * 0.17, size);
    }
  ctx.oval(wool, 0.05, -0.5, 0.34, 0.22);
  for (const side of [-1, 1]) ctx.oval(face, -0.36 + side * 0.15, -0.66, 0.08, 0.035, side * 0.4);
  ctx.oval(face, -0.36, -0.6, 0.11, 0.16);
  ctx.oval(wool, -0.36, -0.74, 0.12, 0.07);
  for (const side of [-1, 1]) ctx.oval('#fbf6ee', -0.36 + side * 0.045, -0.63, 0.02, 0.024);
}

export function drawMonkey(ctx: Context, { fur = '#8a5a3c' }: Palette): void {
  const face = '#f0cfa6';
  ctx.limb(fur, 0.05, 0.035, [0.2, -0.08, 0.44, -0.1, 0.5, -0.36, 0.36, -0.5, 0.32, -0.38]);
  ctx.blob(
    vertical(-0.6, 0, fur, mix(fur, INK, 0.25)),
    mirrored([0.13, -0.58, 0.23, -0.3, 0.24, -0.04, 0.08, 0]),
  );
  ctx.oval(face, 0, -0.27, 0.13, 0.18);
  for (const side of [-1, 1]) {
    ctx.limb(fur, 0.08, 0.07, sided(side, [0.16, -0.52, 0.3, -0.34, 0.17, -0.2]));
    ctx.oval(fur, side * 0.16, -0.04, 0.11, 0.055);
    ctx.oval(fur, side * 0.25, -0.76, 0.085);
    ctx.oval(face, side * 0.25, -0.76, 0.05);
  }
  ctx.oval(fur, 0, -0.78, 0.22, 0.2);
  for (const side of [-1, 1]) ctx.oval(face, side * 0.07, -0.79, 0.095, 0.1);
  ctx.oval(face, 0, -0.68, 0.14, 0.085);
  for (const side of [-1, 1]) ctx.oval(INK, side * 0.07, -0.79, 0.02, 0.026);
  ctx.line(INK, 0.012, [-0.06, -0.665, 0, -0.645, 0.06, -0.665]);
}

export function drawChicken(ctx: Context, { fur: feathers = '#f6efe2' }: Palette): void {
  const [comb, dark] = ['#d8463c', mix(feathers, '#8a5a3c', 0.45)];
  for (const x of [0, 0.13]) ctx.line('#e9a13c', 0.035, [x, -0.24, x, -0.02, x - 0.09, -0.02]);
  for (const lift of [0, 0.12, 0.24])
    ctx.limb(mix(dark, feathers, lift), 0.14, 0.03, [
      [0.26, -0.44],
      [0.42, -0.62 - lift],
      [0.58 - lift, -0.66 - lift],
    ]);
  ctx.blob(
    vertical(-0.75, -0.18, feathers, mix(feathers, dark, 0.5)),
    [-0.28, -0.5, -0.14, -0.62, 0.12, -0.5, 0.36, -0.56, 0.34, -0.32, 0.12, -0.18, -0.14, -0.22],
  );
  ctx.limb(feathers, 0.26, 0.17, [-0.13, -0.46, -0.2, -0.64, -0.2, -0.8]);
  for (const [x, y] of [
    [-0.27, -0.92],
    [-0.2, -0.95],
    [-0.13, -0.91],
  ] as const)
    ctx.oval(comb, x, y, 0.045, 0.06);
  ctx.oval(feathers, -0.2, -0.81, 0.11);
  ctx.blob('#e9a13c', [-0.29, -0.84, -0.41, -0.79, -0.29, -0.76]);
  ctx.oval(comb, -0.27, -0.7, 0.032, 0.055);
  ctx.oval(INK, -0.235, -0.83, 0.018);
  ctx.blob(dark, [-0.06, -0.44, 0.1, -0.42, 0.24, -0.42, 0.12, -0.27, 0, -0.28]);
}

export function drawTurtle(ctx: Context, { fur: shell = '#5f8f57' }: Palette): void {
  const skin = mix(shell, '#e8dc8c', 0.5);
  for (const x of [-0.3, 0.3]) ctx.limb(skin, 0.16, 0.12, [x * 0.9, -0.22, x * 1.15, -0.07]);
  ctx.limb(skin, 0.05, 0.01, [0.42, -0.16, 0.56, -0.1]);
  ctx.limb(skin, 0.13, 0.13, [-0.36, -0.24, -0.5, -0.36, -0.56, -0.44]);
  ctx.oval(skin, -0.6, -0.47, 0.13, 0.105);
  ctx.oval(INK, -0.65, -0.5, 0.02);
  ctx.line(mix(skin, INK, 0.5), 0.01, [-0.71, -0.43, -0.63, -0.42]);
  ctx.blob(
    vertical(-0.66, -0.14, mix(shell, '#ffffff', 0.15), mix(shell, INK, 0.25)),
    [-0.46, -0.18, -0.38, -0.44, 0, -0.64, 0.38, -0.44, 0.46, -0.18],
  );
  for (const [x, y] of [
    [0, -0.46],
    [-0.2, -0.32],
    [0.2, -0.32],
  ] as const)
    ctx.polygon(mix(shell, '#e8dc8c', 0.3), [
      [x - 0.1, y],
      [x - 0.05, y - 0.09],
      [x + 0.05, y - 0.09],
      [x + 0.1, y],
      [x + 0.05, y + 0.08],
      [x - 0.05, y + 0.08],
    ]);
  ctx.limb(skin, 0.05, 0.05, [-0.46, -0.16, 0, -0.13, 0.46, -0.16]);
}

export function drawSquirrel(ctx: Context, { fur = '#b5673a' }: Palette): void {
  const light = mix(fur, '#fff0dc', 0.75);
  ctx.limb(mix(fur, INK, 0.15), 0.16, 0.3, [0.12, -0.08, 0.38, -0.2, 0.4, -0.56, 0.3, -0.82]);
  ctx.limb(mix(fur, light, 0.35), 0.06, 0.14, [0.2, -0.12, 0.38, -0.26, 0.4, -0.56, 0.32, -0.78]);
  ctx.blob(
    vertical(-0.6, 0, fur, mix(fur, INK, 0.2)),
    [-0.16, -0.56, 0.06, -0.54, 0.2, -0.24, 0.16, 0, -0.18, 0, -0.2, -0.26],
  );
  ctx.oval(light, -0.08, -0.28, 0.09, 0.19);
  ctx.oval(fur, -0.12, -0.03, 0.13, 0.05);
  for (const x of [-0.17, 0]) ctx.blob(fur, [x - 0.05, -0.78, x - 0.01, -0.95, x + 0.06, -0.78]);
  ctx.oval(fur, -0.1, -0.69, 0.17, 0.145);
  ctx.oval(light, -0.17, -0.64, 0.09, 0.07);
  ctx.oval(INK, -0.13, -0.72, 0.024, 0.029);
  ctx.oval(INK, -0.25, -0.66, 0.02);
  ctx.oval('#8a5a2c', -0.2, -0.36, 0.06, 0.07);
  ctx.limb(fur, 0.07, 0.06, [-0.02, -0.46, -0.1, -0.38, -0.17, -0.38]);
}

export function drawDinosaur(ctx: Context, { fur: skin = '#6fae6a' }: Palette): void {
  const [dark, belly] = [mix(skin, INK, 0.3), mix(skin, '#fff3c4', 0.6)];
  for (const [x, y] of [
    [0.02, -0.98],
    [0.13, -0.82],
    [0.18, -0.64],
    [0.27, -0.46],
    [0.4, -0.3],
    [0.54, -0.2],
  ] as const)
    ctx.polygon('#f0a24c', [x - 0.07, y + 0.05, x + 0.06, y - 0.07, x + 0.07, y + 0.09]);
  ctx.limb(skin, 0.34, 0.04, [0.06, -0.22, 0.36, -0.16, 0.66, -0.1]);
  ctx.limb(dark, 0.15, 0.12, [0.12, -0.2, 0.16, -0.05]);
  ctx.blob(
    vertical(-0.75, -0.08, skin, mix(skin, dark, 0.5)),
    [-0.14, -0.72, 0.08, -0.74, 0.22, -0.4, 0.2, -0.12, -0.14, -0.1, -0.22, -0.36],
  );
  ctx.oval(belly, -0.09, -0.34, 0.11, 0.2);
  ctx.limb(skin, 0.17, 0.14, [-0.06, -0.2, -0.08, -0.06]);
  ctx.limb(skin, 0.07, 0.05, [-0.08, -0.5, -0.24, -0.46, -0.27, -0.39]);
  ctx.blob(skin, [0.1, -0.9, -0.04, -1, -0.2, -0.95, -0.36, -0.86, -0.36, -0.74, -0.16, -0.7, 0.08, -0.7]);
  ctx.line(dark, 0.014, [-0.34, -0.77, -0.22, -0.765, -0.13, -0.8]);
  ctx.oval('#ffffff', -0.1, -0.88, 0.04);
  ctx.oval(INK, -0.11, -0.88, 0.022);
  ctx.oval(dark, -0.32, -0.84, 0.011);
}

export function drawGiraffe(ctx: Context, { fur = '#eebf62' }: Palette): void {
  const spot = mix(fur, '#7a3d1c', 0.65);
  ctx.limb(spot, 0.02, 0.03, [0.28, -0.46, 0.33, -0.34, 0.31, -0.26]);
  drawLegs(ctx, fur, [-0.1, 0.17], -0.34, 0.036);
  ctx.blob(fur, [-0.16, -0.44, -0.06, -0.54, 0.14, -0.5, 0.28, -0.46, 0.27, -0.34, 0.06, -0.3, -0.12, -0.32]);
  ctx.limb(fur, 0.14, 0.065, [-0.09, -0.42, -0.15, -0.68, -0.2, -0.94]);
  for (const x of [-0.22, -0.17]) ctx.limb(spot, 0.012, 0.02, [x, -0.96, x + 0.01, -1.04]);
  ctx.blob(fur, [-0.15, -0.98, -0.23, -0.99, -0.36, -0.91, -0.35, -0.87, -0.24, -0.88, -0.15, -0.9]);
  for (const [x, y] of [
    [-0.1, -0.5],
    [-0.13, -0.62],
    [-0.165, -0.74],
    [-0.185, -0.85],
    [0, -0.43],
    [0.1, -0.4],
    [0.2, -0.42],
    [0.03, -0.35],
    [-0.08, -0.38],
  ] as const)
    ctx.oval(spot, x, y, 0.032, 0.026);
  ctx.oval(INK, -0.24, -0.94, 0.012);
}

/** A dolphin in the middle of its jump. */
export function drawDolphin(ctx: Context, { fur: skin = '#5f8fb0' }: Palette): void {
  const dark = mix(skin, '#15263c', 0.3);
  ctx.blob(dark, [0.62, 0.3, 0.74, 0.26, 0.9, 0.34, 0.8, 0.4, 0.76, 0.56, 0.66, 0.46]);
  ctx.blob(dark, [-0.02, -0.3, 0.14, -0.52, 0.26, -0.5, 0.24, -0.24]);
  ctx.blob(
    vertical(-0.35, 0.3, mix(skin, '#ffffff', 0.15), skin),
    [
      -0.82, 0.12, -0.66, 0.02, -0.5, -0.18, -0.14, -0.32, 0.26, -0.24, 0.56, 0.04, 0.72, 0.34, 0.6, 0.34,
      0.36, 0.16, -0.1, 0.04, -0.5, 0.12,
    ],
  );
  ctx.blob('#eef2f2', [-0.8, 0.12, -0.56, 0.04, -0.14, 0, 0.3, 0.11, -0.1, 0.05, -0.5, 0.125]);
  ctx.blob(dark, [-0.26, -0.02, -0.1, -0.02, -0.06, 0.24, -0.18, 0.16]);
  ctx.oval(INK, -0.5, -0.05, 0.02);
}

export function drawZebra(ctx: Context): void {
  drawHorse(ctx, { fur: '#f3eee8' });
  for (let stripe = 0; stripe < 9; stripe++) {
    const x = -0.2 + stripe * 0.06;
    ctx.limb('#2f2a33', 0.028, 0.01, [x, -0.625, x + 0.02, -0.53, x - 0.005, -0.43]);
  }
  for (const y of [-0.58, -0.67, -0.76, -0.85])
    ctx.limb('#2f2a33', 0.026, 0.01, [y * 0.28, y - 0.03, y * 0.42 - 0.04, y + 0.04]);
}
