import { createCanvas, loadImage } from '@napi-rs/canvas';
import { expect, it } from 'vitest';
import { seedWithout } from './motif';
import { paint } from './paint';

/**
 * Seeds as the URLs of stored images have them. `keptImages.webp` shows what people saw when they kept these, six
 * in a row.
 */
const seeds = [
  ['a1', 'b2', 'c3', 'd4', 'sunset-5', 'room-6'],
  ['street-night-rain-7', 'table-8', 'snow-noanimal-9', 'nocar-10', 'forest-noanimal-11', 'watercolour-12'],
  ['aurora-13', 'leaves-14', 'couple-15', 'person-x3-xred-xwoman-person-xman-16', 'portrait-xman-17'],
  ['cat-xwhite-dog-18', 'boat-piano-19', 'mug-book-20', 'sea-dusk-21--wide-as-long-2'],
  ['city-22--close-as-short-3-as-bob-4', 'meadow-23--full-with-dog-x2', '24--medium'],
].flat();
const COLUMNS = 6;
const EDGE = 48;
/** Of 255. The stored file is compressed; another subject or light differs several times as much. */
const MAX_DIFFERENCE = 8;

it('takes out of an image what is named, and nothing else', () => {
  const pixelsOf = (seed: string) =>
    paint(seed, { width: EDGE, height: EDGE }).getImageData(0, 0, EDGE, EDGE).data;
  const seed = 'cat-xblack-dog-sea-day-7';
  const before = pixelsOf(seed);

  const changed = pixelsOf(seedWithout(seed, ['cat'])).filter(
    (value, at) => Math.abs(value - before[at]!) > 12,
  );
  expect(changed.length / before.length).toBeGreaterThan(0.01);
  expect(changed.length / before.length).toBeLessThan(0.2);
  expect(pixelsOf(seedWithout(seed, ['fox']))).toEqual(before);
});

it('paints kept images as they were', async () => {
  const kept = await loadImage(new URL('keptImages.webp', import.meta.url));
  const ctx = createCanvas(kept.width, kept.height).getContext('2d');
  ctx.drawImage(kept, 0, 0);

  const changed = seeds.filter((seed, index) => {
    const { data } = paint(seed, { width: EDGE, height: EDGE }).getImageData(0, 0, EDGE, EDGE);
    const [x, y] = [(index % COLUMNS) * EDGE, Math.floor(index / COLUMNS) * EDGE];
    const before = ctx.getImageData(x, y, EDGE, EDGE).data;
    const difference = data.reduce((sum, value, at) => sum + Math.abs(value - before[at]!), 0) / data.length;
    return difference > MAX_DIFFERENCE;
  });

  expect(changed).toEqual([]);
});
