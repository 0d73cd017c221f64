/*
 * Draws the video's current frame on a canvas and stores it as a WebP thumbnail, or gives null on
 * failure.
 */
import { storeThumbnailBlob, thumbnailCacheScope } from '../../services/thumbnailCache';

const LONGEST_SIDE = 480;

/** Keeps the frame that the video shows as its still. Null when the frame can't be read. */
export async function captureFrame(
  video: HTMLVideoElement,
  cacheKey: string,
  source: string,
): Promise<string | null> {
  // Read before the awaits, so the scope is the one from the start.
  const scope = thumbnailCacheScope();
  const { videoWidth, videoHeight } = video;
  if (!videoWidth || !videoHeight) return null;
  // A 1920×1080 frame gets scale 0.25 and becomes 480×270; a smaller one isn't enlarged.
  const scale = Math.min(1, LONGEST_SIDE / Math.max(videoWidth, videoHeight));
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(videoWidth * scale));
  canvas.height = Math.max(1, Math.round(videoHeight * scale));
  try {
    canvas.getContext('2d')!.drawImage(video, 0, 0, canvas.width, canvas.height);
    const blob = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/webp', 0.8));
    return blob && (await storeThumbnailBlob(cacheKey, source, blob, scope));
  } catch {
    return null;
  }
}
