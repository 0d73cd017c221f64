import type { SKRSContext2D } from '@napi-rs/canvas';
import { paint } from './painting/paint';
import type { Size } from './ratios';

export const imageTypes = { jpg: 'image/jpeg', png: 'image/png' };

export type ImageExtension = keyof typeof imageTypes;

const JPEG_QUALITY = 88;

/** Only the painting takes the server's thread; the encoder has its own. */
export async function encodeImage(
  { canvas }: SKRSContext2D,
  extension: ImageExtension = 'jpg',
): Promise<Uint8Array<ArrayBuffer>> {
  return new Uint8Array(
    await (extension === 'png' ? canvas.encode('png') : canvas.encode('jpeg', JPEG_QUALITY)),
  );
}

export const drawImage = (seed: string, size: Size, title?: string, extension?: ImageExtension) =>
  encodeImage(paint(seed, size, title), extension);
