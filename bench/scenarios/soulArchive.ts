import { actorOf } from '../../journeys/tour/content/actor';
import { fillProfile } from '../../journeys/tour/content/profile';
import type { Scenario } from '../scenario';

/** The archive with a chart and a test result. The route's own row shows it locked. */
export default {
  async path(world, account) {
    await fillProfile(actorOf(world, account));
    return '/soul-archive';
  },
  content: '.soul-section',
} satisfies Scenario;
