import type { Scenario } from '../scenario';

const SCROLL_STEP_PX = 60;
/** Without a GPU, the shaders of the memo card take long to compile. */
const MOUNT_LIMIT_MS = 120_000;

/** Scrolls the whole home page once every card has mounted its showcase. */
export default {
  path: '/discover-v2',
  content: '.dv2-module',

  async interact(page) {
    for (const area of await page.locator('.dv2-canvas-area').all()) {
      await area.evaluate((element) => element.scrollIntoView());
      await area
        .locator('canvas, .dv2-m5, .dpmod-stage')
        .first()
        .waitFor({ state: 'attached', timeout: MOUNT_LIMIT_MS });
    }
    await page.locator('.dv2-page').evaluate(async (home, step) => {
      const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));
      await nextFrame();
      benchProbe.longestTaskMs = 0;
      for (let top = home.scrollTop; top > 0; top -= step) {
        home.scrollTop = top;
        await nextFrame();
      }
    }, SCROLL_STEP_PX);
  },
} satisfies Scenario;
