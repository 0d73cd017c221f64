import { type Context, fade, mirrored, sided, vertical } from '../../canvas';
import { mix, type Palette } from '../../palettes';

/** Small and simple animals: 1 high, at the origin, or around it if they float. Those seen from the side look left. */

const INK = '#1c151a';

export function drawFrog(ctx: Context, { fur: skin = '#6fb04c' }: Palette): void {
  const [dark, belly] = [mix(skin, INK, 0.25), mix(skin, '#fff8cf', 0.65)];
  for (const side of [-1, 1]) {
    ctx.oval(dark, side * 0.36, -0.2, 0.2, 0.17, side * -0.5);
    ctx.oval(dark, side * 0.42, -0.04, 0.17, 0.045);
  }
  ctx.blob(vertical(-0.75, 0, skin, dark), mirrored([0.2, -0.7, 0.36, -0.45, 0.3, -0.1, 0.12, 0]));
  ctx.oval(belly, 0, -0.24, 0.2, 0.2);
  for (const side of [-1, 1]) {
    ctx.limb(skin, 0.09, 0.08, sided(side, [0.2, -0.3, 0.22, -0.06]));
    ctx.oval(skin, side * 0.2, -0.82, 0.13);
    ctx.oval('#fbf6ee', side * 0.2, -0.84, 0.085);
    ctx.oval(INK, side * 0.19, -0.84, 0.045, 0.055);
  }
  ctx.line(INK, 0.018, [-0.22, -0.56, 0, -0.5, 0.22, -0.56]);
}

export function drawHedgehog(ctx: Context, { fur: spines = '#7a5638' }: Palette): void {
  const face = '#f0d3a8';
  for (const x of [-0.2, 0.28]) ctx.limb(face, 0.1, 0.09, [x, -0.14, x - 0.03, -0.04]);
  for (let spine = 0; spine < 34; spine++) {
    const angle = Math.PI * (0.98 + (spine / 33) * 1.04);
    const [x, y, reach] = [Math.cos(angle), Math.sin(angle), spine % 2 ? 0.56 : 0.5];
    ctx.limb(mix(spines, INK, (spine % 3) * 0.12), 0.09, 0.008, [
      [0.1 + x * 0.3, -0.22 + y * 0.3],
      [0.1 + x * reach, -0.2 + y * reach],
    ]);
  }
  ctx.oval(spines, 0.1, -0.28, 0.42, 0.26);
  ctx.blob(face, [-0.16, -0.48, -0.36, -0.38, -0.62, -0.2, -0.4, -0.09, 0.16, -0.07, 0.02, -0.2]);
  ctx.oval(INK, -0.62, -0.21, 0.042);
  ctx.oval(INK, -0.37, -0.29, 0.027, 0.033);
  ctx.oval(mix(face, spines, 0.4), -0.16, -0.43, 0.07);
}

export function drawMouse(ctx: Context, { fur = '#a9a3ab' }: Palette): void {
  const pink = '#efb5b0';
  ctx.limb(pink, 0.035, 0.012, [0.26, -0.06, 0.5, -0.03, 0.6, -0.2, 0.72, -0.22]);
  ctx.blob(
    vertical(-0.6, 0, fur, mix(fur, INK, 0.2)),
    mirrored([0.12, -0.58, 0.28, -0.28, 0.25, -0.03, 0.08, 0]),
  );
  ctx.oval(mix(fur, '#ffffff', 0.65), 0, -0.24, 0.15, 0.2);
  for (const side of [-1, 1]) {
    ctx.oval(fur, side * 0.23, -0.9, 0.15);
    ctx.oval(pink, side * 0.23, -0.89, 0.095);
    ctx.oval(pink, side * 0.13, -0.02, 0.09, 0.035);
    ctx.oval(pink, side * 0.07, -0.38, 0.04);
  }
  ctx.oval(fur, 0, -0.7, 0.22, 0.19);
  for (const side of [-1, 1]) {
    ctx.oval(INK, side * 0.09, -0.73, 0.025, 0.03);
    for (const lift of [-0.02, 0.03])
      ctx.line(fade('#ffffff', 0.7), 0.007, [side * 0.07, -0.63, side * 0.3, -0.64 + lift]);
  }
  ctx.oval('#d9787a', 0, -0.65, 0.032, 0.025);
}

export function drawBee(ctx: Context): void {
  for (const [x, turn] of [
    [-0.06, -0.5],
    [0.16, 0.25],
  ] as const)
    ctx.oval(fade('#ffffff', 0.72), x, -0.36, 0.15, 0.27, turn);
  ctx.polygon(INK, [0.46, -0.04, 0.62, 0, 0.46, 0.05]);
  ctx.oval('#f4c33c', 0.08, 0, 0.42, 0.27);
  ctx.save();
  ctx.clip();
  for (const x of [-0.02, 0.18, 0.38]) ctx.box('#3a2a24', x, -0.3, 0.1, 0.6);
  ctx.restore();
  ctx.oval('#3a2a24', -0.36, 0, 0.18);
  for (const x of [-0.44, -0.34]) ctx.line('#3a2a24', 0.018, [x, -0.14, x - 0.07, -0.3]);
  ctx.oval('#fbf6ee', -0.42, -0.03, 0.045);
  ctx.line('#fbf6ee', 0.014, [-0.47, 0.06, -0.42, 0.09, -0.36, 0.08]);
}

