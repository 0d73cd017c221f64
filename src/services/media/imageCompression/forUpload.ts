import { within } from '@/lib/async/timeLimit';
import { decodeImage, drawScaled, encodeCanvas, fitInSquare } from '@/lib/canvas/imageCanvas';
import { i18next } from '@/texts/setup';

const LIMIT_MS = 5000;
const kilobytes = (blob: Blob): number => Math.round(blob.size / 1024);

/**
 * The image as a JPEG within the square, or the original file if that isn't smaller or takes too long.
 * Rejects for a file that can't be decoded.
 */
export async function compressImage(file: File, maxEdge = 1920, quality = 0.82): Promise<File> {
  if (!file.type.startsWith('image/') || file.type === 'image/gif') return file;
  const encoded = await within(LIMIT_MS, encodeWithin(file, maxEdge, quality), () => null);
  if (!encoded || encoded.size >= file.size) {
    console.log(`[compressImage] ${kilobytes(file)}KB → 保留原图`);
    return file;
  }
  console.log(`[compressImage] ${kilobytes(file)}KB → ${kilobytes(encoded)}KB`);
  return new File([encoded], file.name.replace(/\.\w+$/, '.jpg'), {
    type: 'image/jpeg',
    lastModified: Date.now(),
  });
}

async function encodeWithin(file: File, maxEdge: number, quality: number): Promise<Blob | null> {
  const image = await decodeImage(file, 'undecodable').catch(() => {
    throw new Error(i18next.t('error.image_unreadable', { ns: 'common' }));
  });
  // JPEG has no transparency: without a background, transparent areas would become black.
  const canvas = drawScaled(image, fitInSquare(image, maxEdge), '#fff');
  if ('close' in image) image.close();
  return canvas && encodeCanvas(canvas, 'image/jpeg', quality);
}
