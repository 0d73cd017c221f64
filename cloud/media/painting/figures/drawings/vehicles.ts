import { type Context, fade, type Path, sided, vertical } from '../../canvas';
import { mix, type Palette } from '../../palettes';
import type { Look } from './looks';

/** Vehicles are about as high as an adult, and stand at the origin. */

export function drawBicycle(ctx: Context, { accent: colour }: Palette, rider?: Look): void {
  const metal = '#3a3b47';
  for (const x of [-0.3, 0.3]) {
    ctx.strokeStyle = '#2a2b36';
    ctx.lineWidth = 0.022;
    ctx.beginPath();
    ctx.arc(x, -0.2, 0.19, 0, 7);
    ctx.stroke();
    for (let spoke = 0; spoke < 10; spoke++) {
      const angle = (spoke / 10) * Math.PI * 2;
      ctx.line(fade('#d9dbe0', 0.55), 0.004, [
        [x, -0.2],
        [x + Math.cos(angle) * 0.18, -0.2 + Math.sin(angle) * 0.18],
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
  for (const tube of frame) ctx.line(colour, 0.02, tube);
  ctx.line(metal, 0.016, [0.18, -0.52, 0.23, -0.55, 0.15, -0.57]);
  ctx.limb('#5a3a2a', 0.035, 0.02, [-0.17, -0.485, -0.05, -0.48]);
  ctx.polygon('#b98a55', [0.25, -0.52, 0.39, -0.52, 0.37, -0.4, 0.27, -0.4]);
  for (const [x, bloom] of [
    [0.28, '#f3ece2'],
    [0.32, '#f0b04f'],
    [0.36, '#e98d86'],
  ] as const)
    ctx.oval(bloom, x, -0.54, 0.024);
  if (!rider) return;
  const { skin, hair, cloth, lower, cut } = rider;
  ctx.limb(mix(lower, '#15121c', 0.3), 0.08, 0.045, [-0.1, -0.54, 0.06, -0.38, -0.03, -0.13]);
  ctx.blob(
    vertical(-0.95, -0.5, cloth, mix(cloth, '#15121c', 0.15)),
    [-0.19, -0.53, -0.17, -0.74, -0.07, -0.93, 0.03, -0.92, 0.03, -0.72, -0.02, -0.5],
  );
  ctx.limb(lower, 0.09, 0.05, [-0.11, -0.53, 0.1, -0.47, 0.04, -0.24]);
  for (const [x, y] of [
    [0.05, -0.22],
    [-0.02, -0.11],
  ] as const)
    ctx.limb('#2a2630', 0.035, 0.025, [x, y, x + 0.06, y + 0.005]);
  ctx.limb(mix(cloth, '#15121c', 0.12), 0.06, 0.04, [-0.02, -0.86, 0.06, -0.7, 0.17, -0.59]);
  ctx.oval(skin, 0.18, -0.58, 0.02);
  ctx.limb(skin, 0.045, 0.04, [-0.02, -0.91, 0.01, -0.97]);
  if (cut === 'long' || cut === 'tail')
    ctx.limb(hair, 0.07, 0.015, [-0.02, -1.04, -0.14, -1.0, -0.25, -0.94]);
  ctx.oval(skin, 0.03, -1.03, 0.05, 0.06);
  ctx.limb(skin, 0.02, 0.012, [0.07, -1.025, 0.086, -1.015]);
  ctx.oval(mix(hair, '#20151a', 0.6), 0.055, -1.036, 0.005, 0.0075);
  ctx.oval('rgba(232, 96, 79, 0.28)', 0.042, -1.01, 0.012, 0.009);
  ctx.line(mix(skin, '#a03238', 0.65), 0.005, [0.055, -0.995, 0.064, -0.993, 0.072, -0.998]);
  ctx.blob(
    hair,
    [0.06, -1.09, 0.0, -1.11, -0.05, -1.05, -0.04, -0.97, 0.0, -0.98, 0.01, -1.04, 0.06, -1.055],
  );
}

/** A small old car from the side, packed for the road. */
export function drawCar(ctx: Context, { accent: colour }: Palette): void {
  const dark = mix(colour, '#15121c', 0.35);
  for (const [y, tone] of [
    [-0.72, '#8a5a3c'],
    [-0.78, '#c98a52'],
  ] as const)
    ctx.box(tone, y === -0.72 ? -0.24 : -0.16, y, y === -0.72 ? 0.42 : 0.26, 0.08, 0.02);
  ctx.blob(mix(colour, '#fff6e6', 0.7), [-0.4, -0.4, -0.3, -0.62, 0.24, -0.62, 0.4, -0.4]);
  ctx.polygon('#9fc3cf', [-0.34, -0.4, -0.27, -0.58, -0.05, -0.58, -0.05, -0.4]);
  ctx.polygon('#b7d5da', [0.0, -0.4, 0.0, -0.58, 0.21, -0.58, 0.33, -0.4]);
  ctx.blob(
    vertical(-0.44, -0.1, colour, dark),
    [-0.66, -0.3, -0.62, -0.4, -0.36, -0.43, 0.4, -0.43, 0.62, -0.38, 0.7, -0.28, 0.68, -0.14, -0.66, -0.14],
  );
  ctx.box('#d9dbe0', -0.7, -0.18, 1.42, 0.035, 0.017);
  for (const x of [-0.42, 0.42]) {
    ctx.oval('#1d1b24', x, -0.12, 0.125);
    ctx.oval('#d9dbe0', x, -0.12, 0.06);
  }
  ctx.oval('#fff0b8', 0.67, -0.3, 0.03, 0.045);
  ctx.oval('#d9432f', -0.65, -0.3, 0.02, 0.035);
  ctx.line(fade('#ffffff', 0.5), 0.01, [-0.55, -0.385, 0, -0.405, 0.5, -0.385]);
}

/** A carriage with people behind its lit windows; wider than the image. */
export function drawTrain(
  ctx: Context,
  colour: string,
  light: string,
  random: () => number,
  isEmpty = false,
): void {
  const [length, height] = [4.6, 0.72];
  ctx.box('#22212c', -length / 2, -0.12, length, 0.07);
  for (let wheel = 0; wheel < 12; wheel++)
    ctx.oval('#15141c', -length / 2 + 0.2 + wheel * 0.38, -0.07, 0.065);
  ctx.box(
    vertical(-height - 0.1, -0.1, mix(colour, '#fff6e6', 0.8), mix(colour, '#fff6e6', 0.55)),
    -length / 2,
    -height - 0.12,
    length,
    height,
    0.08,
  );
  ctx.box(colour, -length / 2, -0.34, length, 0.15);
  ctx.box(mix(colour, '#15121c', 0.3), -length / 2, -height - 0.14, length, 0.06, 0.03);
  for (let window = 0; window < 14; window++) {
    const x = -length / 2 + 0.12 + window * 0.32;
    if (window % 5 === 4) {
      for (const leaf of [0, 0.105]) ctx.box(mix(colour, '#2b3140', 0.5), x + leaf, -0.7, 0.1, 0.56, 0.015);
      for (const leaf of [0.015, 0.12]) ctx.box(light, x + leaf, -0.67, 0.07, 0.22, 0.01);
      continue;
    }
    ctx.box('#2b3140', x - 0.01, -0.69, 0.26, 0.29, 0.03);
    ctx.box(vertical(-0.68, -0.4, light, mix(light, '#e9a45c', 0.45)), x, -0.68, 0.24, 0.27, 0.025);
    if (random() < 0.55 && !isEmpty) {
      ctx.oval('#3a2f3e', x + 0.12, -0.53, 0.034, 0.042);
      ctx.blob('#3a2f3e', [x + 0.05, -0.412, x + 0.07, -0.475, x + 0.17, -0.475, x + 0.19, -0.412]);
    }
  }
}

export function drawBoat(ctx: Context, { accent: colour }: Palette): void {
  const sail = '#f6efe0';
  ctx.line('#5a3a2a', 0.018, [0.02, -0.12, 0.02, -1]);
  ctx.blob(
    vertical(-1, -0.2, sail, mix(sail, '#8c8798', 0.35)),
    [0.0, -0.97, -0.14, -0.62, -0.4, -0.22, -0.2, -0.2, 0.0, -0.22],
  );
  ctx.blob(mix(sail, '#f3c9a5', 0.3), [0.05, -0.9, 0.2, -0.56, 0.3, -0.24, 0.05, -0.24]);
  ctx.blob(
    vertical(-0.16, 0.02, colour, mix(colour, '#15121c', 0.45)),
    [-0.5, -0.17, 0, -0.13, 0.52, -0.19, 0.36, 0, 0.1, 0.04, -0.3, 0.02],
  );
  ctx.line('#f3ece2', 0.012, [-0.45, -0.12, 0, -0.085, 0.46, -0.135]);
}

export function drawBalloon(ctx: Context, { accent: colour, second }: Palette): void {
  for (const side of [-1, 1]) ctx.line('#5a4638', 0.007, sided(side, [0.14, -0.28, 0.055, -0.11]));
  ctx.box('#a4703f', -0.065, -0.12, 0.13, 0.11, 0.02);
  const envelope: Path = [
    0, -1.06, 0.27, -0.96, 0.37, -0.72, 0.29, -0.46, 0.1, -0.25, -0.1, -0.25, -0.29, -0.46, -0.37, -0.72,
    -0.27, -0.96,
  ];
  ctx.blob(colour, envelope);
  ctx.save();
  ctx.clip();
  for (const [reach, tone] of [
    [0.27, second],
    [0.17, colour],
    [0.07, '#f6eddc'],
  ] as const) {
    ctx.oval(tone, 0, -0.66, reach, 0.5);
  }
  ctx.restore();
}

export function drawRocket(ctx: Context, { accent: colour }: Palette): void {
  ctx.blob('rgba(255, 190, 92, 0.9)', [-0.08, -0.16, 0.08, -0.16, 0.05, 0.06, 0, 0.22, -0.05, 0.06]);
  ctx.blob('#fff3cf', [-0.04, -0.16, 0.04, -0.16, 0, 0.08]);
  for (const side of [-1, 1])
    ctx.blob(colour, sided(side, [0.12, -0.46, 0.27, -0.26, 0.27, -0.08, 0.1, -0.18]));
  ctx.blob(
    '#f3ece2',
    [0, -1.05, 0.12, -0.86, 0.17, -0.58, 0.12, -0.18, -0.12, -0.18, -0.17, -0.58, -0.12, -0.86],
  );
  ctx.save();
  ctx.clip();
  ctx.box(colour, -0.3, -1.1, 0.6, 0.25);
  ctx.box(colour, -0.3, -0.28, 0.6, 0.05);
  ctx.restore();
  ctx.oval(colour, 0, -0.64, 0.075);
  ctx.oval('#9fd3dd', 0, -0.64, 0.052);
}

/** A paper plane, folded from a letter. */
export function drawPaperPlane(ctx: Context): void {
  ctx.polygon('#c9c3bd', [-0.5, -0.1, 0.1, 0.06, 0.02, 0.26]);
  ctx.polygon('#fffaf2', [-0.62, -0.2, 0.62, -0.32, 0.0, 0.03]);
  ctx.polygon('#e3dcd3', [0.62, -0.32, 0.0, 0.03, 0.02, 0.26]);
  ctx.polygon('#f3ece2', [0.62, -0.32, 0.1, 0.07, 0.34, 0.22]);
}

/** An astronaut floating on a tether. */
export function drawAstronaut(ctx: Context, { accent: colour }: Palette): void {
  const suit = '#eeebe6';
  const shade = '#c3c4cf';
  ctx.line(fade('#ffffff', 0.6), 0.012, [0.16, -0.55, 0.42, -0.5, 0.6, -0.75, 0.95, -0.62]);
  ctx.limb(shade, 0.14, 0.1, [-0.09, -0.38, -0.18, -0.2, -0.3, -0.1]);
  ctx.limb(suit, 0.14, 0.11, [0.08, -0.36, 0.16, -0.18, 0.1, 0.0]);
  ctx.box(shade, -0.2, -0.74, 0.42, 0.38, 0.07);
  ctx.limb(shade, 0.12, 0.09, [-0.14, -0.66, -0.32, -0.72, -0.4, -0.9]);
  ctx.blob(suit, [-0.16, -0.72, 0.16, -0.72, 0.19, -0.5, 0.14, -0.32, -0.14, -0.32, -0.19, -0.5]);
  ctx.limb(suit, 0.12, 0.09, [0.15, -0.66, 0.3, -0.56, 0.34, -0.4]);
  ctx.oval(suit, 0, -0.86, 0.185, 0.175);
  ctx.oval(vertical(-0.98, -0.74, '#2a3a5e', '#e08a62'), 0.015, -0.855, 0.135, 0.115);
  ctx.line(fade('#ffffff', 0.7), 0.014, [-0.08, -0.88, -0.05, -0.93, 0.01, -0.95]);
  ctx.box(colour, -0.07, -0.6, 0.14, 0.08, 0.015);
  for (const [x, y] of [
    [0.34, -0.4],
    [-0.4, -0.9],
  ] as const)
    ctx.oval(colour, x, y, 0.05);
}

/** An airliner that climbs to the right. */
export function drawAirliner(ctx: Context, { accent: colour }: Palette): void {
  const [hull, shade] = ['#f7f4ee', '#a9b0c2'];
  ctx.blob(shade, [-0.02, -0.03, 0.16, -0.05, 0.06, -0.34, -0.03, -0.36]);
  ctx.blob(colour, [-0.66, -0.04, -0.48, -0.06, -0.62, -0.36, -0.76, -0.36]);
  ctx.blob(
    vertical(-0.12, 0.13, hull, shade),
    [-0.76, -0.07, -0.4, -0.11, 0.45, -0.11, 0.68, -0.06, 0.76, 0.02, 0.6, 0.09, 0.2, 0.12, -0.4, 0.07],
  );
  ctx.line(colour, 0.022, [-0.66, -0.005, 0, 0.035, 0.7, 0.03]);
  for (let window = 0; window < 15; window++)
    ctx.oval('#4a5672', -0.46 + window * 0.062, -0.045, 0.012, 0.016);
  ctx.polygon('#4a5672', [0.6, -0.075, 0.69, -0.045, 0.62, -0.03, 0.58, -0.035]);
  ctx.blob(mix(shade, '#5a6280', 0.3), [-0.08, 0.03, 0.16, 0.05, -0.14, 0.42, -0.26, 0.42]);
  ctx.oval(colour, 0.05, 0.17, 0.08, 0.04);
  ctx.blob(shade, [-0.74, -0.02, -0.58, 0, -0.72, 0.14, -0.82, 0.14]);
}

export function drawMotorbike(ctx: Context, { accent: colour }: Palette): void {
  const [dark, metal] = ['#24232e', '#c9ccd6'];
  for (const x of [-0.42, 0.42]) {
    ctx.oval(dark, x, -0.19, 0.19);
    ctx.oval(metal, x, -0.19, 0.1);
    ctx.oval(dark, x, -0.19, 0.04);
  }
  ctx.limb(metal, 0.05, 0.035, [0.42, -0.19, 0.33, -0.42, 0.26, -0.66]);
  ctx.limb(metal, 0.06, 0.05, [-0.5, -0.13, -0.1, -0.14, 0.02, -0.2]);
  ctx.blob(dark, [-0.14, -0.4, 0.18, -0.4, 0.16, -0.14, -0.1, -0.14]);
  ctx.blob(
    vertical(-0.6, -0.28, mix(colour, '#ffffff', 0.15), colour),
    [-0.56, -0.42, -0.3, -0.42, -0.06, -0.47, 0.04, -0.58, 0.28, -0.56, 0.3, -0.42, 0.1, -0.34, -0.3, -0.3],
  );
  ctx.limb(dark, 0.08, 0.07, [-0.52, -0.49, -0.3, -0.48, -0.06, -0.5]);
  ctx.limb(dark, 0.03, 0.03, [0.26, -0.66, 0.16, -0.7]);
  ctx.oval('#fff0b8', 0.36, -0.55, 0.055, 0.065);
  ctx.blob(colour, [0.24, -0.36, 0.42, -0.42, 0.62, -0.3, 0.42, -0.36]);
}

export function drawBus(ctx: Context, { accent: colour }: Palette): void {
  const dark = mix(colour, '#15121c', 0.35);
  ctx.box(vertical(-0.85, -0.1, mix(colour, '#ffffff', 0.18), colour), -0.8, -0.85, 1.6, 0.74, 0.09);
  ctx.box(dark, -0.8, -0.36, 1.6, 0.035);
  for (let window = 0; window < 5; window++)
    ctx.box('#bfdde3', -0.72 + window * 0.25, -0.73, 0.21, 0.25, 0.03);
  ctx.box('#bfdde3', 0.55, -0.73, 0.22, 0.56, 0.03);
  ctx.line(dark, 0.014, [0.66, -0.73, 0.66, -0.17]);
  ctx.box('#d9dbe0', -0.83, -0.17, 1.66, 0.05, 0.02);
  for (const x of [-0.48, 0.38]) {
    ctx.oval('#1d1b24', x, -0.12, 0.135);
    ctx.oval('#d9dbe0', x, -0.12, 0.065);
  }
  ctx.oval('#fff0b8', 0.78, -0.26, 0.025, 0.045);
}
