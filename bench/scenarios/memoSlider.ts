import type { Scenario } from '../scenario';

/**
 * A narrow image makes few particles, so that software WebGL still delivers frames to measure. Runs in the
 * page.
 */
function drawStrip(): string {
  const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 20 });
  Object.assign(canvas.getContext('2d')!, { fillStyle: 'orange' }).fillRect(0, 0, 300, 20);
  return canvas.toDataURL().split(',')[1]!;
}

/** Drags back and forth, one step in each frame, until the page is left. Runs in the page. */
async function keepDragging(track: Element): Promise<void> {
  const finger = { pointerType: 'touch', bubbles: true };
  track.dispatchEvent(new PointerEvent('pointerdown', finger));
  for (let frame = 0; track.isConnected; frame++) {
    track.dispatchEvent(new PointerEvent('pointermove', { ...finger, clientX: 10 + (frame % 20) * 5 }));
    await new Promise(requestAnimationFrame);
  }
}

/** Script time per frame while the exposure slider is dragged, which doesn't rebuild the particle cloud. */
export default {
  path: '/memo/diary',
  content: '.diary-dock',

  async animate(page) {
    const buffer = Buffer.from(await page.evaluate(drawStrip), 'base64');
    await page
      .locator('.memo-canvas-stage ~ input')
      .setInputFiles({ name: 'strip.png', mimeType: 'image/png', buffer });
    await page.getByRole('button', { name: '默认裁剪' }).click();
    await page.getByText(/^[1-9][\d,]* · 粒子/).waitFor();
    const slider = page.getByRole('slider', { name: '曝光度' });
    slider.evaluate(keepDragging).catch(() => {});
    await page.waitForSelector('[aria-label="曝光度"]:not([aria-valuenow="1"])');
  },
} satisfies Scenario;
