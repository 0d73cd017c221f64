import type { Scenario } from '../scenario';

const BUDGET_MS = 2000;

/** A noisy JPEG of 12 megapixels, which takes as long to decode as a photo. Runs in the page. */
async function takePhoto(): Promise<DataTransfer> {
  const grain = new OffscreenCanvas(1000, 750);
  const pixels = new ImageData(grain.width, grain.height);
  pixels.data.set(pixels.data.map((_, index) => (index % 4 === 3 ? 255 : Math.random() * 255)));
  grain.getContext('2d')!.putImageData(pixels, 0, 0);

  const photo = new OffscreenCanvas(4000, 3000);
  photo.getContext('2d')!.drawImage(grain, 0, 0, photo.width, photo.height);
  const jpeg = await photo.convertToBlob({ type: 'image/jpeg', quality: 0.8 });
  const transfer = new DataTransfer();
  transfer.items.add(new File([jpeg], 'photo.jpg', { type: jpeg.type }));
  return transfer;
}

/** Reports the time from dropping the photo to its painted pixel art, at the default settings. */
export default {
  path: '/style-image',
  async animate(page, report) {
    const dataTransfer = await page.evaluateHandle(takePhoto);
    const startedAt = performance.now();
    await page.dispatchEvent('.style-preview-area', 'drop', { dataTransfer });
    await page.waitForFunction(() => document.querySelector('.style-preview-status[data-type="done"]'));
    await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(resolve)));
    const elapsedMs = performance.now() - startedAt;
    await dataTransfer.dispose();
    report({ name: '12 megapixels to pixel art', value: elapsedMs, unit: 'ms', budget: BUDGET_MS });
  },
} satisfies Scenario;
