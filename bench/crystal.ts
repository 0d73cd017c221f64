import type { Page } from 'playwright-core';

/**
 * Starts the timing of tasks once the chat's crystal turns. Its WebGL context is made once, when the page is
 * idle, and waiting for it also loads the driver's own script into the page: neither belongs to a gesture.
 */
export async function afterCrystalStart(page: Page): Promise<void> {
  const crystal = await page.waitForSelector('.soul-crystal canvas');
  await crystal.evaluate(async () => {
    // The first frame compiles the shaders.
    for (let frame = 0; frame < 5; frame++) await new Promise(requestAnimationFrame);
    benchProbe.longestTaskMs = 0;
  });
  await crystal.dispose();
}
