import { nearestPaletteColor } from './palette';
import { copyRaster, luma, OPAQUE_ALPHA, type Raster, type Rgb, toByte, writeColor } from './raster';

const MID_LEVEL = 128;

/** Changes the bytes in place. Each setting runs from -100 to 100; nothing is clamped before the last step. */
export function adjustColors(
  data: Uint8ClampedArray,
  brightness: number,
  contrast: number,
  saturation: number,
): void {
  const contrastFactor = (contrast + 100) / 100;
  const saturationFactor = (saturation + 100) / 100;
  const level = (value: number) => (value + brightness - MID_LEVEL) * contrastFactor + MID_LEVEL;
  for (let offset = 0; offset < data.length; offset += 4) {
    const red = level(data[offset]!);
    const green = level(data[offset + 1]!);
    const blue = level(data[offset + 2]!);
    const grey = luma(red, green, blue);
    data[offset] = toByte(grey + (red - grey) * saturationFactor);
    data[offset + 1] = toByte(grey + (green - grey) * saturationFactor);
    data[offset + 2] = toByte(grey + (blue - grey) * saturationFactor);
  }
}

/** Transparent pixels keep their colour. */
export function mapToPalette(image: Raster, palette: Rgb[]): Raster {
  const mapped = copyRaster(image);
  const { data } = mapped;
  for (let offset = 0; offset < data.length; offset += 4) {
    if (data[offset + 3]! < OPAQUE_ALPHA) continue;
    writeColor(
      data,
      offset,
      nearestPaletteColor(data[offset]!, data[offset + 1]!, data[offset + 2]!, palette),
    );
  }
  return mapped;
}

/** Maps every pixel, and passes its colour error on to the neighbours that are mapped after it. */
export function floydSteinbergDither(image: Raster, palette: Rgb[]): Raster {
  const mapped = copyRaster(image);
  const { data, width, height } = mapped;
  const errors = new Float32Array(width * height * 3);
  const wanted: Rgb = [0, 0, 0];

  function spread(x: number, y: number, taken: Rgb, share: number): void {
    if (x < 0 || x >= width || y >= height) return;
    for (let channel = 0; channel < 3; channel++) {
      errors[(y * width + x) * 3 + channel]! += (wanted[channel]! - taken[channel]!) * share;
    }
  }

  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const pixel = y * width + x;
      for (let channel = 0; channel < 3; channel++) {
        wanted[channel] = toByte(data[pixel * 4 + channel]! + errors[pixel * 3 + channel]!);
      }
      const taken = nearestPaletteColor(wanted[0], wanted[1], wanted[2], palette);
      writeColor(data, pixel * 4, taken);
      spread(x + 1, y, taken, 7 / 16);
      spread(x - 1, y + 1, taken, 3 / 16);
      spread(x, y + 1, taken, 5 / 16);
      spread(x + 1, y + 1, taken, 1 / 16);
    }
  }
  return mapped;
}

/** One byte per pixel: 1 on an edge. The border has no edges. */
export function sobelEdgeMask({ data, width, height }: Raster, threshold = 40): Uint8Array {
  const lumas = new Float64Array(width * height);
  for (let pixel = 0; pixel < lumas.length; pixel++) {
    lumas[pixel] = luma(data[pixel * 4]!, data[pixel * 4 + 1]!, data[pixel * 4 + 2]!);
  }
  /** Three pixels in a line, the middle one counted twice. */
  const line = (middle: number, step: number) =>
    lumas[middle - step]! + 2 * lumas[middle]! + lumas[middle + step]!;

  const mask = new Uint8Array(width * height);
  for (let y = 1; y < height - 1; y++) {
    for (let x = 1; x < width - 1; x++) {
      const pixel = y * width + x;
      const gx = line(pixel + 1, width) - line(pixel - 1, width);
      const gy = line(pixel + width, 1) - line(pixel - width, 1);
      if (Math.sqrt(gx * gx + gy * gy) > threshold) mask[pixel] = 1;
    }
  }
  return mask;
}
