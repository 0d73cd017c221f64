import { rendered } from '@testing/frames';
import { world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ZoomableImage } from './ZoomableImage';

let root: Root;
const behind = vi.fn();
const image = () => document.querySelector('img')!;
const showImage = async (name: string) => {
  const src = `${world.origin}/media/covers/${name}.png`;
  const onLoad = vi.fn();
  root.render(
    // biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/noStaticElementInteractions: simulates a viewer's backdrop.
    <div onClick={behind} onPointerDown={behind} style={{ height: 700 }}>
      <ZoomableImage src={src} onLoad={onLoad} style={{ width: 300, height: 300 }} />
    </div>,
  );
  // The load event resets the zoom, and may fire well after the image has its size.
  await vi.waitFor(() => expect(onLoad).toHaveBeenCalled());
};

beforeEach(async () => {
  behind.mockClear();
  // With a fixed clock, two taps are a double tap on any machine.
  vi.useFakeTimers({ toFake: ['performance'] });
  root = createRoot(document.body.appendChild(document.createElement('main')));
  await showImage('a');
});
afterEach(() => {
  vi.useRealTimers();
  root.unmount();
  document.body.replaceChildren();
});

/** The image's position after its transition. */
async function shown() {
  await rendered();
  for (const transition of image().getAnimations()) transition.finish();
  const { a: scale, e: x, f: y } = new DOMMatrix(getComputedStyle(image()).transform);
  return { scale, x, y };
}

/** Sends a touch event of finger `id` at this distance from the centre of the unzoomed image. */
function touch(type: 'down' | 'move' | 'up', id: number, x: number, y: number) {
  const box = image().parentElement!.getBoundingClientRect();
  const place = { clientX: box.x + 150 + x, clientY: box.y + 150 + y };
  const init = { ...place, pointerId: id, bubbles: true, cancelable: true };
  return image().dispatchEvent(new PointerEvent(`pointer${type}`, init));
}
const tap = (x: number, y: number) => {
  touch('down', 1, x, y);
  touch('up', 1, x, y);
};

test('a double tap zooms about the tapped point, the next one back', async () => {
  tap(40, 20);
  tap(42, 20);
  expect(await shown()).toMatchObject({ scale: 2, x: -42, y: -18 });
  expect(image().style.touchAction).toBe('none');
  tap(0, 0);
  tap(0, 0);
  expect(await shown()).toEqual({ scale: 1, x: 0, y: 0 });
  expect(image().style.touchAction).toBe('pan-y');
});

test("two fingers zoom and move the image; the remaining one pans, and isn't a tap", async () => {
  touch('down', 1, -50, 0);
  touch('down', 2, 50, 0);
  touch('move', 2, 150, 0);
  // The fingers are twice as far apart, and their centre is 50 px further to the right.
  expect(await shown()).toMatchObject({ scale: 2, x: 50 });
  touch('up', 2, 150, 0);
  touch('move', 1, -80, 0);
  expect(await shown()).toMatchObject({ scale: 2, x: 20 });
  touch('up', 1, -80, 0);
  tap(-80, 0);
  expect(await shown()).toMatchObject({ scale: 2 });
});

test('with an unzoomed image, one finger scrolls the page', async () => {
  touch('down', 1, 0, 0);
  expect(touch('move', 1, 0, 90)).toBe(true);
  touch('up', 1, 0, 90);
  expect(await shown()).toEqual({ scale: 1, x: 0, y: 0 });
});

test('a new image starts unzoomed, and taps never reach the elements behind it', async () => {
  tap(0, 0);
  tap(0, 0);
  tap(0, 0);
  await showImage('b');
  tap(0, 0);
  expect(await shown()).toEqual({ scale: 1, x: 0, y: 0 });
  image().click();
  expect(behind).not.toHaveBeenCalled();
});
