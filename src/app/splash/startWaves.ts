import { startCanvasLoop } from '@/lib/canvas/canvasLoop';
import { buildBackdrop } from './backdrop';
import { drawFrame } from './drawFrame';
import { DrawingPace } from './drawingPace';
import { makeParticles, makeStars } from './particles';

/**
 * At 90 Hz, every second frame comes exactly after the shortest time. Without this tolerance, some would be
 * drawn a frame late.
 */
const DISPLAY_JITTER_MS = 1;

const openContext = (canvas: HTMLCanvasElement): CanvasRenderingContext2D | null =>
  canvas.getContext('2d', { alpha: false, desynchronized: true }) ??
  canvas.getContext('2d', { alpha: false }) ??
  canvas.getContext('2d');

/** Draws the waves until the returned function is called. Does nothing if there is no canvas context. */
export function startWaves(canvas: HTMLCanvasElement): () => void {
  const context = openContext(canvas);
  if (!context) return () => {};

  const particles = makeParticles();
  const stars = makeStars();
  const pace = new DrawingPace(window.devicePixelRatio);
  let backdrop = buildBackdrop(context, pace.pixelRatio, stars);
  let drawnAtMs: number | null = null;

  const resize = () => {
    backdrop = buildBackdrop(context, pace.pixelRatio, stars);
    drawnAtMs = null;
  };
  window.addEventListener('resize', resize);

  const stopDrawing = startCanvasLoop({
    draw(elapsedMs) {
      if (drawnAtMs !== null) {
        const gapMs = elapsedMs - drawnAtMs;
        if (gapMs < pace.frameMs - DISPLAY_JITTER_MS) return;
        if (pace.note(gapMs)) resize();
      }
      drawnAtMs = elapsedMs;
      drawFrame(context, backdrop, particles, elapsedMs);
    },
  });
  return () => {
    stopDrawing();
    window.removeEventListener('resize', resize);
  };
}
