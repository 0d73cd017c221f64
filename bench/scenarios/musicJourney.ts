import type { Scenario } from '../scenario';

/** Script time per frame during the longest walk, from the start to the final reward. */
export default {
  covers: ['/music-journey'],
  async path(world) {
    await world.addFault({
      path: '/api/role/music-journey/progress',
      status: 200,
      body: { ok: true, current_task: 7 },
    });
    return '/music-journey';
  },
  content: '.mj-header',

  async animate(page) {
    await page.waitForSelector('.mj-trail[d]', { state: 'attached' });
  },
} satisfies Scenario;
