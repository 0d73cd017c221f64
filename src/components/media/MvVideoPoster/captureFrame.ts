import { drawScaled, encodeCanvas, fitInSquare } from '@/lib/canvas/imageCanvas';
import { storeThumbnailBlob } from '@/services/media/thumbnailCache/load';
import { thumbnailCacheScope } from '@/services/media/thumbnailCache/scope';

const LONGEST_SIDE = 480;

/** Stores the video's current frame as its still. Resolves to null when the frame can't be read. */
export async function captureFrame(
  video: HTMLVideoElement,
  cacheKey: string,
  source: string,
): Promise<string | null> {
  const scope = thumbnailCacheScope();
  const { videoWidth: width, videoHeight: height } = video;
  if (!width || !height) return null;
  try {
    const canvas = drawScaled(video, fitInSquare({ width, height }, LONGEST_SIDE));
    const blob = canvas && (await encodeCanvas(canvas, 'image/webp', 0.8));
    return blob && (await storeThumbnailBlob(cacheKey, source, blob, scope));
  } catch {
    return null;
  }
}
