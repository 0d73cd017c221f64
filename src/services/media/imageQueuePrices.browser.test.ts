import { signInAsNewAccount } from '@testing/world';
import { expect, test } from 'vitest';
import { fetchImageQueuePrices } from './imageQueuePrices';
import { IMAGE_GENERATION_QUEUES, normalizeImageQueuePrices } from './model/imageQueues';

test('every queue has a price', async () => {
  await signInAsNewAccount();
  expect(Object.keys(await fetchImageQueuePrices())).toEqual(IMAGE_GENERATION_QUEUES);
});

test('a missing price is not taken for a free one', () => {
  const prices = normalizeImageQueuePrices([
    { queue_name: 'VESARO-image-2', points_per_image: '' },
    { queue_name: 'VESARO-image-2-2K', points_per_image: 0 },
    { queue_name: 'VESARO-banana-2', points_per_image: '3' },
    { queue_name: 'other', points_per_image: 5 },
  ]);
  expect(prices).toEqual({ 'VESARO-image-2-2K': 0, 'VESARO-banana-2': 3 });
});
