import { contextOf, drawPixelCells, resize } from './cells';
import { adjustColors, floydSteinbergDither, mapToPalette, sobelEdgeMask } from './filters';
import { medianCutPalette, samplePixels } from './palette';
import { PIXEL_PALETTES, type PixelArtParams } from './params';
import { parseHexColor } from './raster';

export type SourceImage = ImageBitmap | HTMLImageElement;

export interface PixelArtJob {
  image: SourceImage;
  outputCanvas: HTMLCanvasElement;
  /** A scratch canvas that is never shown. */
  processCanvas: HTMLCanvasElement;
  params: PixelArtParams;
  /** The width of the screen, for a preview; its cells need no more pixels than that. An export has none. */
  shownWidth?: number;
}

export interface PixelArtResult {
  originalWidth: number;
  originalHeight: number;
  gridWidth: number;
  gridHeight: number;
  paletteSize: number;
  /** Whether the output has only one pixel per cell: plain squares are shown enlarged, without smoothing. */
  isPlain: boolean;
  elapsedMs: number;
}

/** Shrinks the image to one pixel per cell, so that every filter works on the small grid only. */
export function renderPixelArt({
  image,
  outputCanvas,
  processCanvas,
  params,
  shownWidth,
}: PixelArtJob): PixelArtResult {
  const startedAt = performance.now();
  const work = contextOf(processCanvas, { willReadFrequently: true });
  const output = contextOf(outputCanvas);

  const { width: originalWidth, height: originalHeight } = image;
  const gridWidth = Math.max(1, Math.floor(originalWidth / params.pixelSize));
  const gridHeight = Math.max(1, Math.floor(originalHeight / params.pixelSize));
  resize(work, gridWidth, gridHeight);
  work.imageSmoothingQuality = 'high';
  work.drawImage(image, 0, 0, gridWidth, gridHeight);
  const grid = work.getImageData(0, 0, gridWidth, gridHeight);

  adjustColors(grid.data, params.brightness, params.contrast, params.saturation);
  const palette =
    params.preset === 'free'
      ? medianCutPalette(samplePixels(grid), params.colorCount)
      : PIXEL_PALETTES[params.preset].map(parseHexColor);
  const mapped = (params.dithering ? floydSteinbergDither : mapToPalette)(grid, palette);
  const isPlain = params.shape === 'square' && !params.showGrid;
  const sharpSize = isPlain ? 1 : Math.max(1, Math.round((shownWidth ?? 0) / gridWidth));
  const shownSize = shownWidth && Math.min(sharpSize, params.pixelSize);
  drawPixelCells(output, mapped, params.edgeDetect ? sobelEdgeMask(mapped) : null, params, shownSize);

  const elapsedMs = Math.trunc(performance.now() - startedAt);
  return {
    originalWidth,
    originalHeight,
    gridWidth,
    gridHeight,
    paletteSize: palette.length,
    isPlain,
    elapsedMs,
  };
}
