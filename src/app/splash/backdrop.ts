import { fitCanvas } from '@/lib/canvas/canvasLoop';
import type { SplashStar } from './particles';
import { type SplashWave, splashWaveConfig } from './waves';

/** Everything that is drawn once for each window size and only copied in each frame. */
export interface Backdrop {
  width: number;
  height: number;
  centreX: number;
  centreY: number;
  image: HTMLCanvasElement;
  /** The colours of each wave's line and of its glow. */
  lines: CanvasGradient[];
  glows: CanvasGradient[];
}

function acrossWindow(
  context: CanvasRenderingContext2D,
  width: number,
  rgb: string,
  stops: [place: number, opacity: number][],
): CanvasGradient {
  const gradient = context.createLinearGradient(0, 0, width, 0);
  for (const [place, opacity] of stops) gradient.addColorStop(place, `rgba(${rgb},${opacity})`);
  return gradient;
}

const lineColours = (context: CanvasRenderingContext2D, width: number, { r, g, b, alpha }: SplashWave) =>
  acrossWindow(context, width, `${r},${g},${b}`, [
    [0, 0],
    [0.2, alpha * 0.5],
    [0.5, alpha],
    [0.8, alpha * 0.5],
    [1, 0],
  ]);

const glowColours = (context: CanvasRenderingContext2D, width: number, { glowRgb, alpha }: SplashWave) =>
  acrossWindow(context, width, glowRgb, [
    [0, 0],
    [0.25, alpha * 0.7],
    [0.5, alpha],
    [0.75, alpha * 0.7],
    [1, 0],
  ]);

export function buildBackdrop(
  context: CanvasRenderingContext2D,
  pixelRatio: number,
  stars: readonly SplashStar[],
): Backdrop {
  const { innerWidth: width, innerHeight: height } = window;
  const { canvas } = context;
  fitCanvas(canvas, pixelRatio);
  // Resizing a canvas resets its context.
  context.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0);
  context.imageSmoothingEnabled = true;
  context.imageSmoothingQuality = 'high';
  context.lineCap = 'round';
  context.lineJoin = 'round';

  const centreX = width / 2;
  const centreY = height * 0.47;
  const image = document.createElement('canvas');
  image.width = canvas.width;
  image.height = canvas.height;
  const still = image.getContext('2d');
  if (still) {
    still.scale(pixelRatio, pixelRatio);
    const radius = 0.75 * Math.max(width, height);
    const ground = still.createRadialGradient(centreX, centreY, 0, centreX, centreY, radius);
    splashWaveConfig.bgColors.forEach((colour, index) => {
      ground.addColorStop(index / 2, colour);
    });
    still.fillStyle = ground;
    still.fillRect(0, 0, width, height);
    for (const { x, y, r, a } of stars) {
      still.fillStyle = `rgba(${splashWaveConfig.starRgb},${a * 0.65})`;
      still.beginPath();
      still.arc(centreX + (x * width) / 2, height / 2 + (y * height) / 2, Math.max(0.01, r), 0, 2 * Math.PI);
      still.fill();
    }
  }
  return {
    width,
    height,
    centreX,
    centreY,
    image,
    lines: splashWaveConfig.waves.map((wave) => lineColours(context, width, wave)),
    glows: splashWaveConfig.waves.map((wave) => glowColours(context, width, wave)),
  };
}
