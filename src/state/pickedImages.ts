import { randomUuid } from '@/lib/crypto/randomUuid';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useObjectUrl } from '@/lib/react/useObjectUrl';
import { blobStore } from '@/lib/storage/blobStore';

/**
 * Images that the user has picked but not sent yet. Like the text beside them they outlive the page and a reload: a
 * form keeps their ids with its text, and drops them when they have arrived or are discarded.
 */
const images = blobStore<File>('vesaro-picked-images', 'images');

/** Keeps the image and returns its id. */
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
