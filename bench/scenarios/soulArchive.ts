import { actorOf } from '../../journeys/tour/content/actor';
import { fillProfile } from '../../journeys/tour/content/profile';
import type { Scenario } from '../scenario';

/**
 * The archive with a birth chart and a test result; without them it is locked, as in the plain route's row.
 */
export default {
  async path(world, account) {
    await fillProfile(actorOf(world, account));
    return '/soul-archive';
  },
  content: '.soul-section',
} satisfies Scenario;
