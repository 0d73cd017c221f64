import type { Scenario } from '../scenario';

const POSTS = 20;
const IMAGES_PER_POST = 9;
const SCROLL_STEP_PX = 120;

/** Scrolls a full feed whose posts have nine images each: copies of the seeded posts, under their own ids. */
export default {
  covers: ['/circles'],
  async path(world, account) {
    const read = <Row>(query: string) => world.callAs<Row[]>(account, 'GET', `/rest/v1/${query}`);
    const posts = await read<object>('user_posts?select=*&post_type=eq.inspiration');
    const images = await read<{ public_url: string }>('post_media?select=public_url');
    // Rows contain the host that requested them, and the page loads images only from its own host.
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

  interact: (page) =>
    page.evaluate(
      async ([count, step]) => {
        const feed = document.querySelector('.circles-page')!;
        const isAtEnd = () => feed.scrollTop + feed.clientHeight >= feed.scrollHeight - 1;
        while (feed.querySelectorAll('.feed-card').length < count || !isAtEnd()) {
          feed.scrollBy(0, step);
          await new Promise(requestAnimationFrame);
        }
      },
      [POSTS, SCROLL_STEP_PX] as const,
    ),
} satisfies Scenario;
