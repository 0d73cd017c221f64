import { type Context, fade, type Path, sided, vertical } from '../../canvas';
import { mix, type Palette } from '../../palettes';

const wood = ['#c9824a', '#8f4a2e', '#5b2f26'] as const;

/** An upright guitar, 1 high, with its foot at the origin. */
export function drawGuitar(ctx: Context, { fur: top = '#d9924f' }: Pick<Palette, 'fur'>): void {
  const body: Path = [
    0, -0.52, 0.13, -0.5, 0.14, -0.4, 0.11, -0.33, 0.19, -0.2, 0.17, -0.05, 0, 0, -0.17, -0.05, -0.19, -0.2,
    -0.11, -0.33, -0.14, -0.4, -0.13, -0.5,
  ];
  ctx.at(0.018, 0.012, 1, () => ctx.blob(wood[2], body));
  ctx.blob(vertical(-0.5, 0, mix(top, '#fff0cf', 0.35), top, mix(top, wood[2], 0.4)), body);
  ctx.line(fade(wood[2], 0.7), 0.008, [...body, 0, -0.52]);
  ctx.oval('#2a1a18', 0, -0.29, 0.058);
  ctx.strokeStyle = '#f0d9a8';
  ctx.lineWidth = 0.007;
  ctx.stroke();
  ctx.box(wood[2], -0.07, -0.125, 0.14, 0.022, 0.01);
  ctx.box('#4a2a22', -0.024, -0.9, 0.048, 0.6, 0.005);
  for (let fret = 0; fret < 11; fret++)
    ctx.box('#d9c49a', -0.024, -0.86 + fret * 0.043 * (1 - fret * 0.012), 0.048, 0.004);
  ctx.blob(wood[1], [-0.026, -0.89, -0.042, -1.0, 0, -1.02, 0.042, -1.0, 0.026, -0.89]);
  for (const side of [-1, 1])
    for (const peg of [0.915, 0.945, 0.975]) ctx.oval('#e6dfd0', side * 0.05, -peg, 0.012, 0.008);
  for (const string of [-0.016, -0.0095, -0.003, 0.0035, 0.01, 0.0165])
    ctx.line(fade('#fff8e6', 0.75), 0.0022, [string, -0.93, string * 1.3, -0.115]);
}

/** An upright violin with its bow beside it. */
export function drawViolin(ctx: Context): void {
  ctx.limb(wood[2], 0.012, 0.009, [0.27, 0, 0.22, -0.5, 0.2, -0.98]);
  ctx.line('#efe6d6', 0.006, [0.295, -0.02, 0.215, -0.97]);
  const body: Path = [
    0, -0.6, 0.11, -0.58, 0.14, -0.5, 0.1, -0.41, 0.075, -0.33, 0.11, -0.25, 0.17, -0.16, 0.15, -0.03, 0, 0,
    -0.15, -0.03, -0.17, -0.16, -0.11, -0.25, -0.075, -0.33, -0.1, -0.41, -0.14, -0.5, -0.11, -0.58,
  ];
  ctx.at(0.014, 0.01, 1, () => ctx.blob(wood[2], body));
  ctx.blob(vertical(-0.6, 0, '#d98a4a', '#b25a2c', '#7c361f'), body);
  for (const side of [-1, 1])
    ctx.line('#2a1512', 0.011, sided(side, [0.062, -0.4, 0.05, -0.33, 0.07, -0.27, 0.058, -0.2]));
  ctx.polygon('#241a1e', [-0.018, -0.9, 0.018, -0.9, 0.03, -0.36, -0.03, -0.36]);
  ctx.polygon('#241a1e', [-0.035, -0.2, 0.035, -0.2, 0.018, -0.02, -0.018, -0.02]);
  ctx.box('#efd9a9', -0.045, -0.285, 0.09, 0.014);
  ctx.limb(wood[1], 0.034, 0.028, [0, -0.9, 0, -0.97, 0.022, -1.0, 0.01, -0.97]);
  for (const side of [-1, 1])
    for (const peg of [0.92, 0.95]) ctx.limb('#241a1e', 0.012, 0.016, [0, -peg, side * 0.055, -peg - 0.005]);
  for (const string of [-0.01, -0.003, 0.004, 0.011])
    ctx.line(fade('#fff8e6', 0.8), 0.0024, [string, -0.93, string * 1.7, -0.19]);
}

