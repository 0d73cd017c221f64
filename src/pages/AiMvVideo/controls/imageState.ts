import type { MvProxiedImages } from '@/features/mv/useMvProxiedImages';
import type { MvImageItem } from '@/services/mv/mvImageSources';

/** "pending" and "failed" refer to the image's generation, "loading" and "loadFailed" to its download. */
export type ImageState = 'pending' | 'failed' | 'loading' | 'loadFailed' | 'shown';

export function imageStateOf({ id, image_status }: MvImageItem, images: MvProxiedImages): ImageState {
  if (image_status === 'pending' || image_status === 'failed') return image_status;
  if (images.displayUrls[id]) return 'shown';
  return images.failedIds[id] ? 'loadFailed' : 'loading';
}
