import { fitCanvas, startCanvasLoop } from './canvasLoop';
import { type PaletteSource, readPalette, watchTheme } from './palette';

/** The context is scaled, so everything is drawn in CSS pixels. */
export interface CanvasFrame<Color extends string = never> {
  context: CanvasRenderingContext2D;
  width: number;
  height: number;
  pixelRatio: number;
  palette: Record<Color, string>;
  /** Time spent animating, without the time for which the scene was paused or hidden. */
  elapsedMs: number;
  /** Time since the previous frame; 0 for a repaint. */
  deltaMs: number;
}

export interface CanvasSceneOptions<Color extends string = never> {
  /** The canvas is not cleared first. */
  draw(frame: CanvasFrame<Color>): void;
  /** Before the first frame, and whenever the size has changed. */
  onResize?(frame: CanvasFrame<Color>): void;
  palette?: PaletteSource<Color>;
  maxPixelRatio?: number;
  maxFps?: number;
  /** Caps `deltaMs`, so that a simulation doesn't jump ahead after a stall. */
  maxDeltaMs?: number;
}

export interface CanvasScene {
  /** A still scene is painted only when its size or the theme changes, or on `redraw`. */
  setAnimating(isAnimating: boolean): void;
  redraw(): void;
  dispose(): void;
}

/**
 * Keeps a 2D canvas at the size of its box, which the styles must set, and repaints it when the theme
 * changes. The animation pauses while the page is hidden or the canvas is off screen.
 */
export function createCanvasScene<Color extends string = never>(
  canvas: HTMLCanvasElement,
  options: CanvasSceneOptions<Color>,
): CanvasScene | null {
  const context = canvas.getContext('2d');
  if (!context) return null;
  const { maxFps, maxPixelRatio = Infinity, maxDeltaMs = Infinity } = options;
  const currentPalette = () => readPalette(canvas, options.palette ?? ({} as PaletteSource<Color>));
  const frame = {
    context,
    width: 0,
    height: 0,
    pixelRatio: 1,
    palette: currentPalette(),
    elapsedMs: 0,
    deltaMs: 0,
  };
  let isAnimating = false;
  let isOnScreen = true;
  let stopLoop: (() => void) | null = null;

  function paint(deltaMs = 0): void {
    if (frame.width === 0 || frame.height === 0) return;
    frame.deltaMs = deltaMs;
    frame.elapsedMs += deltaMs;
    options.draw(frame);
  }

  function resize(): void {
    const { clientWidth: width, clientHeight: height } = canvas;
    const pixelRatio = Math.min(window.devicePixelRatio || 1, maxPixelRatio);
    if (width === frame.width && height === frame.height && pixelRatio === frame.pixelRatio) return;
    Object.assign(frame, { width, height, pixelRatio, deltaMs: 0 });
    if (width === 0 || height === 0) return;
    fitCanvas(canvas, pixelRatio);
    frame.context.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0);
    options.onResize?.(frame);
    paint();
  }

  function syncLoop(): void {
    if (isAnimating && isOnScreen) {
      stopLoop ??= startCanvasLoop({ maxFps, draw: (_, deltaMs) => paint(Math.min(deltaMs, maxDeltaMs)) });
    } else {
      stopLoop?.();
      stopLoop = null;
    }
  }

  const sizes = new ResizeObserver(resize);
  const visibility = new IntersectionObserver((entries) => {
    isOnScreen = entries.at(-1)?.isIntersecting ?? true;
    syncLoop();
  });
  const unwatchTheme = watchTheme(() => {
    frame.palette = currentPalette();
    paint();
  });
  sizes.observe(canvas);
  visibility.observe(canvas);
  resize();

  return {
    setAnimating(wanted) {
      isAnimating = wanted;
      syncLoop();
    },
    redraw: () => paint(),
    dispose() {
      isAnimating = false;
      syncLoop();
      sizes.disconnect();
      visibility.disconnect();
      unwatchTheme();
    },
  };
}
