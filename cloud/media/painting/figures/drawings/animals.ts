import { type Context, fade, type Path, sided, vertical } from '../../canvas';
import { mix, type Palette } from '../../palettes';

type Random = () => number;
const choose = <Item>(random: Random, ...items: Item[]): Item => items[Math.floor(random() * items.length)]!;

export const furs = {
  ginger: '#d98b45',
  white: '#f0e6d8',
  black: '#3a3440',
  grey: '#8d8791',
  brown: '#b56b3e',
};
export type FurName = keyof typeof furs;

/** Animals are 1 high and stand at the origin, or float around it. */

/** A cat that sits facing the viewer, or looks away into the picture. */
export function drawCat(ctx: Context, palette: Palette, random: Random): void {
  const fur = palette.fur ?? choose(random, ...Object.values(furs));
  const dark = mix(fur, '#16121c', 0.35);
  const isAway = random() < 0.4;
  ctx.limb(dark, 0.1, 0.06, [0.2, -0.06, 0.42, -0.04, 0.5, -0.2, 0.42, -0.36]);
  ctx.blob(
    vertical(-0.7, 0, fur, mix(fur, dark, 0.5)),
    [-0.13, -0.66, 0.13, -0.66, 0.25, -0.36, 0.3, -0.1, 0.2, 0, -0.2, 0, -0.3, -0.1, -0.25, -0.36],
  );
  for (const side of [-1, 1]) {
    ctx.blob(fur, sided(side, [0.2, -0.93, 0.2, -1.02, 0.155, -1.01, 0.03, -0.88, 0.18, -0.76]));
    if (!isAway) ctx.blob(mix(fur, '#e98d86', 0.55), sided(side, [0.175, -0.9, 0.18, -0.97, 0.09, -0.88]));
    ctx.limb(isAway ? mix(fur, dark, 0.3) : fur, 0.1, 0.085, sided(side, [0.075, -0.4, 0.08, -0.04]));
  }
  ctx.oval(fur, 0, -0.74, 0.215, 0.17);
  for (const stripe of [-0.06, 0, 0.06]) ctx.line(fade(dark, 0.7), 0.02, [stripe, -0.9, stripe * 1.1, -0.83]);
  if (isAway) return;
  ctx.blob(mix(fur, '#fffaf2', 0.75), [-0.08, -0.56, 0.08, -0.56, 0.1, -0.36, 0, -0.26, -0.1, -0.36]);
  ctx.oval(mix(fur, '#fffaf2', 0.75), 0, -0.67, 0.1, 0.065);
  for (const side of [-1, 1]) {
    ctx.oval('#f4d874', side * 0.09, -0.76, 0.036, 0.042);
    ctx.oval('#17131b', side * 0.088, -0.76, 0.016, 0.036);
    for (const whisker of [-0.02, 0.02])
      ctx.line(fade('#fffaf2', 0.7), 0.006, [side * 0.1, -0.67 + whisker, side * 0.28, -0.69 + whisker * 3]);
  }
  ctx.blob('#c9666a', [-0.022, -0.7, 0.022, -0.7, 0, -0.675]);
}

export function drawDog(ctx: Context, palette: Palette, random: Random): void {
  const fur = palette.fur ?? choose(random, '#e3b477', '#f0e6d8', '#6d4a35', '#c98a52');
  const dark = mix(fur, '#2a1a18', 0.38);
  ctx.limb(fur, 0.09, 0.05, [0.26, -0.14, 0.46, -0.24, 0.5, -0.42]);
  ctx.blob(
    vertical(-0.7, 0, fur, mix(fur, dark, 0.6)),
    [-0.14, -0.66, 0.12, -0.66, 0.26, -0.36, 0.33, -0.1, 0.24, 0, -0.16, 0, -0.2, -0.3],
  );
  for (const side of [-1, 1])
    ctx.limb(mix(fur, '#ffffff', 0.1), 0.11, 0.1, [side * 0.08 - 0.03, -0.42, side * 0.085 - 0.03, -0.045]);
  ctx.oval(fur, 0, -0.79, 0.2, 0.19);
  ctx.oval(mix(fur, '#fffaf2', 0.72), 0, -0.7, 0.11, 0.095);
  for (const side of [-1, 1]) {
    ctx.blob(dark, sided(side, [0.13, -0.94, 0.25, -0.9, 0.27, -0.7, 0.2, -0.6, 0.15, -0.76]));
    ctx.oval('#1c151a', side * 0.08, -0.81, 0.024, 0.028);
    ctx.oval('#ffffff', side * 0.08 + 0.008, -0.82, 0.008);
  }
  ctx.oval('#1c151a', 0, -0.745, 0.035, 0.026);
  ctx.line('#1c151a', 0.012, [-0.045, -0.69, 0, -0.675, 0.045, -0.69]);
  ctx.limb(choose(random, '#d9573f', '#3c6e71'), 0.045, 0.045, [-0.12, -0.6, 0, -0.575, 0.12, -0.6]);
}

