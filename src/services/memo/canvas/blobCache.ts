import { blobStore } from '@/lib/storage/blobStore';
import { NotSentError } from '@/services/api/failures';

const blobs = blobStore('vesaro-canvas-cache', 'canvas_blobs');

/** The bytes of the canvas images by record id. */
export const canvasBlobs = {
  ...blobs,
  get: (id: string): Promise<Blob | undefined> =>
    blobs.get(id).catch((error) => {
      throw new NotSentError(String(error));
    }),
};
