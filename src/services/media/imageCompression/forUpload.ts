import { within } from '@/lib/async/timeLimit';
import { decodeImage, drawScaled, encodeCanvas, fitInSquare } from '@/lib/canvas/imageCanvas';
import { i18next } from '@/texts/setup';

const LIMIT_MS = 5000;
const unreadable = () => new Error(i18next.t('error.image_unreadable', { ns: 'common' }));
const kilobytes = (blob: Blob): number => Math.round(blob.size / 1024);

/** The types that every browser shows. Phones also hand over HEIC and others. */
const SHOWN_EVERYWHERE = ['image/jpeg', 'image/png', 'image/webp', 'image/gif'];

/**
 * The image as a JPEG within the square. If that isn't smaller or takes too long, a file that every browser shows stays
 * as it is. Rejects for a file that can't be decoded.
 */
export async function compressImage(file: File, maxEdge = 1920, quality = 0.82): Promise<File> {
  if (file.type === 'image/gif') return file;
  const canStay = SHOWN_EVERYWHERE.includes(file.type);
  const encoding = encodeWithin(file, maxEdge, quality);
  const encoded = canStay ? await within(LIMIT_MS, encoding, () => null) : await encoding;
  if (canStay && (!encoded || encoded.size >= file.size)) {
    console.log(`[compressImage] ${kilobytes(file)}KB → 保留原图`);
    return file;
  }
  if (!encoded) throw unreadable();
  console.log(`[compressImage] ${kilobytes(file)}KB → ${kilobytes(encoded)}KB`);
  return new File([encoded], file.name.replace(/\.\w+$/, '.jpg'), {
    type: 'image/jpeg',
    lastModified: Date.now(),
  });
}

async function encodeWithin(file: File, maxEdge: number, quality: number): Promise<Blob | null> {
  const image = await decodeImage(file, 'undecodable').catch(() => {
    throw unreadable();
  });
  // JPEG has no transparency: without a background, transparent areas would become black.
  const canvas = drawScaled(image, fitInSquare(image, maxEdge), '#fff');
  if ('close' in image) image.close();
  return canvas && encodeCanvas(canvas, 'image/jpeg', quality);
}
