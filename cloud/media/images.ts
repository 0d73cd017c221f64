import { paletteOf } from './clips/catalogue';
import type { Colour } from './colours';
import { encodePng } from './png';
import type { Size } from './ratios';
import { createScene, type Scene } from './scenes';

/** The share of a portrait image's extra height that goes to the sky. */
const SKY_SHARE = 0.65;

/** Maps pixels onto the scene without distortion: wide images show more to the sides, tall ones more sky. */
export function frameScene(scene: Scene, { width, height }: Size): (column: number, row: number) => Colour {
  const pixelsPerUnit = width >= height ? height : Math.sqrt(width * height);
  const left = (1 - width / pixelsPerUnit) / 2;
  const top = (1 - height / pixelsPerUnit) * SKY_SHARE;
  return (column, row) => scene(left + column / pixelsPerUnit, top + row / pixelsPerUnit);
}

export const drawImage = (seed: string, size: Size): Uint8Array<ArrayBuffer> =>
  encodePng(size.width, size.height, frameScene(createScene(seed, { palette: paletteOf(seed) }), size));
