import { clamp } from '@/lib/numbers';

/** Four bytes per pixel (RGBA), rows from the top, as in a canvas. */
export interface Raster {
  data: Uint8ClampedArray;
  width: number;
  height: number;
}

export type Rgb = [red: number, green: number, blue: number];

/** Pixels with less alpha count as transparent. */
export const OPAQUE_ALPHA = 128;

export const copyRaster = ({ data, width, height }: Raster): Raster => ({
  data: data.slice(),
  width,
  height,
});

export const luma = (red: number, green: number, blue: number): number =>
  0.299 * red + 0.587 * green + 0.114 * blue;

/** Truncates, where a clamped array would round. */
export const toByte = (value: number): number => clamp(Math.trunc(value), 0, 255);

export function writeColor(data: Uint8ClampedArray, offset: number, color: Rgb): void {
  data[offset] = color[0];
  data[offset + 1] = color[1];
  data[offset + 2] = color[2];
}

export function parseHexColor(hex: string): Rgb {
  const channel = (start: number) => Number.parseInt(hex.slice(start, start + 2), 16);
  return [channel(1), channel(3), channel(5)];
}
