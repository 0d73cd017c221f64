import type { Scenario } from '../scenario';

const POSTS = 20;
const IMAGES_PER_POST = 9;
const SCROLL_STEP_PX = 120;
const SCROLL_TIMEOUT_MS = 60_000;

/** Scrolls a full feed whose posts have nine images each: the seeded ones, repeated under ids of their own. */
export default {
  async path(world, account) {
    const read = <Row>(query: string) => world.callAs<Row[]>(account, 'GET', `/rest/v1/${query}`);
    const posts = await read<object>('user_posts?select=*&post_type=eq.inspiration');
    const images = await read<{ public_url: string }>('post_media?select=public_url');
    // Rows name the host that asked for them, and the page loads images only from its own.
    const paths = images.map(({ public_url }) => new URL(public_url).pathname);
    const body = Array.from({ length: POSTS }, (_, index) => ({
      ...posts[index % posts.length],
      id: crypto.randomUUID(),
      media: Array.from({ length: IMAGES_PER_POST }, (_, place) => ({
        public_url: paths[(index * IMAGES_PER_POST + place) % paths.length],
        id: crypto.randomUUID(),
      })),
    }));
    await world.addFault({ path: '/rest/v1/user_posts', status: 200, body });
    return '/circles';
  },
  content: '.feed-card',

  async interact(page) {
    await page.waitForFunction(
      ([count, step]) => {
        document.querySelector('.circles-page')!.scrollBy(0, step);
        return document.querySelectorAll('.feed-card').length >= count;
      },
      [POSTS, SCROLL_STEP_PX] as const,
      { timeout: SCROLL_TIMEOUT_MS },
    );
  },
} satisfies Scenario;
