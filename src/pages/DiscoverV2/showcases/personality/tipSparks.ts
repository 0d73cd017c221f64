/*
 * Creates, ages and draws the sparks at the tip of a pen. The sparks of one frame are appended to
 * a bounded list, `stepTipSparks` returns the list for the next frame, and the drawing reads
 * position, velocity and life from it. The caller keeps the list between frames.
 */
import { fillDisc, fillGlow, strokePolyline, withAlpha } from '@/lib/canvas/paint';
import { type Point, polar } from '@/lib/gestures/geometry';
import { randomBetween, randomSign } from '@/lib/numbers';
import { appendBounded, burnSparks, type Spark, times } from '../model/motion';

export interface TipSpark extends Spark {
  kind: 'core' | 'white' | 'violet';
}

const MAX_SPARKS = 150;
const WHITE = '#ffffff';
const LAVENDER = '#dccfff';
const VIOLET = '#a98bff';

/** In multiples of the spark's size. */
const STREAKS = {
  white: { color: WHITE, behind: 0.75, ahead: 2.5, width: 0.5 },
  violet: { color: VIOLET, behind: 0.44, ahead: 2.2, width: 0.45 },
};

/** Adds the sparks that the pen throws off in one frame, to both sides of its direction. */
export function throwTipSparks(sparks: TipSpark[], tip: Point, heading: number): TipSpark[] {
  // Spreading `tip` gives a spark its own coordinates. Its direction is a right angle to either
  // side of the heading, turned further by -32.4 to 75.6 degrees.
  const streaks = times<TipSpark>(randomBetween(8, 14), () => ({
    ...tip,
    kind: Math.random() < 0.55 ? 'white' : 'violet',
    velocity: polar(
      heading + (randomSign() * Math.PI) / 2 + randomBetween(-0.3, 0.7) * 0.6 * Math.PI,
      randomBetween(0.6, 2.8),
    ),
    life: 1,
    decay: randomBetween(0.03, 0.07),
    size: randomBetween(0.4, 1.6),
  }));
  // Without velocity the core stays where the pen was in this frame.
  const core: TipSpark = {
    ...tip,
    kind: 'core',
    velocity: { x: 0, y: 0 },
    life: 1,
    decay: randomBetween(0.06, 0.09),
    size: randomBetween(2.2, 3.7),
  };
  return appendBounded(sparks, [...streaks, core], MAX_SPARKS);
}

export const stepTipSparks = (sparks: TipSpark[]): TipSpark[] => burnSparks(sparks, { friction: 0.92 });

function drawCore(context: CanvasRenderingContext2D, center: Point, size: number): void {
  fillGlow(context, center, 2.5 * size, [
    [0, WHITE],
    [0.4, withAlpha(LAVENDER, 0.7)],
    [1, withAlpha(VIOLET, 0)],
  ]);
  for (const angle of [0, Math.PI / 2]) {
    // A negative length reaches to the opposite side, so the two angles give a cross with four
    // arms.
    const arms = [polar(angle, -3 * size, center), polar(angle, 3 * size, center)];
    strokePolyline(context, arms, { color: WHITE, width: 0.5 });
  }
}

export function drawTipSparks(context: CanvasRenderingContext2D, sparks: TipSpark[]): void {
  context.lineCap = 'round';
  for (const spark of sparks) {
    // Life scales both size and opacity, so a spark shrinks while it fades. Size 1.6 at life 0.5
    // gives a white streak 0.4 px wide, from 0.6 px behind the spark to 2 px ahead.
    const size = spark.size * spark.life;
    context.globalAlpha = spark.life;
    // A core has no direction to draw along, and `STREAKS` has no entry for it.
    if (spark.kind === 'core') {
      drawCore(context, spark, size);
      continue;
    }
    const { color, behind, ahead, width } = STREAKS[spark.kind];
    const heading = Math.atan2(spark.velocity.y, spark.velocity.x);
    const ends = [polar(heading, -behind * size, spark), polar(heading, ahead * size, spark)];
    strokePolyline(context, ends, { color, width: width * size });
    if (spark.kind === 'violet') fillDisc(context, spark, 1.2 * size, withAlpha(VIOLET, 0.25));
  }
}
