/*
 * Lists the image queues with their points per image, from the same price table by which image
 * batches are charged, for callers with a profile.
 */
import type { RouteModule } from '../../contract';
import { imageQueuePoints } from '../../records/prices';
import { requireProfile } from '../../requests';

export const imageQueues: RouteModule = (routes) => {
  routes.get('/api/role/image/queues', (c) => {
    requireProfile(c);
    const queues = Object.entries(imageQueuePoints).map(([queue_name, points_per_image]) => ({
      queue_name,
      points_per_image,
    }));
    return c.json({ ok: true, queues });
  });
};