export function drawDeer(ctx: Context, { fur = '#b9794a' }: Palette): void {
  const dark = mix(fur, '#2a1a18', 0.5);
  for (const [x, shade] of [
    [-0.14, 1],
    [0.2, 1],
    [-0.08, 0],
    [0.26, 0],
  ] as const) {
    ctx.limb(shade ? dark : fur, 0.055, 0.022, [x, -0.36, x + 0.012, -0.17, x, -0.02]);
  }
  ctx.blob(
    vertical(-0.6, -0.3, fur, mix(fur, '#f0d9bd', 0.3)),
    [-0.22, -0.5, -0.12, -0.56, 0.15, -0.54, 0.3, -0.5, 0.32, -0.36, 0.16, -0.32, -0.12, -0.3, -0.22, -0.38],
  );
  ctx.limb(fur, 0.15, 0.075, [-0.17, -0.46, -0.23, -0.6, -0.25, -0.71]);
  ctx.blob(
    fur,
    [-0.2, -0.76, -0.24, -0.8, -0.31, -0.77, -0.41, -0.69, -0.4, -0.66, -0.28, -0.67, -0.2, -0.7],
  );
  ctx.blob(dark, [-0.21, -0.77, -0.12, -0.83, -0.11, -0.79, -0.18, -0.74]);
  for (const [lean, tone] of [
    [0.05, dark],
    [-0.02, mix(fur, '#f3e4cf', 0.4)],
  ] as const) {
    ctx.limb(tone, 0.022, 0.009, [-0.24, -0.79, -0.2 + lean, -0.9, -0.23 + lean, -1.02, -0.3 + lean, -1.08]);
    ctx.limb(tone, 0.014, 0.006, [-0.205 + lean, -0.9, -0.3 + lean, -0.96]);
    ctx.limb(tone, 0.014, 0.006, [-0.215 + lean, -0.96, -0.14 + lean, -1.05]);
  }
  for (let spot = 0; spot < 9; spot++)
    ctx.oval(fade('#fff3df', 0.75), 0.02 + ((spot * 7) % 9) * 0.028, -0.5 + (spot % 3) * 0.04, 0.011);
  ctx.oval('#1c151a', -0.285, -0.745, 0.012);
  ctx.blob('#f6ead9', [0.29, -0.49, 0.35, -0.45, 0.31, -0.38]);
}

/** A bird in flight with spread wings. */
export function drawBird(ctx: Context, palette: Palette, random: Random): void {
  const colour = palette.fur ?? choose(random, '#f4efe6', '#f4efe6', '#2f3a55', '#d9634a');
  const dark = mix(colour, '#1c2236', 0.45);
  ctx.blob(dark, [0.06, -0.03, -0.08, -0.16, -0.2, -0.42, -0.24, -0.62, -0.08, -0.5, 0.1, -0.3, 0.2, -0.06]);
  ctx.blob(
    vertical(-0.1, 0.12, colour, mix(colour, dark, 0.5)),
    [
      -0.48, -0.04, -0.36, -0.1, -0.24, -0.08, 0.1, -0.06, 0.34, 0.02, 0.58, 0.1, 0.54, 0.02, 0.6, 0.0, 0.36,
      0.1, 0.1, 0.12, -0.2, 0.09, -0.38, 0.02,
    ],
  );
  ctx.blob(
    vertical(-0.7, 0.04, colour, mix(colour, dark, 0.3)),
    [
      -0.1, -0.02, -0.02, -0.2, 0.12, -0.44, 0.38, -0.68, 0.62, -0.76, 0.5, -0.5, 0.36, -0.28, 0.22, -0.04,
      0.06, 0.05,
    ],
  );
  for (const feather of [0, 1, 2])
    ctx.line(fade(dark, 0.5), 0.01, [
      [0.12 + feather * 0.04, -0.1],
      [0.28 + feather * 0.06, -0.36 + feather * 0.04],
      [0.46 + feather * 0.02, -0.6 + feather * 0.1],
    ]);
  ctx.polygon('#e9a03f', [-0.46, -0.06, -0.58, -0.015, -0.45, 0.0]);
  ctx.oval('#17131b', -0.38, -0.045, 0.014);
}

