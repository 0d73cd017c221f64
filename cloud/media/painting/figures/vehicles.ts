import {
  blob,
  box,
  type Context,
  fade,
  limb,
  oval,
  type Path,
  polygon,
  sided,
  stroke,
  vertical,
} from '../canvas';
import { mix } from '../palettes';
import type { Look } from './looks';

/** Vehicles are about as high as a grown-up is tall, and stand at the origin. */

export function drawBicycle(ctx: Context, colour: string, rider?: Look): void {
  const metal = '#3a3b47';
  for (const x of [-0.3, 0.3]) {
    ctx.strokeStyle = '#2a2b36';
    ctx.lineWidth = 0.022;
    ctx.beginPath();
    ctx.arc(x, -0.2, 0.19, 0, 7);
    ctx.stroke();
    for (let spoke = 0; spoke < 10; spoke++) {
      const angle = (spoke / 10) * Math.PI * 2;
      stroke(ctx, fade('#d9dbe0', 0.55), 0.004, [
        x,
        -0.2,
        x + Math.cos(angle) * 0.18,
        -0.2 + Math.sin(angle) * 0.18,
      ]);
    }
  }
  const frame = [
    [-0.3, -0.2, -0.02, -0.2],
    [-0.02, -0.2, -0.1, -0.47],
    [-0.1, -0.42, 0.2, -0.42],
    [-0.02, -0.2, 0.2, -0.4],
    [-0.3, -0.2, -0.1, -0.44],
    [0.3, -0.2, 0.18, -0.52],
  ];
  for (const tube of frame) stroke(ctx, colour, 0.02, tube);
  stroke(ctx, metal, 0.016, [0.18, -0.52, 0.23, -0.55, 0.15, -0.57]);
  limb(ctx, '#5a3a2a', 0.035, 0.02, [-0.17, -0.485, -0.05, -0.48]);
  polygon(ctx, '#b98a55', [0.25, -0.52, 0.39, -0.52, 0.37, -0.4, 0.27, -0.4]);
  for (const [x, bloom] of [
    [0.28, '#f3ece2'],
    [0.32, '#f0b04f'],
    [0.36, '#e98d86'],
  ] as const)
    oval(ctx, bloom, x, -0.54, 0.024);
  if (!rider) return;
  const { skin, hair, cloth, lower, cut } = rider;
  limb(ctx, mix(lower, '#15121c', 0.3), 0.08, 0.045, [-0.1, -0.54, 0.06, -0.38, -0.03, -0.13]);
  blob(
    ctx,
    vertical(ctx, -0.95, -0.5, cloth, mix(cloth, '#15121c', 0.15)),
    [-0.19, -0.53, -0.17, -0.74, -0.07, -0.93, 0.03, -0.92, 0.03, -0.72, -0.02, -0.5],
  );
  limb(ctx, lower, 0.09, 0.05, [-0.11, -0.53, 0.1, -0.47, 0.04, -0.24]);
  for (const [x, y] of [
    [0.05, -0.22],
    [-0.02, -0.11],
  ] as const)
    limb(ctx, '#2a2630', 0.035, 0.025, [x, y, x + 0.06, y + 0.005]);
  limb(ctx, mix(cloth, '#15121c', 0.12), 0.06, 0.04, [-0.02, -0.86, 0.06, -0.7, 0.17, -0.59]);
  oval(ctx, skin, 0.18, -0.58, 0.02);
  limb(ctx, skin, 0.045, 0.04, [-0.02, -0.91, 0.01, -0.97]);
  if (cut === 'long' || cut === 'tail')
    limb(ctx, hair, 0.07, 0.015, [-0.02, -1.04, -0.14, -1.0, -0.25, -0.94]);
  oval(ctx, skin, 0.03, -1.03, 0.05, 0.06);
  blob(
    ctx,
    hair,
    [0.06, -1.09, 0.0, -1.11, -0.05, -1.05, -0.04, -0.97, 0.0, -0.98, 0.01, -1.04, 0.06, -1.055],
  );
}

