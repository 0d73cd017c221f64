import { type Context, fade, mirrored, type Point, radial, sided, vertical } from '../../canvas';
import { mix } from '../../palettes';
import type { Cut, Look } from './looks';

export interface Expression {
  /** Where the face turns, from -1 to 1. */
  turn: number;
  /** Whether the eyes are closed. */
  closed: boolean;
  smile: number;
}

const face: Point[] = mirrored([0.12, 1.0, 0.42, 0.78, 0.63, 0.38, 0.69, -0.1, 0.62, -0.62, 0.3, -1.02]);
const broadFace: Point[] = mirrored([0.2, 1.0, 0.5, 0.8, 0.66, 0.4, 0.69, -0.1, 0.62, -0.62, 0.3, -1.02]);
/** The outline along the jaw up to the ears, and back above the mouth. */
const beard = mirrored([0.2, 1.05, 0.53, 0.84, 0.67, 0.42, 0.69, 0.08, 0.59, 0.34, 0.42, 0.52, 0.14, 0.5]);

/** The hair behind the head and over the shoulders. */
function backHair(ctx: Context, { cut, hair }: Look, turn: number): void {
  const dark = mix(hair, '#0b0910', 0.3);
  if (cut === 'long') {
    ctx.blob(dark, mirrored([0.3, -1.15, 0.84, -0.6, 0.92, 0.2, 0.98, 1.0, 1.12, 1.9, 0.75, 2.35, 0.3, 2.1]));
  }
  if (cut === 'bob')
    ctx.blob(dark, mirrored([0.3, -1.15, 0.85, -0.6, 0.92, 0.1, 0.95, 0.75, 0.7, 0.98, 0.3, 0.9]));
  if (cut === 'knot') {
    ctx.oval(dark, -turn * 0.2, -1.42, 0.34, 0.3);
    ctx.oval(hair, -turn * 0.2 - 0.04, -1.46, 0.28, 0.24);
  }
  if (cut === 'tail') {
    const side = turn > 0 ? -1 : 1;
    ctx.limb(dark, 0.42, 0.1, sided(side, [0.5, -0.75, 1.1, -0.5, 1.12, 0.5, 0.98, 1.5]));
  }
  if (cut === 'curls') {
    for (let curl = 0; curl < 15; curl++) {
      const angle = Math.PI * (0.82 + (curl / 14) * 1.36);
      ctx.oval(
        curl % 2 ? dark : mix(hair, dark, 0.5),
        Math.cos(angle) * 0.82,
        Math.sin(angle) * 0.95 - 0.12,
        0.33,
        0.33,
      );
    }
  }
}

/** The edge of the hair over the face, from the right temple to the left. */
const parted = [0.66, 0.5, 0.58, -0.1, 0.42, -0.45, -0.12, -0.8, -0.4, -0.42, -0.58, -0.1, -0.66, 0.5];
const tiedBack = [0.64, -0.02, 0.56, -0.42, 0.32, -0.66, 0, -0.74, -0.32, -0.66, -0.56, -0.42, -0.64, -0.02];
const hairlines: Record<Cut, number[]> = {
  long: parted,
  bob: [0.6, 0.66, 0.56, 0, 0.5, -0.24, 0.2, -0.29, -0.2, -0.29, -0.5, -0.24, -0.56, 0, -0.6, 0.66],
  short: [0.64, -0.05, 0.57, -0.4, 0.42, -0.56, 0.08, -0.38, -0.28, -0.44, -0.53, -0.32, -0.64, -0.05],
  knot: tiedBack,
  curls: [0.62, -0.12, 0.54, -0.4, 0.3, -0.56, 0, -0.5, -0.3, -0.58, -0.54, -0.4, -0.62, -0.12],
  tail: tiedBack,
  crop: [0.64, -0.12, 0.55, -0.55, 0.25, -0.66, -0.25, -0.66, -0.55, -0.55, -0.64, -0.12],
};

/** The hair from the crown to the forehead. */
function frontHair(ctx: Context, { cut, hair }: Look, turn: number): void {
  const shine = mix(hair, '#ffffff', 0.16);
  const parting = turn * 0.3;
  const line = hairlines[cut];
  const [wide, low] = cut === 'long' || cut === 'bob' ? [0.8, line[1]!] : [0.71, line[1]!];
  ctx.blob(vertical(-1.3, 0.2, shine, hair, mix(hair, '#0b0910', 0.2)), [
    ...[-wide, low, -wide - 0.02, -0.35, -0.66, -0.88, -0.25, -1.2, 0.25, -1.2, 0.66, -0.88],
    ...[wide + 0.02, -0.35, wide, low],
    ...line,
  ]);
  if (cut === 'curls') {
    for (let curl = 0; curl < 9; curl++) {
      const x = -0.6 + curl * 0.15;
      ctx.oval(curl % 2 ? hair : shine, x, -0.78 - 0.28 * Math.cos(x * 1.9), 0.22, 0.21);
    }
  }
  for (const strand of [-0.35, -0.12, 0.2, 0.42]) {
    if (cut === 'crop' || cut === 'curls') break;
    ctx.line(fade(shine, 0.5), 0.022, [
      [parting * 0.6 + strand * 0.2, -1.1],
      [strand * 1.2, -0.92],
      [strand * 1.6, -0.62],
    ]);
  }
}

