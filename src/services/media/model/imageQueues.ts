import { asList, asRecord, finiteNumber } from '@/lib/values';

/** The image models that a user can choose. The names are shown untranslated and sent as `image_model`. */
export const IMAGE_GENERATION_QUEUES = [
  'VESARO-image-2',
  'VESARO-image-2-2K',
  'VESARO-image-2-4K',
  'VESARO-banana-2',
  'VESARO-banana-pro-1K',
  'VESARO-banana-pro-2K',
  'VESARO-banana-pro-4K',
] as const;

export type ImageQueue = (typeof IMAGE_GENERATION_QUEUES)[number];

export const DEFAULT_IMAGE_QUEUE: ImageQueue = IMAGE_GENERATION_QUEUES[0];

/** In UTF-16 units, as text fields count. */
export const IMAGE_PROMPT_MAX_LENGTH = 32_000;

const isImageQueue = (value: unknown): value is ImageQueue =>
  IMAGE_GENERATION_QUEUES.includes(value as ImageQueue);

export const normalizeImageQueue = (value: unknown): ImageQueue =>
  isImageQueue(value) ? value : DEFAULT_IMAGE_QUEUE;

/** Points for one image. A queue whose price is unknown is missing; 0 means free. */
export type ImageQueuePrices = Partial<Record<ImageQueue, number>>;

export function normalizeImageQueuePrices(queues: unknown): ImageQueuePrices {
  const prices: ImageQueuePrices = {};
  for (const entry of asList(queues).map(asRecord)) {
    const points = finiteNumber(entry.points_per_image);
    if (isImageQueue(entry.queue_name) && points !== null && points >= 0) prices[entry.queue_name] = points;
  }
  return prices;
}
