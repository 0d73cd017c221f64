import type { Page } from 'playwright-core';

/**
 * Restarts the measurement of tasks once the chat's crystal turns. The crystal's WebGL context is created
 * while the page is idle, and waiting for it also injects the driver's own script: neither is part of the
 * interaction.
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