function features(ctx: Context, look: Look, { turn, closed, smile }: Expression): void {
  const { skin, hair, detail, isMan } = look;
  const [brow, lash, blush, red] =
    look.age === 'child' ? [0.04, 0, 0.42, 0.36] : isMan ? [0.075, 0, 0.16, 0.3] : [0.045, 0.035, 0.3, 0.58];
  const shadow = mix(skin, '#a3423a', 0.42);
  const dark = mix(hair, '#1a1014', 0.6);
  const shift = turn * 0.17;
  for (const side of [-1, 1]) {
    const squeeze = 1 - Math.max(0, turn * side) * 0.22;
    const x = side * 0.31 * squeeze + shift;
    ctx.oval(
      radial(x + side * 0.08, 0.42, 0.24, fade('#e8604f', blush), fade('#e8604f', 0)),
      x + side * 0.08,
      0.42,
      0.24,
      0.2,
    );
    ctx.line(mix(dark, skin, 0.15), brow, [
      [x - side * 0.15 * squeeze, -0.16],
      [x + side * 0.02, -0.225],
      [x + side * 0.16 * squeeze, -0.16],
    ]);
    if (closed) {
      ctx.line(dark, 0.034, [x - 0.13 * squeeze, 0.07, x, 0.125, x + 0.13 * squeeze, 0.07]);
      ctx.line(dark, 0.022, [x + side * 0.12 * squeeze, 0.08, x + side * 0.18 * squeeze, 0.11]);
      continue;
    }
    ctx.blob('#fbf6f0', [x - 0.135 * squeeze, 0.09, x, 0.0, x + 0.135 * squeeze, 0.08, x, 0.155]);
    const gaze = x + turn * 0.035;
    ctx.oval(mix(dark, '#5b3520', 0.45), gaze, 0.075, 0.066 * squeeze, 0.076);
    ctx.oval('#120c10', gaze, 0.075, 0.032 * squeeze, 0.04);
    ctx.oval('#ffffff', gaze + 0.022, 0.05, 0.017);
    ctx.line(dark, 0.036, [
      [x - side * 0.13 * squeeze, 0.085],
      [x, -0.012],
      [x + side * 0.145 * squeeze, 0.06],
      [x + side * (0.145 + lash) * squeeze, 0.06 - lash * 0.7],
    ]);
  }
  const nose = shift * 1.5;
  const side = turn < 0 ? -1 : 1;
  ctx.line(fade(shadow, 0.65), 0.03, [nose + side * 0.035, 0.2, nose + side * 0.085, 0.38, nose, 0.42]);
  const mouth = shift * 1.15;
  if (look.age === 'old')
    for (const fold of [-1, 1]) {
      const lines = [0.2, 0.4, 0.3, 0.54, 0.3, 0.68];
      ctx.line(
        fade(shadow, 0.7),
        0.026,
        sided(fold, lines).map(([x, y]) => [mouth + x, y]),
      );
      ctx.line(
        fade(shadow, 0.5),
        0.02,
        sided(fold, [0.46, 0.02, 0.54, -0.03]).map(([x, y]) => [shift + x, y]),
      );
    }
  if (look.hasBeard) ctx.blob(mix(hair, skin, 0.12), beard);
  ctx.blob(mix(skin, '#c33f45', red), [
    [mouth - 0.17, 0.645 - smile * 0.03],
    [mouth - 0.05, 0.61],
    [mouth, 0.625],
    [mouth + 0.05, 0.61],
    [mouth + 0.17, 0.645 - smile * 0.03],
    [mouth, 0.715 + smile * 0.02],
  ]);
  ctx.line(mix(shadow, '#5a1a20', 0.5), 0.02, [
    [mouth - 0.18, 0.635 - smile * 0.04],
    [mouth, 0.655],
    [mouth + 0.18, 0.635 - smile * 0.04],
  ]);

  if (detail === 'freckles') {
    for (let spot = 0; spot < 12; spot++) {
      ctx.oval(
        fade('#a4572f', 0.45),
        shift + (spot % 2 ? 1 : -1) * (0.16 + ((spot * 37) % 23) / 90),
        0.29 + ((spot * 17) % 13) / 90,
        0.014,
      );
    }
  }
  if (detail === 'glasses') {
    ctx.strokeStyle = '#2a2430';
    ctx.lineWidth = 0.034;
    for (const lens of [-1, 1]) {
      ctx.beginPath();
      ctx.ellipse(lens * 0.32 + shift, 0.08, 0.235, 0.22, 0, 0, 7);
      ctx.stroke();
    }
    ctx.line('#2a2430', 0.03, [shift - 0.09, 0.05, shift, 0.02, shift + 0.09, 0.05]);
  }
}

