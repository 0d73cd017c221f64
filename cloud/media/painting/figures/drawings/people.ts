import { type Context, type Path, pointsOf, sided, vertical } from '../../canvas';
import { mix } from '../../palettes';
import type { Look } from './looks';

/** Joints of a body that is 1 high and stands at the origin: shoulder, elbow, hand; hip, knee, foot. */
interface Pose {
  arms: [Path, Path];
  legs: [Path, Path];
  /** How far the body sits below its standing height. */
  drop?: number;
  lean?: number;
}

const arm = [0.085, -0.79, 0.115, -0.62, 0.1, -0.47];
const leg = [0.04, -0.5, 0.045, -0.26, 0.045, -0.015];
const straight: [Path, Path] = [sided(-1, leg), leg];

const poses = {
  stand: { arms: [sided(-1, arm), arm], legs: straight },
  walk: {
    arms: [
      [-0.07, -0.79, -0.14, -0.64, -0.08, -0.5],
      [0.07, -0.79, 0.1, -0.63, 0.17, -0.52],
    ],
    legs: [
      [-0.03, -0.5, -0.055, -0.27, -0.15, -0.04],
      [0.03, -0.5, 0.1, -0.28, 0.11, -0.015],
    ],
    lean: 0.03,
  },
  /** Sitting on a seat a quarter of the body's height above the origin. */
  sit: {
    arms: [
      [-0.07, -0.79, -0.11, -0.64, 0.02, -0.53],
      [0.08, -0.79, 0.13, -0.64, 0.15, -0.53],
    ],
    legs: [
      [-0.02, -0.5, 0.15, -0.51, 0.15, -0.27],
      [0.03, -0.5, 0.2, -0.49, 0.23, -0.26],
    ],
    drop: 0.25,
  },
  hold: { arms: [sided(-1, arm), [0.085, -0.79, 0.15, -0.68, 0.11, -0.8]], legs: straight },
  play: {
    arms: [
      [-0.08, -0.79, -0.16, -0.66, -0.03, -0.6],
      [0.08, -0.79, 0.17, -0.67, 0.21, -0.74],
    ],
    legs: straight,
  },
  reach: {
    arms: [
      [-0.08, -0.79, -0.16, -0.93, -0.2, -1.09],
      [0.08, -0.79, 0.17, -0.9, 0.24, -1.04],
    ],
    legs: [
      [-0.03, -0.5, -0.07, -0.27, -0.08, -0.015],
      [0.03, -0.5, 0.08, -0.29, 0.06, -0.015],
    ],
  },
} satisfies Record<string, Pose>;

export type PoseName = keyof typeof poses;

/** A whole person. It is small, so the face is only hinted at. */
export function drawPerson(ctx: Context, look: Look, name: PoseName, isFromBehind = false): void {
  const pose: Pose = poses[name];
  const { cloth, lower, skin, hasSkirt, detail } = look;
  const darkCloth = mix(cloth, '#15121c', 0.22);
  ctx.at(0, pose.drop ?? 0, 1, () => {
    const isSeated = Boolean(pose.drop);
    pose.legs.forEach((joints, side) => {
      const bare = hasSkirt ? mix(skin, '#15121c', 0.08) : side ? lower : mix(lower, '#15121c', 0.25);
      ctx.limb(bare, hasSkirt ? 0.05 : 0.075, hasSkirt ? 0.03 : 0.042, joints);
      const [x, y] = pointsOf(joints).at(-1)!;
      ctx.blob('#2a2630', [
        [x - 0.022, y - 0.016],
        [x + 0.02, y - 0.014],
        [x + 0.055, y + 0.008],
        [x + 0.05, y + 0.018],
        [x - 0.024, y + 0.018],
      ]);
    });
    if (hasSkirt) {
      const skirt: Path = isSeated
        ? [-0.07, -0.62, 0.07, -0.62, 0.22, -0.53, 0.21, -0.42, -0.06, -0.45]
        : [-0.062, -0.64, 0.062, -0.64, 0.12, -0.36, 0.125, -0.3, 0, -0.285, -0.125, -0.3, -0.12, -0.36];
      ctx.blob(vertical(-0.65, -0.28, lower, mix(lower, '#15121c', 0.2)), skirt);
    }
    ctx.at(
      0,
      0,
      1,
      () => {
        if (!isFromBehind) drawLongHair(ctx, look);
        ctx.limb(darkCloth, 0.062, 0.042, pose.arms[0]);
        ctx.oval(skin, ...pointsOf(pose.arms[0]).at(-1)!, 0.02, 0.024);
        const hem = hasSkirt ? -0.58 : isSeated ? -0.47 : -0.43;
        ctx.blob(vertical(-0.85, hem, cloth, mix(cloth, '#15121c', 0.12)), [
          [-0.04, -0.845],
          [0.04, -0.845],
          [0.1, -0.8],
          [0.092, -0.68],
          [0.098, hem],
          [0, hem + 0.012],
          [-0.098, hem],
          [-0.092, -0.68],
          [-0.1, -0.8],
        ]);
        ctx.limb(skin, 0.044, 0.04, [0, -0.82, 0, -0.88]);
        const [headY, headSize] = look.age === 'child' ? [-0.945, 1.45] : [-0.925, 1];
        ctx.at(0, headY, headSize, () => drawHead(ctx, look, isFromBehind));
        if (isFromBehind) drawLongHair(ctx, look);
        if (detail === 'scarf') {
          ctx.limb(mix(lower, '#ffffff', 0.25), 0.05, 0.05, [-0.045, -0.845, 0, -0.833, 0.045, -0.845]);
          ctx.limb(mix(lower, '#ffffff', 0.2), 0.036, 0.03, [0.03, -0.84, 0.05, -0.76, 0.045, -0.68]);
        }
        ctx.limb(mix(cloth, '#15121c', 0.1), 0.062, 0.042, pose.arms[1]);
        ctx.oval(skin, ...pointsOf(pose.arms[1]).at(-1)!, 0.02, 0.024);
      },
      pose.lean,
    );
  });
}

