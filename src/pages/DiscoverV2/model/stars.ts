/*
 * Models a field of slowly drifting, twinkling stars. `createStars` scatters them over an area,
 * `driftStar` moves one star in place for each drawn frame, and `starOpacity` gives its brightness
 * at a time without changing it.
 */
import { randomBetween } from '@/lib/numbers';

export interface DriftingStar {
  x: number;
  y: number;
  radius: number;
  opacity: number;
  phase: number;
  twinkleSpeed: number;
  /** In pixels per drawn frame. */
  vx: number;
  vy: number;
}

const STAR_COUNT = 150;
const WRAP_MARGIN_PX = 5;

export const createStars = (width: number, height: number): DriftingStar[] =>
  Array.from({ length: STAR_COUNT }, () => ({
    x: randomBetween(0, width),
    y: randomBetween(0, height),
    radius: randomBetween(0.2, 1.3),
    opacity: randomBetween(0.1, 0.6),
    phase: randomBetween(0, 2 * Math.PI),
    twinkleSpeed: randomBetween(0.003, 0.015),
    vx: randomBetween(-0.075, 0.075),
    vy: randomBetween(-0.05, 0.05),
  }));

/**
 * With a size of 400, a star past 405 reappears at -5 and one below -5 at 405. The margin exceeds
 * the largest radius, so the jump happens out of sight.
 */
function wrap(position: number, size: number): number {
  if (position < -WRAP_MARGIN_PX) return size + WRAP_MARGIN_PX;
  return position > size + WRAP_MARGIN_PX ? -WRAP_MARGIN_PX : position;
}

export function driftStar(star: DriftingStar, width: number, height: number): void {
  star.x = wrap(star.x + star.vx, width);
  star.y = wrap(star.y + star.vy, height);
}

/** A star with an opacity below 0 is invisible. */
export const starOpacity = ({ opacity, twinkleSpeed, phase }: DriftingStar, time: number): number =>
  opacity * (0.4 + 0.6 * Math.sin(time * twinkleSpeed * 60 + phase));
