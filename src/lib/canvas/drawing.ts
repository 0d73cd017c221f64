/** Sizes the buffer for the screen's pixel ratio, which also clears it; one unit is then one CSS pixel. */
export function setupCanvas(
  canvas: HTMLCanvasElement,
  width: number,
  height: number,
): CanvasRenderingContext2D | null {
  const ratio = window.devicePixelRatio || 1;
  canvas.width = Math.round(width * ratio);
  canvas.height = Math.round(height * ratio);
  const context = canvas.getContext('2d');
  context?.scale(ratio, ratio);
  return context;
}

export function strokeLine(
  context: CanvasRenderingContext2D,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
): void {
  context.beginPath();
  context.moveTo(x1, y1);
  context.lineTo(x2, y2);
  context.stroke();
}

/** A polyline of `steps` segments through `pointAt(t)`, with t from 0 to 1. */
export function sampledPath(steps: number, pointAt: (t: number) => [x: number, y: number]): Path2D {
  const path = new Path2D();
  for (let step = 0; step <= steps; step++) path.lineTo(...pointAt(step / steps));
  return path;
}
