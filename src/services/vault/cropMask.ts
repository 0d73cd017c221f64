/*
 * Paints a lasso onto a canvas of the given size, white inside and black outside, and adds the box
 * that encloses it. Without a usable polygon or a 2D context, both parts are null.
 */
import { type CropPoint, isPolygon, widenedCropBox } from '@/features/particles/model/crop';
import type { CropMask } from '@/features/particles/model/particleImage';

/**
 * One object shared by all calls that yield no mask, so it must not be changed.
 */
export const NO_CROP: Readonly<CropMask> = { maskCanvas: null, bbox: null };

/**
 * Turns a lasso polygon into a mask. Areas that the lasso encloses twice become holes (the even-odd rule).
 */
export function buildCropMask(
  width: number,
  height: number,
  points: readonly CropPoint[] | null | undefined,
): CropMask {
  if (!isPolygon(points)) return NO_CROP;
  const maskCanvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = maskCanvas.getContext('2d', { willReadFrequently: true });
  if (!context) return NO_CROP;

  context.fillStyle = 'black';
  context.fillRect(0, 0, width, height);
  // On an empty path the first lineTo only sets the starting point.
  for (const { x, y } of points) context.lineTo(x, y);
  context.closePath();
  context.fillStyle = 'white';
  context.fill('evenodd');
  return { maskCanvas, bbox: widenedCropBox(width, height, points) };
}
