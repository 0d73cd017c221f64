import { useEffect, useRef, useState } from 'react';
import { whenIdle } from '@/lib/async/idle';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { randomAngle, randomBetween } from '@/lib/numbers';
import { useReducedMotion } from '@/lib/react/useReducedMotion';

const STAR_COUNT = 140;
const CLOCK_PER_MS = 0.0006;
/** A twinkle takes five seconds or more, and each frame repaints the whole screen. */
const FRAMES_PER_SECOND = 12;
/** Allocating a screen-sized canvas is slow, so the form is shown first. */
const AFTER_PAGE = { timeoutMs: 600, fallbackMs: 100 };

const createStar = () => ({
  x: Math.random(),
  y: Math.random(),
  radius: randomBetween(0.1, 0.7),
  opacity: randomBetween(0.03, 0.28),
  speed: randomBetween(0.4, 1.9),
  phase: randomAngle(),
});

/** The glow behind the stars never moves, so it is the canvas's background. */
export function BirthStarfield() {
  const [stars] = useState(() => Array.from({ length: STAR_COUNT }, createStar));
  const canvas = useRef<HTMLCanvasElement>(null);
  const { ref: attach } = useCanvas({
    animate: !useReducedMotion(),
    maxFps: FRAMES_PER_SECOND,
    maxPixelRatio: 2,
    palette: { star: ['--text', '#fff'] },
    draw({ context, width, height, palette, elapsedMs }) {
      context.clearRect(0, 0, width, height);
      context.fillStyle = palette.star;
      for (const { x, y, radius, opacity, speed, phase } of stars) {
        const twinkle = 0.4 + 0.6 * Math.sin(elapsedMs * CLOCK_PER_MS * speed + phase);
        // A negative alpha would be ignored, leaving that of the star before.
        context.globalAlpha = Math.max(0, opacity * twinkle);
        context.beginPath();
        context.arc(x * width, y * height, radius, 0, 2 * Math.PI);
        context.fill();
      }
    },
  });
  useEffect(() => whenIdle(() => attach(canvas.current), AFTER_PAGE), [attach]);
  return <canvas ref={canvas} className="birth-starfield" />;
}
