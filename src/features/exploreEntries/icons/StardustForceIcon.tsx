/*
 * Paints a glowing star on a canvas, surrounded by three turning arcs and 24 orbiting motes. Each
 * draw computes positions, sizes and opacities from the elapsed time alone; only the random
 * starting values of the motes are kept between draws. The painting order sets the layers:
 * background glow, arcs, motes, inner glow, then the star on top.
 */
import { useState } from 'react';
import { fade, fillDisc, fillGlow, strokeArc, withAlpha, withGlow } from '@/lib/canvas/paint';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { polar } from '@/lib/gestures/geometry';
import { randomAngle, randomBetween } from '@/lib/numbers';

const SKY_BLUE = '#8fd4ff';
/**
 * Converts elapsed time into frames of a nominal 60 per second, so the speed doesn't depend on how
 * often the canvas is drawn.
 */
const FRAMES_PER_MS = 60 / 1000;
const ARC_RADII_PX = [14, 20, 26];

const createMotes = () =>
  Array.from({ length: 24 }, () => ({
    angle: randomAngle(),
    orbitPx: randomBetween(12, 28),
    radiansPerFrame: randomBetween(0.008, 0.023),
    sizePx: randomBetween(0.4, 1.2),
    phase: randomAngle(),
  }));

export function StardustForceIcon() {
  // The initializer runs on mount and not on each render; new motes on a rerender would make them
  // jump.
  const [motes] = useState(createMotes);

  const { ref } = useCanvas({
    maxPixelRatio: 2,
    draw({ context, width, height, elapsedMs }) {
      const frames = elapsedMs * FRAMES_PER_MS;
      // Advances by 0.02 × 60 = 1.2 radians per second, so a full sine wave takes about 5.2
      // seconds.
      const time = 0.02 * frames;
      const center = { x: width / 2, y: height / 2 };
      context.clearRect(0, 0, width, height);
      fillGlow(context, center, 34, fade(SKY_BLUE, [0, 0.3], [1, 0]));

      // The middle arc turns against the other two. Opacity falls outwards but stays positive: the
      // outermost varies between 0.02 and 0.18.
      ARC_RADII_PX.forEach((radius, index) => {
        strokeArc(context, center, radius, {
          from: time * (index === 1 ? -0.5 : 0.5),
          sweep: 1.4 * Math.PI,
          color: withAlpha(SKY_BLUE, 0.2 - 0.05 * index + 0.08 * Math.sin(time + index)),
          width: 1.2 - 0.2 * index,
        });
      });
      for (const { angle, orbitPx, radiansPerFrame, sizePx, phase } of motes) {
        const place = polar(
          angle + radiansPerFrame * frames,
          orbitPx + 1.5 * Math.sin(2 * time + phase),
          center,
        );
        // Stays between 0.3 and 1, so a mote dims without vanishing. It scales both size and
        // opacity.
        const brightness = 0.3 + 0.7 * Math.abs(Math.sin(3 * time + phase));
        fillDisc(context, place, sizePx * brightness, withAlpha(SKY_BLUE, 0.4 * brightness));
      }

      const breath = Math.sin(time);
      fillGlow(context, center, 2.5 * (5 + breath), fade(SKY_BLUE, [0, 0.6], [1, 0]));
      context.font = `${(16 + 2 * breath).toFixed(1)}px serif`;
      context.textAlign = 'center';
      context.textBaseline = 'middle';
      context.fillStyle = withAlpha('#fff', 0.6 + 0.4 * Math.abs(Math.sin(1.5 * time)));
      withGlow(context, SKY_BLUE, 6 + 2 * breath, () => context.fillText('✦', center.x, center.y));
    },
  });

  return <canvas ref={ref} />;
}