export function drawWhale(ctx: Context, { fur: blue = '#33597d' }: Palette): void {
  ctx.blob(mix(blue, '#0d1b30', 0.35), [0.1, 0.1, 0.2, 0.36, 0.34, 0.42, 0.28, 0.12]);
  ctx.blob(
    vertical(-0.35, 0.3, mix(blue, '#a8d0e0', 0.35), blue),
    [
      -0.86, 0.02, -0.82, -0.16, -0.6, -0.3, -0.25, -0.34, 0.15, -0.22, 0.52, -0.1, 0.76, -0.18, 0.86, -0.38,
      0.94, -0.42, 0.96, -0.24, 1.08, -0.12, 1.04, -0.06, 0.86, -0.06, 0.66, 0.04, 0.3, 0.17, -0.1, 0.27,
      -0.55, 0.25,
    ],
  );
  ctx.blob(
    '#dfe6e2',
    [-0.85, 0.04, -0.6, 0.08, -0.3, 0.09, 0.05, 0.13, 0.22, 0.17, -0.1, 0.265, -0.55, 0.245],
  );
  for (let groove = 0; groove < 5; groove++)
    ctx.line(fade(blue, 0.45), 0.008, [
      [-0.78 + groove * 0.04, 0.075 + groove * 0.03],
      [-0.4, 0.115 + groove * 0.03],
      [0.02, 0.15 + groove * 0.02],
    ]);
  ctx.blob(mix(blue, '#0d1b30', 0.2), [-0.3, 0.13, -0.16, 0.15, -0.12, 0.36, -0.2, 0.5, -0.3, 0.34]);
  ctx.oval('#0d1420', -0.57, 0.025, 0.018);
  ctx.line(fade('#ffffff', 0.5), 0.006, [-0.6, 0.0, -0.56, -0.012, -0.53, 0.005]);
}

/** A carp with a long veil of a tail. */
export function drawFish(ctx: Context, palette: Palette, random: Random): void {
  const colour = palette.fur ?? choose(random, '#e8603c', '#f0a546', '#f3ebdf');
  const veil = fade(mix(colour, '#ffffff', 0.3), 0.72);
  const tail: Path = [
    0.3, 0, 0.55, -0.22, 0.92, -0.3, 0.74, -0.08, 0.98, 0.08, 0.7, 0.12, 0.82, 0.32, 0.5, 0.2,
  ];
  ctx.blob(veil, tail);
  ctx.blob(veil, [-0.15, -0.15, 0.0, -0.34, 0.22, -0.32, 0.2, -0.12]);
  ctx.blob(veil, [-0.12, 0.14, 0.0, 0.36, 0.12, 0.3, 0.05, 0.12]);
  ctx.blob(
    vertical(-0.2, 0.2, colour, mix(colour, '#fff4e4', 0.65)),
    [-0.48, 0.02, -0.36, -0.12, -0.1, -0.19, 0.2, -0.1, 0.38, 0, 0.2, 0.11, -0.1, 0.17, -0.36, 0.12],
  );
  ctx.blob(fade('#fffaf2', 0.9), [-0.1, -0.18, 0.06, -0.15, 0.02, -0.02, -0.12, -0.05]);
  for (let scale = 0; scale < 12; scale++)
    ctx.line(fade('#7a2a1c', 0.25), 0.008, [
      [-0.12 + (scale % 4) * 0.08, -0.08 + Math.floor(scale / 4) * 0.06],
      [-0.09 + (scale % 4) * 0.08, -0.05 + Math.floor(scale / 4) * 0.06],
      [-0.12 + (scale % 4) * 0.08, -0.02 + Math.floor(scale / 4) * 0.06],
    ]);
  ctx.line(fade('#7a2a1c', 0.5), 0.01, [-0.25, -0.1, -0.21, 0, -0.25, 0.1]);
  ctx.oval('#17131b', -0.36, -0.02, 0.022);
}

export function drawRabbit(ctx: Context, palette: Palette, random: Random): void {
  const fur = palette.fur ?? choose(random, '#f3ece2', '#c9a98a', '#8f8a94');
  const dark = mix(fur, '#3a2a30', 0.3);
  for (const [x, lean] of [
    [-0.07, -0.04],
    [0.07, 0.05],
  ] as const) {
    ctx.limb(fur, 0.1, 0.07, [x, -0.6, x + lean, -0.8, x + lean * 1.6, -0.96]);
    ctx.limb(mix(fur, '#e98d86', 0.45), 0.045, 0.025, [x, -0.64, x + lean, -0.8, x + lean * 1.6, -0.93]);
  }
  ctx.oval('#ffffff', 0.27, -0.12, 0.09);
  ctx.blob(
    vertical(-0.45, 0, fur, mix(fur, dark, 0.6)),
    [-0.1, -0.42, 0.12, -0.4, 0.27, -0.2, 0.24, 0, -0.2, 0, -0.2, -0.22],
  );
  ctx.oval(fur, -0.01, -0.5, 0.17, 0.145);
  for (const side of [-1, 1]) {
    ctx.oval('#2a1d24', side * 0.075 - 0.01, -0.52, 0.02, 0.026);
    ctx.oval(fur, side * 0.09, -0.025, 0.075, 0.04);
    ctx.oval(fade('#e8604f', 0.25), side * 0.11, -0.46, 0.035, 0.025);
  }
  ctx.oval('#c9666a', -0.01, -0.475, 0.016, 0.012);
}
