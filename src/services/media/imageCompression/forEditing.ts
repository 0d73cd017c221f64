import {
  decodeImage,
  drawScaled,
  encodeCanvas,
  fitInSquare,
  loadImageElement,
} from '@/lib/canvas/imageCanvas';

/** An image that the user picked, ready to be worked with. */
export interface CompressedImage {
  blob: Blob;
  width: number;
  height: number;
  mime: string;
  /** Already loaded from `blob`. */
  image: HTMLImageElement;
  /** A small JPEG; empty when none could be drawn. */
  thumbnailDataUrl: string;
}

interface CompressOptions {
  maxLongEdge?: number;
  quality?: number;
  mime?: string;
}

const THUMBNAIL_EDGE = 480;
const THUMBNAIL_QUALITY = 0.7;

export async function compressUploadImage(
  source: Blob | string,
  { maxLongEdge = 1920, quality = 0.78, mime = 'image/webp' }: CompressOptions = {},
): Promise<CompressedImage> {
  const original = await decodeImage(source, 'image_load_failed');
  if (!original.width || !original.height) throw new Error('invalid_image_dimensions');
  const size = fitInSquare(original, maxLongEdge);
  const canvas = drawScaled(original, size);
  if ('close' in original) original.close();
  if (!canvas) throw new Error('canvas_2d_unavailable');

  const { blob, type } = await encodeOrJpeg(canvas, mime, quality);
  const thumbnail = drawScaled(canvas, fitInSquare(size, THUMBNAIL_EDGE));
  return {
    blob,
    ...size,
    mime: type,
    image: await loadImageElement(blob, 'image_load_failed'),
    thumbnailDataUrl: thumbnail?.toDataURL('image/jpeg', THUMBNAIL_QUALITY) ?? '',
  };
}

/** Some web views can't encode WebP: they return nothing, or a PNG. */
async function encodeOrJpeg(
  canvas: HTMLCanvasElement,
  mime: string,
  quality: number,
): Promise<{ blob: Blob; type: string }> {
  const wanted = await encodeCanvas(canvas, mime, quality);
  if (wanted?.size && wanted.type === mime) return { blob: wanted, type: mime };
  const jpeg = await encodeCanvas(canvas, 'image/jpeg', quality);
  if (!jpeg?.size) throw new Error('canvas_to_blob_failed');
  return { blob: jpeg, type: 'image/jpeg' };
}