/** A grand piano from the side of the keys, its lid open. */
export function drawPiano(ctx: Context, { isDark, near, fur }: Palette): void {
  const colour = fur ?? (isDark ? '#3a3440' : mix(near, '#2a2430', 0.4));
  const dark = mix(colour, '#0f0d14', 0.5);
  for (const x of [-0.42, 0.4]) ctx.limb(dark, 0.06, 0.03, [x, -0.4, x * 1.02, 0]);
  ctx.limb(dark, 0.05, 0.03, [0.02, -0.38, 0.02, -0.03]);
  ctx.blob(
    vertical(-1, -0.5, mix(colour, '#ffffff', 0.18), colour),
    [-0.5, -0.57, -0.4, -0.92, -0.1, -1.05, 0.2, -1.0, 0.44, -0.8, 0.55, -0.57],
  );
  ctx.limb('#c9a45f', 0.012, 0.012, [0.3, -0.55, 0.36, -0.78]);
  ctx.polygon('#c99a55', [-0.48, -0.57, 0.54, -0.57, 0.5, -0.53, -0.46, -0.53]);
  ctx.box(vertical(-0.55, -0.36, colour, dark), -0.53, -0.55, 1.09, 0.19, 0.03);
  ctx.box('#f6f1e8', -0.45, -0.455, 0.93, 0.05, 0.006);
  for (let key = 0; key < 24; key++) {
    if (![2, 6].includes(key % 7)) ctx.box('#17141c', -0.427 + key * 0.0387, -0.455, 0.02, 0.03);
  }
  ctx.polygon('#fffaf0', [-0.1, -0.56, -0.1, -0.74, 0.02, -0.72, 0.14, -0.74, 0.14, -0.56]);
  for (let row = 0; row < 4; row++)
    for (const x of [-0.08, 0.04])
      ctx.line(fade('#3a3440', 0.5), 0.005, [x, -0.7 + row * 0.034, x + 0.08, -0.7 + row * 0.034]);
}

export function drawDrums(ctx: Context, { accent: colour }: Palette): void {
  const metal = '#cfd2da';
  for (const [x, tilt] of [
    [-0.52, -0.2],
    [0.52, 0.2],
  ] as const) {
    ctx.line(metal, 0.012, [x, 0, x, -0.8]);
    ctx.oval(vertical(-0.85, -0.78, '#f4d98c', '#b98a3c'), x, -0.82, 0.2, 0.03, tilt);
  }
  for (const x of [-0.18, 0.18]) {
    ctx.box(vertical(-0.74, -0.5, mix(colour, '#ffffff', 0.12), colour), x - 0.14, -0.74, 0.28, 0.18, 0.02);
    ctx.oval('#f3ede2', x, -0.74, 0.14, 0.035);
  }
  for (const x of [-0.48, 0.3]) {
    ctx.line(metal, 0.012, [x + 0.09, -0.3, x + 0.09, 0]);
    ctx.box(mix(colour, '#15121c', 0.15), x, -0.48, 0.19, 0.2, 0.02);
    ctx.oval('#f3ede2', x + 0.095, -0.48, 0.095, 0.025);
  }
  ctx.oval(mix(colour, '#15121c', 0.2), 0, -0.27, 0.285);
  ctx.oval('#f3ede2', 0, -0.27, 0.25);
  ctx.oval(fade(colour, 0.9), 0, -0.27, 0.1);
  for (const side of [-1, 1]) ctx.limb('#c98a52', 0.014, 0.022, sided(side, [0.06, -0.78, 0.2, -0.98]));
}

/** A zither on a low table, seen from a little above. */
export function drawZither(ctx: Context): void {
  for (const x of [-0.62, 0.62]) ctx.limb(wood[2], 0.06, 0.045, [x, -0.3, x * 1.03, 0]);
  ctx.box(wood[2], -0.8, -0.36, 1.6, 0.06, 0.015);
  ctx.blob(
    vertical(-0.6, -0.34, '#4a2a26', '#26161a'),
    [
      -0.86, -0.42, -0.8, -0.52, -0.4, -0.56, 0.5, -0.56, 0.8, -0.53, 0.88, -0.44, 0.82, -0.38, 0.3, -0.37,
      -0.5, -0.37, -0.84, -0.38,
    ],
  );
  for (let string = 0; string < 7; string++)
    ctx.line(fade('#f3e6c8', 0.8), 0.0045, [-0.78, -0.51 + string * 0.018, 0.79, -0.52 + string * 0.021]);
  for (let mark = 0; mark < 11; mark++) ctx.oval('#f3ede2', -0.62 + mark * 0.118, -0.395, 0.01, 0.007);
  ctx.line('#c8553d', 0.02, [0.86, -0.44, 0.9, -0.3, 0.87, -0.14]);
}