function drawLongHair(ctx: Context, { cut, hair }: Look): void {
  if (cut !== 'long') return;
  const path = [
    0.05, -0.975, 0.068, -0.885, 0.075, -0.725, 0, -0.695, -0.075, -0.725, -0.068, -0.885, -0.05, -0.975,
  ];
  ctx.blob(vertical(-1, -0.7, mix(hair, '#ffffff', 0.14), hair), path);
}

/** Coordinates are relative to the middle of the face. */
function drawHead(
  ctx: Context,
  { skin, hair, cut, detail, lower, hasBeard }: Look,
  isFromBehind: boolean,
): void {
  const hairPaint = vertical(-0.08, 0.2, mix(hair, '#ffffff', 0.14), hair);
  if (cut === 'bob')
    ctx.blob(hairPaint, [-0.05, -0.06, 0.05, -0.06, 0.07, 0.02, 0.066, 0.068, -0.066, 0.068, -0.07, 0.02]);
  if (cut === 'curls')
    for (let curl = 0; curl < 9; curl++)
      ctx.oval(
        hair,
        Math.cos(Math.PI + (curl / 8) * Math.PI) * 0.058,
        0.01 - Math.sin((curl / 8) * Math.PI) * 0.055,
        0.028,
      );
  if (cut === 'knot') ctx.oval(hair, 0, -0.088, 0.028, 0.025);
  if (cut === 'tail') ctx.limb(hair, 0.034, 0.008, [-0.035, -0.035, -0.085, -0.01, -0.088, 0.1]);
  ctx.oval(skin, 0, 0.004, 0.05, 0.064);
  if (isFromBehind) {
    ctx.oval(hairPaint, 0, -0.006, 0.057, 0.062);
  } else {
    const low = cut === 'crop' ? -0.03 : -0.012;
    ctx.blob(hairPaint, [
      [-0.056, low + 0.012],
      [-0.05, -0.05],
      [0, -0.074],
      [0.05, -0.05],
      [0.056, low + 0.012],
      [0.036, low - 0.01],
      [0.008, -0.036],
      [-0.03, low - 0.008],
    ]);
    if (hasBeard)
      ctx.blob(
        mix(hair, skin, 0.12),
        [-0.049, 0.005, -0.04, 0.05, 0, 0.072, 0.04, 0.05, 0.049, 0.005, 0.026, 0.03, -0.026, 0.03],
      );
    const ink = mix(hair, '#20151a', 0.6);
    for (const side of [-1, 1]) ctx.oval(ink, side * 0.019, 0.01, 0.0052, 0.0068);
    ctx.line(mix(skin, '#a03238', 0.65), 0.006, [-0.012, 0.039, 0, 0.043, 0.012, 0.039]);
    for (const side of [-1, 1]) ctx.oval('rgba(232, 96, 79, 0.28)', side * 0.031, 0.028, 0.011, 0.008);
  }
  if (detail === 'beret')
    ctx.blob(lower, [-0.062, -0.035, -0.066, -0.07, 0, -0.094, 0.072, -0.07, 0.06, -0.038, 0, -0.05]);
  if (detail === 'phones') {
    ctx.strokeStyle = '#f2ece2';
    ctx.lineWidth = 0.009;
    ctx.beginPath();
    ctx.ellipse(0, 0, 0.06, 0.082, 0, Math.PI, 0);
    ctx.stroke();
    for (const side of [-1, 1]) ctx.oval('#e9704f', side * 0.059, 0.005, 0.014, 0.024);
  }
}
