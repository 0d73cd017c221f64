/*
 * Reads an image's pixels at grid resolution and passes them on to become point data. The browser
 * does the resampling by drawing the chosen box onto a canvas with one pixel per grid cell.
 * Missing sizes or a missing 2D context lead to an empty cloud.
 */
import { cloudFromSamples, emptyCloud, type Grid, gridFor, type ParticleCloud } from '../model/cloud';
import type { CropBox } from '../model/crop';
import { isGridAligned, withDefaultParams } from '../model/params';
import type { ParticleImage } from '../model/particleImage';

function sample(source: CanvasImageSource, { x, y, w, h }: CropBox, { columns, rows }: Grid) {
  const canvas = Object.assign(document.createElement('canvas'), { width: columns, height: rows });
  const context = canvas.getContext('2d', { willReadFrequently: true });
  context?.drawImage(source, x, y, w, h, 0, 0, columns, rows);
  return context?.getImageData(0, 0, columns, rows).data;
}

/** Samples the image, or its crop, on a grid with `density` cells along the long side. */
export function buildParticleCloud(image: ParticleImage, density: number): ParticleCloud {
  const { img, maskCanvas, bbox, params } = image;
  const isCropped = Boolean(maskCanvas && bbox);
  const box = maskCanvas && bbox ? bbox : { x: 0, y: 0, w: img.naturalWidth, h: img.naturalHeight };
  // Written as a negation so that NaN is rejected along with zero and negative sizes.
  if (!(box.w > 0 && box.h > 0)) return emptyCloud();

  const aspect = box.w / box.h;
  const grid = gridFor(aspect, density);
  const pixels = sample(img, box, grid);
  if (!pixels) return emptyCloud();
  // The same box and grid make each mask pixel line up with the image pixel at the same index.
  const maskPixels = maskCanvas && bbox ? sample(maskCanvas, box, grid) : undefined;
  const isAligned = isGridAligned(withDefaultParams(params));
  return cloudFromSamples({ ...grid, aspect, pixels, maskPixels, isCropped }, density, isAligned);
}
