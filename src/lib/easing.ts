import { clamp } from './numbers';

/** Maps progress to eased progress, both from 0 to 1. Progress beyond that range counts as its end. */
export type Easing = (progress: number) => number;

const BISECTIONS = 20;

export const smoothstep: Easing = (progress) => {
  const t = clamp(progress, 0, 1);
  return t * t * (3 - 2 * t);
};

export const easeOutCubic: Easing = (progress) => 1 - (1 - clamp(progress, 0, 1)) ** 3;

/** The curve of `cubic-bezier()` in style sheets. */
export function cubicBezier(x1: number, y1: number, x2: number, y2: number): Easing {
  const at = (t: number, first: number, second: number) =>
    3 * (1 - t) * t * ((1 - t) * first + t * second) + t ** 3;

  return (progress) => {
    let [low, high] = [0, 1];
    for (let i = 0; i < BISECTIONS; i++) {
      const middle = (low + high) / 2;
      if (at(middle, x1, x2) < progress) low = middle;
      else high = middle;
    }
    return at(low, y1, y2);
  };
}