/** On its stand. `head` is the size of the microphone's head, which is small beside a singer. */
export function drawMicrophone(ctx: Context, { accent: colour }: Palette, head = 1): void {
  ctx.oval('#24222c', 0, -0.012, 0.14 + 0.06 * head, 0.03);
  ctx.limb('#8f93a0', 0.016 + 0.008 * head, 0.016 + 0.008 * head, [0, -0.02, 0, -0.8]);
  ctx.at(
    0,
    -0.8,
    head,
    () => {
      ctx.box('#5c5f6d', -0.05, 0.04, 0.1, 0.14, 0.02);
      ctx.box(vertical(-0.18, 0.1, '#eceef2', '#9094a2'), -0.12, -0.2, 0.24, 0.28, 0.11);
      for (const bar of [-0.13, -0.09, -0.01, 0.03]) ctx.box('#4b4e5b', -0.095, bar, 0.19, 0.018, 0.009);
      ctx.box(colour, -0.12, -0.062, 0.24, 0.036);
    },
    0.25,
  );
}

/** A record from above, half out of its sleeve. */
export function drawRecord(ctx: Context, { accent: colour, second }: Palette): void {
  ctx.oval('#17151d', 0.26, -0.5, 0.44);
  for (let groove = 0; groove < 9; groove++) {
    ctx.strokeStyle = fade('#ffffff', groove % 3 ? 0.07 : 0.16);
    ctx.lineWidth = 0.004;
    ctx.beginPath();
    ctx.arc(0.26, -0.5, 0.18 + groove * 0.028, 0, 7);
    ctx.stroke();
  }
  for (const turn of [-0.9, 2.24]) {
    ctx.fillStyle = 'rgba(255, 255, 255, 0.13)';
    ctx.beginPath();
    ctx.moveTo(0.26, -0.5);
    ctx.arc(0.26, -0.5, 0.43, turn, turn + 0.4);
    ctx.fill();
  }
  ctx.oval(colour, 0.26, -0.5, 0.14);
  ctx.oval('#17151d', 0.26, -0.5, 0.016);
  ctx.box(mix(second, '#15121c', 0.1), -0.66, -0.95, 0.9, 0.9, 0.015);
  ctx.save();
  ctx.clip();
  for (let ring = 6; ring > 0; ring--)
    ctx.oval(ring % 2 ? colour : mix(second, '#fff6e6', 0.75), -0.21, -0.1, ring * 0.105);
  ctx.restore();
}

export function drawCassette(ctx: Context, { accent: colour }: Palette): void {
  ctx.box(
    vertical(-0.66, 0, mix(colour, '#ffffff', 0.2), mix(colour, '#15121c', 0.1)),
    -0.52,
    -0.66,
    1.04,
    0.66,
    0.05,
  );
  ctx.box('#f6efe0', -0.43, -0.58, 0.86, 0.38, 0.03);
  for (const [line, tone] of [
    [-0.26, '#e9704f'],
    [-0.3, '#f0b04f'],
    [-0.34, '#5d8a82'],
  ] as const)
    ctx.box(tone, -0.43, line, 0.86, 0.04);
  for (const y of [-0.52, -0.47]) ctx.line(fade('#3a3440', 0.35), 0.006, [-0.36, y, 0.36, y]);
  ctx.box('#26232e', -0.27, -0.43, 0.54, 0.16, 0.08);
  for (const x of [-0.17, 0.17]) {
    ctx.oval('#f6efe0', x, -0.35, 0.058);
    for (let tooth = 0; tooth < 6; tooth++)
      ctx.oval('#26232e', x + Math.cos(tooth * 1.05) * 0.036, -0.35 + Math.sin(tooth * 1.05) * 0.036, 0.009);
  }
  ctx.polygon(mix(colour, '#15121c', 0.3), [-0.3, 0, -0.26, -0.13, 0.26, -0.13, 0.3, 0]);
  for (const x of [-0.16, 0.16]) ctx.oval('#15121c', x, -0.06, 0.02);
}

export function drawHeadphones(ctx: Context, { accent: colour }: Palette): void {
  ctx.lineWidth = 0.075;
  ctx.strokeStyle = '#f3ede2';
  ctx.beginPath();
  ctx.ellipse(0, -0.42, 0.36, 0.48, 0, Math.PI * 0.98, Math.PI * 2.02);
  ctx.stroke();
  for (const side of [-1, 1]) {
    ctx.box('#2a2733', side > 0 ? 0.24 : -0.34, -0.46, 0.1, 0.4, 0.05);
    ctx.box(
      vertical(-0.5, 0, mix(colour, '#ffffff', 0.2), colour),
      side > 0 ? 0.31 : -0.47,
      -0.47,
      0.16,
      0.42,
      0.08,
    );
  }
}
