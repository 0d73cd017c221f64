import { randomUuid } from '@/lib/crypto/randomUuid';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useObjectUrl } from '@/lib/react/useObjectUrl';
import { blobStore } from '@/lib/storage/blobStore';

/**
 * Images that somebody has picked and not yet sent. They outlive the page and a reload, like the text beside them:
 * a form keeps their ids with it, and drops them when they have arrived or been given up.
 */
const images = blobStore<File>('vesaro-picked-images', 'images');

/** Gives the image's id. */
export function pickImage(file: File): string {
  const id = randomUuid();
  void images.put(id, file);
  return id;
}

/** Undefined when the device has lost it. */
export const readPickedImage = (id: string): Promise<File | undefined> => images.get(id);

export function dropPickedImages(ids: readonly string[]): void {
  for (const id of ids) void images.remove(id);
}

/** A URL for an `img`; empty until the image has been read. */
export function usePickedImageUrl(id: string): string {
  const { data } = useLatestLoad(id || null, () => readPickedImage(id));
  return useObjectUrl(data ?? null);
}
