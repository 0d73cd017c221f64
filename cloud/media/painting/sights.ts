import { type Easel, fade, type Point } from './canvas';
import { mix } from './palettes';

/** Something that a text wants in the sky, around a point. What stands on the land may cover its lower part. */
type Sight = (easel: Easel, x: number, y: number) => void;

const RADIUS = 0.075;

const sun: Sight = ({ ctx, palette }, x, y) => {
  ctx.glow('#ffd98a', x, y, RADIUS * 5, 0.8);
  ctx.oval(mix(palette.light, '#ffc24d', 0.6), x, y, RADIUS);
};

const moon: Sight = ({ ctx, palette }, x, y) => {
  const colour = mix(palette.light, '#fff6dc', 0.6);
  ctx.glow(colour, x, y, RADIUS * 4, 0.5);
  ctx.oval(colour, x, y, RADIUS);
  for (const [dx, dy, size] of [
    [-0.4, -0.25, 0.22],
    [0.25, -0.45, 0.13],
    [0.3, 0.3, 0.26],
    [-0.25, 0.5, 0.12],
  ] as const)
    ctx.oval(fade('#a99a86', 0.35), x + dx * RADIUS, y + dy * RADIUS, size * RADIUS);
};

const rainbow: Sight = ({ ctx }) => {
  for (const [band, colour] of ['#e5574f', '#f2994a', '#f4d35e', '#6fbf73', '#4f9fd9', '#8a6fd1'].entries()) {
    ctx.strokeStyle = fade(colour, 0.62);
    ctx.lineWidth = 0.02;
    ctx.beginPath();
    ctx.arc(0.5, 0.72, 0.6 - band * 0.019, Math.PI, 0);
    ctx.stroke();
  }
};

const fireworks: Sight = ({ ctx, palette, random }, x, y) => {
  const bursts: [...Point, number, string][] = [
    [x, y + 0.02, 0.16, palette.accent],
    [0.5, y - 0.04, 0.11, '#ffe08a'],
    [1 - x, y + 0.06, 0.14, palette.second],
  ];
  for (const [middleX, middleY, reach, colour] of bursts) {
    ctx.glow(colour, middleX, middleY, reach * 1.6, 0.45);
    for (let spark = 0; spark < 26; spark++) {
      const [angle, length] = [(spark / 26) * Math.PI * 2, reach * (0.75 + random() * 0.25)];
      const at = (share: number): Point => [
        middleX + Math.cos(angle) * length * share,
        middleY + Math.sin(angle) * length * share + share ** 2 * reach * 0.18,
      ];
      ctx.line(fade(colour, 0.85), 0.004, [at(0.25), at(0.6), at(1)]);
      ctx.oval('#fff6dc', ...at(1), 0.005);
    }
  }
};

export const sights = { sun, moon, rainbow, fireworks };
export type SightName = keyof typeof sights;
