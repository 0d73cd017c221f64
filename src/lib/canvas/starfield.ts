import { randomAngle, randomBetween } from '../numbers';
import type { CanvasFrame } from './canvasScene';
import { fillDisc } from './paint';

export interface Star {
  x: number;
  y: number;
  radius: number;
  opacity: number;
  speed: number;
  phase: number;
}

type Range = readonly [least: number, most: number];

export interface StarKind {
  count: number;
  radius: Range;
  opacity: Range;
  speed: Range;
}

/** The stars' clock advances by 0.012 in each frame of a 60 Hz display. */
const CLOCK_PER_MS = (0.012 * 60) / 1000;

/** The fastest twinkle takes over a minute, so more frames would repaint the whole screen for nothing. */
export const STARFIELD_FPS = 2;

/** Scatters the stars over the window's current size. */
export const scatterStars = (kind: StarKind): Star[] =>
  Array.from({ length: kind.count }, () => ({
    x: randomBetween(0, window.innerWidth),
    y: randomBetween(0, window.innerHeight),
    radius: randomBetween(...kind.radius),
    opacity: randomBetween(...kind.opacity),
    speed: randomBetween(...kind.speed),
    phase: randomAngle(),
  }));

export function drawStarfield(
  { context, width, height, elapsedMs }: CanvasFrame,
  stars: Star[],
  color: string,
) {
  context.clearRect(0, 0, width, height);
  for (const star of stars) {
    const twinkle = 0.45 + 0.55 * Math.sin(elapsedMs * CLOCK_PER_MS * star.speed * 6 + star.phase);
    if (twinkle <= 0) continue;
    context.globalAlpha = star.opacity * twinkle;
    fillDisc(context, star, star.radius, color);
  }
}
