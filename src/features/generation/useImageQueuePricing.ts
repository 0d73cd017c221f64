import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchImageQueuePrices } from '@/services/media/imageQueuePrices';
import type { ImageQueuePrices } from '@/services/media/model/imageQueues';

const NO_PRICES: ImageQueuePrices = {};

/** The price of one image in points, by queue; empty until the prices have loaded, or if that fails. */
export function useImageQueuePricing(): ImageQueuePrices {
  return useLatestLoad('image-queues', fetchImageQueuePrices).data ?? NO_PRICES;
}
