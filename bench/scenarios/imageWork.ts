/*
 * Opens the first public image work, so the list must hold at least one.
 */
import type { Scenario } from '../scenario';

export default {
  async path(world, account) {
    const { data } = await world.callAs<{ data: { id: string }[] }>(
      account,
      'GET',
      '/api/profile-works/public?work_type=image',
    );
    return `/image-work/${data[0]!.id}`;
  },
} satisfies Scenario;