export function drawSnail(ctx: Context, { fur: shell = '#d98a52' }: Palette): void {
  const skin = '#e8d3a4';
  ctx.limb(skin, 0.05, 0.17, [0.6, -0.03, 0.1, -0.08, -0.36, -0.09]);
  ctx.limb(skin, 0.18, 0.14, [-0.36, -0.1, -0.5, -0.26, -0.52, -0.44]);
  for (const x of [-0.58, -0.46]) {
    ctx.line(skin, 0.03, [x + 0.02, -0.48, x, -0.68]);
    ctx.oval(INK, x, -0.7, 0.032);
  }
  ctx.oval(vertical(-0.8, -0.1, mix(shell, '#ffffff', 0.25), shell), 0.1, -0.44, 0.36);
  const spiral = Array.from(
    { length: 22 },
    (_, at) =>
      [0.1 + Math.cos(at * 0.6) * at * 0.0145, -0.44 + Math.sin(at * 0.6) * at * 0.0145] as [number, number],
  );
  ctx.line(mix(shell, INK, 0.4), 0.03, spiral);
}

export function drawCrab(ctx: Context, { fur: shell = '#dd5a3c' }: Palette): void {
  const dark = mix(shell, INK, 0.25);
  for (const side of [-1, 1]) {
    for (const leg of [0, 1, 2])
      ctx.limb(
        dark,
        0.05,
        0.025,
        sided(side, [0.3, -0.24, 0.5 + leg * 0.06, -0.34 + leg * 0.1, 0.58 + leg * 0.03, -0.04]),
      );
    ctx.limb(shell, 0.08, 0.07, sided(side, [0.3, -0.36, 0.5, -0.5, 0.46, -0.66]));
    ctx.oval(shell, side * 0.44, -0.78, 0.15, 0.17);
    ctx.polygon(dark, sided(side, [0.42, -0.74, 0.32, -0.99, 0.46, -0.97]));
    ctx.line(shell, 0.035, sided(side, [0.11, -0.46, 0.12, -0.6]));
    ctx.oval('#fbf6ee', side * 0.12, -0.63, 0.06);
    ctx.oval(INK, side * 0.115, -0.63, 0.03);
  }
  ctx.oval(vertical(-0.52, -0.08, mix(shell, '#ffffff', 0.15), shell), 0, -0.29, 0.4, 0.23);
  ctx.line(INK, 0.016, [-0.09, -0.24, 0, -0.2, 0.09, -0.24]);
}

export function drawSnake(ctx: Context, { fur: skin = '#6f9f4f' }: Palette): void {
  const light = mix(skin, '#f6ecb0', 0.55);
  for (const [y, width] of [
    [-0.08, 0.42],
    [-0.22, 0.33],
    [-0.35, 0.23],
  ] as const) {
    ctx.oval(mix(skin, INK, 0.3), 0.06, y + 0.02, width, 0.1);
    ctx.oval(skin, 0.06, y - 0.015, width, 0.085);
    for (const x of [-0.6, -0.2, 0.2, 0.6]) ctx.oval(light, 0.06 + x * width, y, 0.045, 0.028);
  }
  ctx.limb(skin, 0.14, 0.12, [0.18, -0.36, 0.12, -0.56, -0.06, -0.7, -0.06, -0.86]);
  ctx.oval(skin, -0.12, -0.9, 0.16, 0.1);
  ctx.line('#cf3a34', 0.016, [-0.27, -0.88, -0.4, -0.86, -0.46, -0.9]);
  ctx.oval(INK, -0.16, -0.93, 0.024);
}

export function drawOctopus(ctx: Context, { fur: skin = '#c76a8a' }: Palette): void {
  for (let arm = 0; arm < 8; arm++) {
    const x = (arm - 3.5) * 0.11;
    ctx.limb(arm % 2 ? skin : mix(skin, INK, 0.18), 0.12, 0.03, [
      [x * 0.7, 0.05],
      [x * 1.5, 0.28],
      [x * 1.3, 0.46],
      [x * 2, 0.56],
    ]);
  }
  ctx.oval(vertical(-0.5, 0.15, mix(skin, '#ffffff', 0.25), skin), 0, -0.16, 0.34, 0.36);
  for (const side of [-1, 1]) {
    ctx.oval('#fbf6ee', side * 0.12, -0.06, 0.075, 0.09);
    ctx.oval(INK, side * 0.11, -0.04, 0.04, 0.05);
  }
  ctx.line(INK, 0.016, [-0.06, 0.09, 0, 0.115, 0.06, 0.09]);
}

export function drawJellyfish(ctx: Context, { fur: skin = '#d9b6f2' }: Palette): void {
  ctx.glow(skin, 0, -0.1, 0.75, 0.5);
  for (let arm = 0; arm < 7; arm++) {
    const x = (arm - 3) * 0.1;
    ctx.limb(fade(skin, 0.7), 0.035, 0.008, [
      [x, -0.08],
      [x + 0.06, 0.2],
      [x - 0.05, 0.45],
      [x + 0.04, 0.75 - Math.abs(x)],
    ]);
  }
  ctx.blob(
    vertical(-0.55, 0, mix(skin, '#ffffff', 0.5), fade(skin, 0.8)),
    mirrored([0.2, -0.5, 0.39, -0.25, 0.38, -0.04, 0.18, -0.09]),
  );
}
