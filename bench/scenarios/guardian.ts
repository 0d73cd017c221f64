import { afterCrystalStart } from '../crystal';
import type { Scenario } from '../scenario';

const DRAG_PX = 150;
const DRAG_STEPS = 30;

/**
 * Turns the sphere of questions, which shares the page with the shield and the crystal. The page doesn't
 * scroll.
 */
export default {
  path: '/guardian',
  content: '.question-sphere',

  async interact(page) {
    await afterCrystalStart(page);
    const { x, y, width, height } = (await page.locator('.question-sphere').boundingBox())!;
    await page.mouse.move(x + width / 2, y + height / 2);
    await page.mouse.down();
    for (const offset of [DRAG_PX, -DRAG_PX]) {
      await page.mouse.move(x + width / 2 + offset, y + height / 2, { steps: DRAG_STEPS });
    }
    await page.mouse.up();
  },
} satisfies Scenario;
