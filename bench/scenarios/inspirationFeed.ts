import type { Scenario } from '../scenario';

const WORKS = 200;
const FEED_PATH = '/api/music-charts/placement/inspiration/square_feed';

/** Scrolls a feed of 200 works: copies of the seeded works, under their own ids. */
export default {
  covers: ['/inspiration'],
  async path(world, account) {
    const feed = await world.callAs<{ items: object[] }>(account, 'GET', FEED_PATH);
    // The page may load images only from its own host.
    const seeded: object[] = JSON.parse(
      JSON.stringify(feed.items).replaceAll(new URL(world.origin).hostname, `${world.name}.localhost`),
    );
    const items = Array.from({ length: WORKS }, (_, index) => ({
      ...seeded[index % seeded.length],
      id: crypto.randomUUID(),
    }));
    await world.addFault({ path: FEED_PATH, status: 200, body: { ...feed, items, total: WORKS } });
    return '/inspiration';
  },
  content: '[data-card-id]',
} satisfies Scenario;
