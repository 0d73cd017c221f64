/*
 * Plays clips of three lengths and shapes in a real browser and compares each with its poster.
 * inspect is sent to the page as source text, so it can use only its argument and the browser's
 * globals, and it returns plain values for the test to check.
 */
import { expect, it } from 'vitest';
import { clipPosterUrl, clipUrl } from '../cloud/media/urls';
import { openPhone } from './phone';

const pathOf = (url: string) => new URL(url).pathname;

/** Runs in the page. Seeks and plays to the clip's end, and compares its first frame with the poster. */
async function inspect([clip, poster]: string[]) {
  const video = Object.assign(document.createElement('video'), { src: clip, muted: true });
  // The listener is added when next is called, so an event that fires earlier is missed. A video
  // error rejects instead of leaving the test to hang.
  const next = (event: string) =>
    new Promise((resolve, reject) => {
      video.addEventListener(event, resolve);
      video.addEventListener('error', () => reject(new Error(video.error?.message)));
    });
  const thumbnail = (source: CanvasImageSource) => {
    const context = new OffscreenCanvas(16, 16).getContext('2d')!;
    context.drawImage(source, 0, 0, 16, 16);
    return context.getImageData(0, 0, 16, 16).data;
  };

  // Before a frame has been presented, there would be no picture to draw.
  await new Promise((resolve) => video.requestVideoFrameCallback(resolve));
  const image = Object.assign(new Image(), { src: poster });
  await image.decode();
  const [frame, still] = [thumbnail(video), thumbnail(image)];
  const posterError = frame.reduce((sum, value, at) => sum + Math.abs(value - still[at]!), 0) / frame.length;

  // Only the last 0.2 s are played: a clip of 300 s continues from 299.8.
  video.currentTime = video.duration - 0.2;
  await next('seeked');
  await Promise.all([next('ended'), video.play()]);
  return { seconds: video.duration, size: [video.videoWidth, video.videoHeight], posterError };
}

it.each([
  [1, '1:1', [480, 480]],
  [7.5, '9:16', [360, 640]],
  [300, '16:9', [640, 360]],
])('plays and seeks a stand-in clip of %s s in %s', async (seconds, ratio, size) => {
  const { page, open } = await openPhone();
  await open('/api/feature-toggles');
  const urls = [clipUrl(`shot-${size[0]}`, seconds, ratio), clipPosterUrl(`shot-${size[0]}`, ratio)];

  // Without their host, the addresses resolve to the page's own origin. Pixels from another origin
  // couldn't be read back from the canvas.
  const clip = await page.evaluate(inspect, urls.map(pathOf));

  expect(clip.seconds).toBeCloseTo(seconds, 1);
  expect(clip.size).toEqual(size);
  expect(clip.posterError).toBeLessThan(10);
});
