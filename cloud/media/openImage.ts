import { type Image, loadImage } from '@napi-rs/canvas';

/** The first bytes of JPEG, PNG, GIF, BMP, WebP, AVIF and HEIC. */
const BITMAP = /^(?:\xff\xd8\xff|\x89PNG|GIF8|BM|RIFF.{4}WEBP|\0.{3}ftyp)/s;

/** Null if the image can't be read, or is a vector graphic: a small one can take hours to draw. */
export async function openImage(bytes: Uint8Array): Promise<Image | null> {
  const start = Buffer.from(bytes.subarray(0, 12)).toString('latin1');
  return BITMAP.test(start) ? loadImage(bytes).catch(() => null) : null;
}
