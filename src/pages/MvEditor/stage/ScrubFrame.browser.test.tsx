import { clipTask } from '@testing/mvEditor';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { ScrubFrame } from './ScrubFrame';

/** Not a spy, because that would keep references to the images. */
function watchNewImages(): WeakRef<HTMLImageElement>[] {
  const images: WeakRef<HTMLImageElement>[] = [];
  const NativeImage = Image;
  window.Image = class extends NativeImage {
    constructor() {
      super();
      images.push(new WeakRef(this));
    }
  };
  onTestFinished(() => {
    window.Image = NativeImage;
  });
  return images;
}

test('the preloaded sprite sheets are freed with the stage', async () => {
  const images = watchNewImages();
  const tasks = [clipTask('a', { preview_sprite_url: `${location.origin}/sprite.jpg` })];
  const root = createRoot(document.createElement('div'));
  flushSync(() =>
    root.render(<ScrubFrame time={null} timeline={[]} tasks={tasks} storyboardDisplayUrls={{}} />),
  );
  await expect.poll(() => images.length).toBe(1);

  root.unmount();
  await expect
    .poll(async () => {
      await cdp().send('HeapProfiler.collectGarbage');
      return images.some((image) => image.deref());
    })
    .toBe(false);
});