/** A small old car from the side, packed for the road. */
export function drawCar(ctx: Context, colour: string): void {
  const dark = mix(colour, '#15121c', 0.35);
  for (const [y, tone] of [
    [-0.72, '#8a5a3c'],
    [-0.78, '#c98a52'],
  ] as const)
    box(ctx, tone, y === -0.72 ? -0.24 : -0.16, y, y === -0.72 ? 0.42 : 0.26, 0.08, 0.02);
  blob(ctx, mix(colour, '#fff6e6', 0.7), [-0.4, -0.4, -0.3, -0.62, 0.24, -0.62, 0.4, -0.4]);
  polygon(ctx, '#9fc3cf', [-0.34, -0.4, -0.27, -0.58, -0.05, -0.58, -0.05, -0.4]);
  polygon(ctx, '#b7d5da', [0.0, -0.4, 0.0, -0.58, 0.21, -0.58, 0.33, -0.4]);
  blob(
    ctx,
    vertical(ctx, -0.44, -0.1, colour, dark),
    [-0.66, -0.3, -0.62, -0.4, -0.36, -0.43, 0.4, -0.43, 0.62, -0.38, 0.7, -0.28, 0.68, -0.14, -0.66, -0.14],
  );
  box(ctx, '#d9dbe0', -0.7, -0.18, 1.42, 0.035, 0.017);
  for (const x of [-0.42, 0.42]) {
    oval(ctx, '#1d1b24', x, -0.12, 0.125);
    oval(ctx, '#d9dbe0', x, -0.12, 0.06);
  }
  oval(ctx, '#fff0b8', 0.67, -0.3, 0.03, 0.045);
  oval(ctx, '#d9432f', -0.65, -0.3, 0.02, 0.035);
  stroke(ctx, fade('#ffffff', 0.5), 0.01, [-0.55, -0.385, 0, -0.405, 0.5, -0.385]);
}

/** A carriage with people behind its lit windows; as long as the picture needs. */
export function drawTrain(ctx: Context, colour: string, light: string, random: () => number): void {
  const [length, height] = [4.6, 0.72];
  box(ctx, '#22212c', -length / 2, -0.12, length, 0.07);
  for (let wheel = 0; wheel < 12; wheel++)
    oval(ctx, '#15141c', -length / 2 + 0.2 + wheel * 0.38, -0.07, 0.065);
  box(
    ctx,
    vertical(ctx, -height - 0.1, -0.1, mix(colour, '#fff6e6', 0.8), mix(colour, '#fff6e6', 0.55)),
    -length / 2,
    -height - 0.12,
    length,
    height,
    0.08,
  );
  box(ctx, colour, -length / 2, -0.34, length, 0.15);
  box(ctx, mix(colour, '#15121c', 0.3), -length / 2, -height - 0.14, length, 0.06, 0.03);
  for (let window = 0; window < 14; window++) {
    const x = -length / 2 + 0.12 + window * 0.32;
    if (window % 5 === 4) {
      for (const leaf of [0, 0.105]) box(ctx, mix(colour, '#2b3140', 0.5), x + leaf, -0.7, 0.1, 0.56, 0.015);
      for (const leaf of [0.015, 0.12]) box(ctx, light, x + leaf, -0.67, 0.07, 0.22, 0.01);
      continue;
    }
    box(ctx, '#2b3140', x - 0.01, -0.69, 0.26, 0.29, 0.03);
    box(ctx, vertical(ctx, -0.68, -0.4, light, mix(light, '#e9a45c', 0.45)), x, -0.68, 0.24, 0.27, 0.025);
    if (random() < 0.55) {
      oval(ctx, '#3a2f3e', x + 0.12, -0.53, 0.034, 0.042);
      blob(ctx, '#3a2f3e', [x + 0.05, -0.412, x + 0.07, -0.475, x + 0.17, -0.475, x + 0.19, -0.412]);
    }
  }
}

export function drawBoat(ctx: Context, colour: string, sail: string): void {
  stroke(ctx, '#5a3a2a', 0.018, [0.02, -0.12, 0.02, -1]);
  blob(
    ctx,
    vertical(ctx, -1, -0.2, sail, mix(sail, '#8c8798', 0.35)),
    [0.0, -0.97, -0.14, -0.62, -0.4, -0.22, -0.2, -0.2, 0.0, -0.22],
  );
  blob(ctx, mix(sail, '#f3c9a5', 0.3), [0.05, -0.9, 0.2, -0.56, 0.3, -0.24, 0.05, -0.24]);
  blob(
    ctx,
    vertical(ctx, -0.16, 0.02, colour, mix(colour, '#15121c', 0.45)),
    [-0.5, -0.17, 0, -0.13, 0.52, -0.19, 0.36, 0, 0.1, 0.04, -0.3, 0.02],
  );
  stroke(ctx, '#f3ece2', 0.012, [-0.45, -0.12, 0, -0.085, 0.46, -0.135]);
}

