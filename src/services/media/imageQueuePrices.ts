import { fetchApiJson } from '@/services/api/bffFetch';
import { type ImageQueuePrices, normalizeImageQueuePrices } from './model/imageQueues';

export async function fetchImageQueuePrices(signal?: AbortSignal): Promise<ImageQueuePrices> {
  const reply = await fetchApiJson('/api/role/image/queues', { signal });
  return normalizeImageQueuePrices(reply.queues);
}
