import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchImageQueuePrices } from '@/services/media/imageQueuePrices';
import type { ImageQueuePrices } from '@/services/media/model/imageQueues';

const NO_PRICES: ImageQueuePrices = {};

/** Points for one image by queue; empty until the prices arrive, and when they can't be read. */
export function useImageQueuePricing(): ImageQueuePrices {
  return useLatestLoad('image-queues', fetchImageQueuePrices).data ?? NO_PRICES;
}
