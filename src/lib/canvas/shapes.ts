export const FULL_TURN = Math.PI * 2;

/** A radius below zero draws nothing. */
export function fillDisc(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  radius: number,
  fill: string | CanvasGradient,
): void {
  if (radius <= 0) return;
  context.beginPath();
  context.arc(x, y, radius, 0, FULL_TURN);
  context.fillStyle = fill;
  context.fill();
}
