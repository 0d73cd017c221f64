import { createCanvas } from '@napi-rs/canvas';
import { openImage } from '../openImage';
import { mix, type Palette } from './palettes';

export type Tint = [dark: string, middle: string, light: string, strong: string];

const GRID = 24;
const COLOUR = '([0-9a-f]{6})';
const pattern = new RegExp(`tint-${COLOUR}-${COLOUR}-${COLOUR}-${COLOUR}`);

export const writeTint = (tint: Tint): string => ['tint', ...tint.map((colour) => colour.slice(1))].join('-');

export function readTint(seed: string): Tint | undefined {
  const found = pattern.exec(seed);
  return found ? (found.slice(1).map((colour) => `#${colour}`) as Tint) : undefined;
}

/** The colours of an image; null when it can't be read. */
export async function tintOf(bytes: Uint8Array): Promise<Tint | null> {
  const image = await openImage(bytes);
  if (!image) return null;
  const ctx = createCanvas(GRID, GRID).getContext('2d');
  ctx.drawImage(image, 0, 0, GRID, GRID);
  const { data } = ctx.getImageData(0, 0, GRID, GRID);
  const pixels = Array.from({ length: GRID * GRID }, (_, pixel) => [
    ...data.subarray(pixel * 4, pixel * 4 + 3),
  ]);
  const brightness = (pixel: number[]) => pixel[0]! * 0.3 + pixel[1]! * 0.59 + pixel[2]! * 0.11;
  const saturation = (pixel: number[]) => Math.max(...pixel) - Math.min(...pixel);
  const average = (some: number[][]) =>
    `#${[0, 1, 2]
      .map((channel) =>
        Math.round(some.reduce((sum, pixel) => sum + pixel[channel]!, 0) / some.length)
          .toString(16)
          .padStart(2, '0'),
      )
      .join('')}`;
  const sorted = pixels.toSorted((a, b) => brightness(a) - brightness(b));
  const part = (from: number, to: number) => average(sorted.slice(from * sorted.length, to * sorted.length));
  const strongest = pixels.toSorted((a, b) => saturation(b) - saturation(a)).slice(0, 30);
  return [part(0, 0.15), part(0.4, 0.6), part(0.85, 1), average(strongest)];
}

export function paletteOf([dark, middle, light, strong]: Tint, { from }: Palette): Palette {
  const shade = mix(dark, '#10121c', 0.25);
  return {
    sky: [mix(middle, shade, 0.45), middle, mix(middle, light, 0.75)],
    light: mix(light, '#fffaf0', 0.6),
    far: mix(middle, shade, 0.25),
    mid: mix(middle, shade, 0.6),
    near: shade,
    accent: strong,
    second: mix(strong, light, 0.5),
    from,
    isDark: false,
  };
}
