export interface CanvasLoopOptions {
  /** Frames a second at the most; the display's own rate when absent. */
  maxFps?: number;
  /** Draws one frame. `elapsedMs` counts from the start, without the time spent hidden. */
  draw(elapsedMs: number, sinceLastMs: number): void;
}

/** Calls `draw` for every frame while the page is visible. Returns a cleanup function. */
export function startCanvasLoop({ maxFps, draw }: CanvasLoopOptions): () => void {
  let frame = 0;
  let last: number | null = null;
  let elapsedMs = 0;

  const step = (now: number) => {
    frame = requestAnimationFrame(step);
    if (last === null) last = now;
    const sinceLastMs = now - last;
    // Half a display frame of tolerance keeps a 30 fps loop from falling to 20 on a 60 Hz display.
    if (maxFps && sinceLastMs < 1000 / maxFps - 8) return;
    last = now;
    elapsedMs += sinceLastMs;
    draw(elapsedMs, sinceLastMs);
  };
  const onVisibility = () => {
    cancelAnimationFrame(frame);
    last = null;
    if (!document.hidden) frame = requestAnimationFrame(step);
  };

  document.addEventListener('visibilitychange', onVisibility);
  onVisibility();
  return () => {
    cancelAnimationFrame(frame);
    document.removeEventListener('visibilitychange', onVisibility);
  };
}

/**
 * Sets the canvas's buffer to the size of its box at this pixel ratio. Returns true if that changed the size,
 * which clears the canvas.
 */
export function fitCanvas(canvas: HTMLCanvasElement, pixelRatio: number): boolean {
  const width = Math.max(1, Math.round(canvas.clientWidth * pixelRatio));
  const height = Math.max(1, Math.round(canvas.clientHeight * pixelRatio));
  if (canvas.width === width && canvas.height === height) return false;
  canvas.width = width;
  canvas.height = height;
  return true;
}
