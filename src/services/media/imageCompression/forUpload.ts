import { within } from '@/lib/async/timeLimit';
import { drawScaled, encodeCanvas, fitInSquare, loadImageElement } from '@/lib/canvas/imageCanvas';

const LIMIT_MS = 5000;
const kilobytes = (blob: Blob): number => Math.round(blob.size / 1024);

/**
 * The image as a JPEG within the square, or the given file where that saves nothing, fails, or takes too
 * long: an upload never fails for it.
 */
export async function compressImage(file: File, maxEdge = 1920, quality = 0.82): Promise<File> {
  if (!file.type.startsWith('image/') || file.type === 'image/gif') return file;
  try {
    const encoded = await within(LIMIT_MS, encodeWithin(file, maxEdge, quality), () => {
      throw new Error('compress_timeout');
    });
    if (!encoded) return file;
    if (encoded.size >= file.size) {
      console.log(`[compressImage] ${kilobytes(file)}KB → 保留原图（已最优）`);
      return file;
    }
    console.log(`[compressImage] ${kilobytes(file)}KB → ${kilobytes(encoded)}KB`);
    return new File([encoded], file.name.replace(/\.\w+$/, '.jpg'), {
      type: 'image/jpeg',
      lastModified: Date.now(),
    });
  } catch (error) {
    console.warn('[compressImage] skipped:', error instanceof Error ? error.message : error);
    return file;
  }
}

async function encodeWithin(file: File, maxEdge: number, quality: number): Promise<Blob | null> {
  const image =
    typeof createImageBitmap === 'function'
      ? await createImageBitmap(file)
      : await loadImageElement(file, 'img_load_failed');
  const canvas = drawScaled(image, fitInSquare(image, maxEdge));
  if ('close' in image) image.close();
  return canvas && encodeCanvas(canvas, 'image/jpeg', quality);
}