export function drawBalloon(ctx: Context, colour: string, second: string): void {
  for (const side of [-1, 1]) stroke(ctx, '#5a4638', 0.007, sided(side, [0.14, -0.28, 0.055, -0.11]));
  box(ctx, '#a4703f', -0.065, -0.12, 0.13, 0.11, 0.02);
  const envelope: Path = [
    0, -1.06, 0.27, -0.96, 0.37, -0.72, 0.29, -0.46, 0.1, -0.25, -0.1, -0.25, -0.29, -0.46, -0.37, -0.72,
    -0.27, -0.96,
  ];
  blob(ctx, colour, envelope);
  ctx.save();
  ctx.clip();
  for (const [reach, tone] of [
    [0.27, second],
    [0.17, colour],
    [0.07, '#f6eddc'],
  ] as const) {
    oval(ctx, tone, 0, -0.66, reach, 0.5);
  }
  ctx.restore();
}

export function drawRocket(ctx: Context, colour: string): void {
  blob(ctx, 'rgba(255, 190, 92, 0.9)', [-0.08, -0.16, 0.08, -0.16, 0.05, 0.06, 0, 0.22, -0.05, 0.06]);
  blob(ctx, '#fff3cf', [-0.04, -0.16, 0.04, -0.16, 0, 0.08]);
  for (const side of [-1, 1])
    blob(ctx, colour, sided(side, [0.12, -0.46, 0.27, -0.26, 0.27, -0.08, 0.1, -0.18]));
  blob(
    ctx,
    '#f3ece2',
    [0, -1.05, 0.12, -0.86, 0.17, -0.58, 0.12, -0.18, -0.12, -0.18, -0.17, -0.58, -0.12, -0.86],
  );
  ctx.save();
  ctx.clip();
  box(ctx, colour, -0.3, -1.1, 0.6, 0.25);
  box(ctx, colour, -0.3, -0.28, 0.6, 0.05);
  ctx.restore();
  oval(ctx, colour, 0, -0.64, 0.075);
  oval(ctx, '#9fd3dd', 0, -0.64, 0.052);
}

/** Folded from a letter. */
export function drawPaperPlane(ctx: Context): void {
  polygon(ctx, '#c9c3bd', [-0.5, -0.1, 0.1, 0.06, 0.02, 0.26]);
  polygon(ctx, '#fffaf2', [-0.62, -0.2, 0.62, -0.32, 0.0, 0.03]);
  polygon(ctx, '#e3dcd3', [0.62, -0.32, 0.0, 0.03, 0.02, 0.26]);
  polygon(ctx, '#f3ece2', [0.62, -0.32, 0.1, 0.07, 0.34, 0.22]);
}

/** Adrift on a line. */
export function drawAstronaut(ctx: Context, colour: string): void {
  const suit = '#eeebe6';
  const shade = '#c3c4cf';
  stroke(ctx, fade('#ffffff', 0.6), 0.012, [0.16, -0.55, 0.42, -0.5, 0.6, -0.75, 0.95, -0.62]);
  limb(ctx, shade, 0.14, 0.1, [-0.09, -0.38, -0.18, -0.2, -0.3, -0.1]);
  limb(ctx, suit, 0.14, 0.11, [0.08, -0.36, 0.16, -0.18, 0.1, 0.0]);
  box(ctx, shade, -0.2, -0.74, 0.42, 0.38, 0.07);
  limb(ctx, shade, 0.12, 0.09, [-0.14, -0.66, -0.32, -0.72, -0.4, -0.9]);
  blob(ctx, suit, [-0.16, -0.72, 0.16, -0.72, 0.19, -0.5, 0.14, -0.32, -0.14, -0.32, -0.19, -0.5]);
  limb(ctx, suit, 0.12, 0.09, [0.15, -0.66, 0.3, -0.56, 0.34, -0.4]);
  oval(ctx, suit, 0, -0.86, 0.185, 0.175);
  oval(ctx, vertical(ctx, -0.98, -0.74, '#2a3a5e', '#e08a62'), 0.015, -0.855, 0.135, 0.115);
  stroke(ctx, fade('#ffffff', 0.7), 0.014, [-0.08, -0.88, -0.05, -0.93, 0.01, -0.95]);
  box(ctx, colour, -0.07, -0.6, 0.14, 0.08, 0.015);
  for (const [x, y] of [
    [0.34, -0.4],
    [-0.4, -0.9],
  ] as const)
    oval(ctx, colour, x, y, 0.05);
}