/** Head and shoulders. The face is 2 high, its middle at the origin. */
export function drawPortrait(ctx: Context, look: Look, expression: Expression): void {
  ctx.save();
  // Children have round faces.
  if (look.age === 'child') ctx.scale(1.1, 0.88);
  drawBust(ctx, look, expression);
  ctx.restore();
}

function drawBust(ctx: Context, look: Look, expression: Expression): void {
  const { skin, cloth, lower, detail, hair } = look;
  const { turn } = expression;
  const shade = mix(skin, '#8c3b3c', 0.3);
  backHair(ctx, look, turn);
  const shoulders = mirrored([0.3, 1.45, 0.9, 1.62, 1.5, 1.9, 1.78, 2.6, 1.85, 4.2, 0.6, 4.3]);
  if (look.cut === 'long') {
    ctx.blob(vertical(1.4, 4, cloth, mix(cloth, '#15121c', 0.35)), shoulders);
  } else {
    ctx.blob(vertical(1.4, 4, mix(cloth, '#ffffff', 0.06), mix(cloth, '#15121c', 0.35)), shoulders);
  }
  ctx.blob(
    skin,
    [-0.5, 1.5, -0.27, 1.2, -0.28, 0.5, 0.28, 0.5, 0.27, 1.2, 0.5, 1.5, 0.14, 1.95, -0.14, 1.95],
  );
  ctx.blob(fade(shade, 0.75), [-0.29, 0.7, 0.29, 0.7, 0.28, 1.08, turn * 0.1, 1.28, -0.28, 1.08]);
  ctx.line(mix(cloth, '#15121c', 0.28), 0.06, [-0.52, 1.48, -0.14, 1.98, 0.14, 1.98, 0.52, 1.48]);
  if (detail === 'scarf') {
    ctx.blob(
      vertical(0.95, 1.9, mix(lower, '#ffffff', 0.28), lower),
      mirrored([0.2, 1.02, 0.62, 1.12, 0.8, 1.45, 0.56, 1.78, 0.2, 1.86]),
    );
    for (const fold of [1.25, 1.45, 1.64])
      ctx.line(fade('#15121c', 0.25), 0.03, [-0.62, fold - 0.08, 0, fold + 0.1, 0.62, fold - 0.1]);
  }
  if (look.cut === 'long') {
    for (const side of [-1, 1]) {
      ctx.limb(
        mix(hair, '#0b0910', 0.12),
        0.3,
        0.16,
        sided(side, [0.74, 0.1, 0.8, 0.9, 0.76, 1.6, 0.86, 2.3]),
      );
    }
  }
  for (const side of [-1, 1]) {
    const x = side * 0.68 - turn * 0.07;
    ctx.oval(skin, x, 0.14, 0.1, 0.17);
    ctx.oval(fade(shade, 0.5), x, 0.14, 0.05, 0.1);
    if (detail === 'earrings') ctx.oval('#f0c25c', x + side * 0.02, 0.4, 0.05, 0.07);
  }
  ctx.save();
  ctx.blob(skin, look.isMan ? broadFace : face);
  ctx.clip();
  ctx.fillStyle = vertical(-0.75, -0.1, fade(shade, 0.55), fade(shade, 0));
  ctx.fillRect(-1, -1.2, 2, 1.2);
  const cheek = turn < 0 ? 0.75 : -0.75;
  ctx.oval(radial(cheek, 0.3, 0.6, fade(shade, 0.5), fade(shade, 0)), cheek, 0.3, 0.6, 1);
  ctx.restore();
  features(ctx, look, expression);
  frontHair(ctx, look, turn);
  if (detail === 'beret') {
    ctx.blob(
      vertical(-1.6, -0.6, mix(lower, '#ffffff', 0.22), lower),
      [-0.82, -0.62, -1.02, -0.95, -0.7, -1.38, 0.05, -1.55, 0.75, -1.32, 0.98, -0.95, 0.78, -0.66, 0, -0.86],
    );
    ctx.limb(lower, 0.07, 0.04, [0.02, -1.5, 0.06, -1.68]);
  }
  if (detail === 'phones') {
    ctx.strokeStyle = '#f2ece2';
    ctx.lineWidth = 0.12;
    ctx.beginPath();
    ctx.ellipse(0, 0.05, 0.86, 1.36, 0, Math.PI * 1.04, Math.PI * 1.96);
    ctx.stroke();
    for (const side of [-1, 1]) {
      ctx.oval('#2a2733', side * 0.82, 0.12, 0.17, 0.32);
      ctx.oval('#e9704f', side * 0.88, 0.12, 0.11, 0.25);
    }
  }
}
