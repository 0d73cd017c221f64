import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { openImage } from './openImage';
import { paint } from './painting/paint';
import { paintAvatar, paintLookSheet } from './painting/portraits';
import { repaint } from './painting/repaint';
import type { Size } from './ratios';

export const imageTypes = { jpg: 'image/jpeg', png: 'image/png' };

export type ImageExtension = keyof typeof imageTypes;

const JPEG_QUALITY = 88;

export const encodeImage = (canvas: Canvas, extension: ImageExtension): Uint8Array<ArrayBuffer> =>
  new Uint8Array(
    extension === 'png' ? canvas.toBuffer('image/png') : canvas.toBuffer('image/jpeg', JPEG_QUALITY),
  );

/** The ratio of an image, as `imageSize` takes it; null if it can't be read. */
export async function ratioOf(bytes: Uint8Array): Promise<string | null> {
  const image = await openImage(bytes);
  return image && `${image.width}:${image.height}`;
}

/**
 * The image in a smaller width; null if it can't be read. Like the hosted backend, it cuts a strip of full height out of
 * the middle unless the whole image is wanted.
 */
export async function resizeImage(
  bytes: Uint8Array,
  maxWidth: number,
  isWhole: boolean,
  extension: ImageExtension,
): Promise<Uint8Array<ArrayBuffer> | null> {
  const image = await openImage(bytes);
  if (!image) return null;
  const width = Math.min(maxWidth, image.width);
  const scale = isWhole ? width / image.width : 1;
  const canvas = createCanvas(width, Math.max(1, Math.round(image.height * scale)));
  const shownWidth = image.width * scale;
  canvas.getContext('2d').drawImage(image, (width - shownWidth) / 2, 0, shownWidth, canvas.height);
  return encodeImage(canvas, extension);
}

export const drawImage = (seed: string, size: Size, extension: ImageExtension, title?: string) =>
  encodeImage(paint(seed, size, title).canvas, extension);

/** A filmed scene with the given pictures of its place and main characters. Those that can't be read are left out. */
export async function drawFrame(
  seed: string,
  size: Size,
  extension: ImageExtension,
  place: Uint8Array | undefined,
  leads: (Uint8Array | undefined)[],
  title?: string,
): Promise<Uint8Array<ArrayBuffer>> {
  const [placeImage, ...leadImages] = await Promise.all(
    [place, ...leads].map((bytes) => (bytes ? openImage(bytes) : null)),
  );
  const pictures = { place: placeImage, leads: leadImages.filter((image) => image !== null) };
  return encodeImage(paint(seed, size, title, pictures).canvas, extension);
}

/** Falls back to the seed's own scene if the image can't be read. */
export async function redrawImage(
  bytes: Uint8Array,
  seed: string,
  size: Size,
  extension: ImageExtension,
  title?: string,
): Promise<Uint8Array<ArrayBuffer>> {
  const image = await openImage(bytes);
  return image
    ? encodeImage(repaint(image, seed, size, title).canvas, extension)
    : drawImage(seed, size, extension, title);
}

export const drawAvatar = (seed: string, edge: number, extension: ImageExtension) =>
  encodeImage(paintAvatar(seed, edge).canvas, extension);

export const drawLookSheet = (seed: string, extension: ImageExtension) =>
  encodeImage(paintLookSheet(seed).canvas, extension);
