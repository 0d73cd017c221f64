import { type Point, polar } from '@/lib/gestures/geometry';
import { randomAngle, randomBetween } from '@/lib/numbers';
import { times } from '../../model/motion';

export const PARTICLE_COUNT = 2600;
const MIN_LUMINANCE = 0.3;
const DISC_RADIUS = 0.22;

export interface DevelopParticle extends Point {
  /** In fractions of the layer. */
  base: Point;
  /** In fractions of the photo. */
  target: Point;
  phase: number;
  frequency: number;
  size: number;
  tone: 'amber' | 'cool';
}

/** Until they are given the photo's bright spots, they gather in a disc. */
export const createDevelopParticles = (): DevelopParticle[] =>
  times(PARTICLE_COUNT, () => ({
    x: 0,
    y: 0,
    base: { x: Math.random(), y: Math.random() },
    target: polar(randomAngle(), DISC_RADIUS * Math.sqrt(Math.random()), { x: 0.5, y: 0.5 }),
    phase: randomAngle(),
    frequency: randomBetween(0.5, 2),
    size: randomBetween(0.22, 0.82),
    tone: Math.random() < 0.35 ? 'amber' : 'cool',
  }));

/** The first index whose value exceeds `value`, in an ascending list. */
function bisect(sums: number[], value: number): number {
  let [low, high] = [0, sums.length - 1];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (sums[middle]! > value) high = middle;
    else low = middle + 1;
  }
  return low;
}

/** Random points, in fractions of the image, that prefer its bright pixels. None for a dark image. */
export function sampleImageTargets(
  { data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>,
  count: number,
): Point[] {
  let total = 0;
  const runningSums = times(width * height, (pixel) => {
    const red = 4 * pixel;
    const luminance = (0.299 * data[red]! + 0.587 * data[red + 1]! + 0.114 * data[red + 2]!) / 255;
    if (luminance >= MIN_LUMINANCE) total += luminance ** 1.5;
    return total;
  });
  if (total === 0) return [];

  return times(count, () => {
    const pixel = bisect(runningSums, Math.random() * total);
    return {
      x: ((pixel % width) + Math.random()) / width,
      y: (Math.floor(pixel / width) + Math.random()) / height,
    };
  });
}
