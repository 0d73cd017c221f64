import { useEffect, useRef } from 'react';
import { fitCanvas, startCanvasLoop } from '@/lib/canvas/canvasLoop';
import { useTheme } from '@/state/theme';
import { scatterStars, startParticles, twinkle } from './stars';
import './StarfieldBackground.css';

/** The clock of the stars goes on by 0.012 in each frame of a usual display. */
const CLOCK_PER_MS = (0.012 * 60) / 1000;
/** They change so slowly that more would look the same, and every page with a sky would pay for it. */
const FRAMES_PER_SECOND = 10;

function startStarfield(canvas: HTMLCanvasElement): () => void {
  const context = canvas.getContext('2d');
  if (!context) return () => {};
  const stars = scatterStars(window.innerWidth, window.innerHeight);

  const resize = () => {
    const { devicePixelRatio: ratio = 1 } = window;
    fitCanvas(canvas, ratio);
    context.setTransform(ratio, 0, 0, ratio, 0, 0);
    context.fillStyle = 'rgb(180,215,255)';
  };
  const draw = (elapsedMs: number) => {
    context.clearRect(0, 0, window.innerWidth, window.innerHeight);
    for (const star of stars) {
      const opacity = twinkle(star, elapsedMs * CLOCK_PER_MS);
      if (opacity <= 0) continue;
      context.globalAlpha = opacity;
      context.beginPath();
      context.arc(star.x, star.y, star.radius, 0, 2 * Math.PI);
      context.fill();
    }
  };

  resize();
  window.addEventListener('resize', resize);
  const stopDrawing = startCanvasLoop({ draw, maxFps: FRAMES_PER_SECOND });
  return () => {
    stopDrawing();
    window.removeEventListener('resize', resize);
  };
}

export function StarfieldBackground() {
  const canvas = useRef<HTMLCanvasElement>(null);
  const { isSunMode } = useTheme();

  useEffect(() => (isSunMode ? undefined : startStarfield(canvas.current!)), [isSunMode]);
  useEffect(() => startParticles(), []);

  return <canvas id="bg-canvas" ref={canvas} />;
}
