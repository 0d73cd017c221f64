/*
 * Runs the particle stage with real WebGL and checks its results: canvas pixels, reported point
 * counts, gesture callbacks and the state of the context. `openStage` waits for the renderer's
 * first count. After that, `show` rerenders the paused stage with other props, and the outcome can
 * be read at once.
 */
import { solidImage } from '@testing/memos';
import { touch } from '@testing/pointer';
import { type ReactNode, StrictMode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { drawScaled, loadImageElement } from '@/lib/canvas/imageCanvas';
import { buildCropMask, NO_CROP } from '@/services/vault/cropMask';
import { MemoDiaryParticle } from './MemoDiaryParticle';
import type { ParticleParams } from './model/params';
import type { ParticleImage } from './model/particleImage';
import { ParticleStage, type ParticleStageProps } from './ParticleStage';

/** The first stage has to load the 3D library and compile its shaders in software. */
const RENDERER_LOAD = { timeout: 30_000 };
const SIDE_PX = 200;
const img = await loadImageElement(solidImage('#c06020', 100), 'no image');
/**
 * Density 10 on this square image gives a grid of 10 × 10 cells. The colour is far above the
 * darkness limit, so all 100 cells become points.
 */
const imageWith = (params: Partial<ParticleParams> = {}): ParticleImage => ({
  img,
  ...NO_CROP,
  params: { density: 10, pointSize: 3, cameraDistance: 10, pixelAlign: 1, ...params },
});

let host: HTMLElement;
let root: Root;
beforeEach(() => {
  host = document.body.appendChild(document.createElement('main'));
  host.style.cssText = `width: ${SIDE_PX}px; height: ${SIDE_PX}px`;
  root = createRoot(host);
});
afterEach(() => {
  root.unmount();
  host.remove();
  // Without this, the spies on `getContext` and `fetch` would leave later tests without WebGL or
  // network.
  vi.restoreAllMocks();
});

/**
 * `flushSync` also runs the effects before it returns, so a loaded stage has received its new
 * props by then. StrictMode mounts the effects twice, which exercises the cleanup too.
 */
const render = (content: ReactNode) => flushSync(() => root.render(<StrictMode>{content}</StrictMode>));
const canvas = () => host.querySelector('canvas')!;

/** A paused stage draws each change at once, so the tests don't depend on the frame rate. */
async function openStage(initial: Partial<ParticleStageProps> = {}) {
  const onCount = vi.fn();
  const images = [imageWith()];
  const show = (props: Partial<ParticleStageProps>) =>
    render(
      <ParticleStage images={images} currentIndex={0} paused onParticleCountChange={onCount} {...props} />,
    );
  show(initial);
  // The renderer is imported asynchronously, so there is nothing to draw on or touch before the
  // first count arrives.
  await expect.poll(() => onCount.mock.calls.length, RENDERER_LOAD).toBeGreaterThan(0);
  return { show, onCount };
}

/**
 * A canvas with a WebGL context can't also provide a 2D one, so the pixels are read from a copy.
 * Its fixed size makes the result independent of the screen's pixel ratio.
 */
function pixels(): Uint8ClampedArray {
  const copy = drawScaled(canvas(), { width: SIDE_PX, height: SIDE_PX })!;
  return copy.getContext('2d')!.getImageData(0, 0, SIDE_PX, SIDE_PX).data;
}
/**
 * Alpha is included, so opaque black doesn't count as blank.
 */
const isBlank = () => pixels().every((value) => value === 0);

function drag(...moves: [number, number][]) {
  touch(canvas(), 'down');
  for (const [x, y] of moves) touch(canvas(), 'move', x, y);
  touch(canvas(), 'up', ...moves.at(-1)!);
}

test('every sprite shape, effect and texture draws a different image', async () => {
  const { show } = await openStage();
  const looks: Partial<ParticleParams>[] = [
    ...[0, 1, 2, 3, 4, 5, 6, 7].map((pixelStyle) => ({ pixelStyle, pixelGlow: pixelStyle === 0 ? 1 : 0 })),
    ...[1, 2, 3, 4].map((textureStyle) => ({ textureStyle, textureAmount: 1.5 })),
    ...['waveAmp', 'planarSpread', 'inwardSpread', 'dispersion', 'dustScatter', 'colorShift'].map(
      (effect) => ({
        [effect]: 2,
      }),
    ),
  ];
  // Joined into strings, because a `Set` would compare the arrays by identity and find them all
  // different.
  const drawn = looks.map((look) => {
    show({ images: [imageWith(look)] });
    expect(isBlank()).toBe(false);
    return pixels().join();
  });
  expect(new Set(drawn).size).toBe(looks.length);
});

test('counts the points of cropped and thinned images, and clears when there are none', async () => {
  const { show, onCount } = await openStage();
  expect(onCount).toHaveBeenLastCalledWith(100);

  // The corners are (0, 0), (50, 0), (50, 100) and (0, 100) in image pixels. Of the 20 columns at
  // density 20, 10 remain.
  const leftHalf = [0, 50, 50, 0].map((x, corner) => ({ x, y: corner < 2 ? 0 : 100 }));
  show({ images: [{ ...imageWith({ density: 20 }), ...buildCropMask(100, 100, leftHalf) }] });
  expect(onCount).toHaveBeenLastCalledWith(10 * 20);

  // The second image is about 16 units from the camera, so 1 - 16 × 60 / 1000 falls below the
  // minimum share of 0.15. Its density becomes 40 × 0.15 = 6, which adds 36 points.
  show({ images: [imageWith(), imageWith({ density: 40 })], densityFalloff: 60 });
  expect(onCount).toHaveBeenLastCalledWith(100 + 6 * 6);

  show({ images: [] });
  expect(onCount).toHaveBeenLastCalledWith(0);
  expect(isBlank()).toBe(true);
});

test.each([
  { mode: {}, swipes: [['left']], turns: 1, zooms: [[5]] },
  { mode: { readOnly: true, enableObserveGestures: true }, swipes: [], turns: 2, zooms: [[5]] },
  { mode: { readOnly: true }, swipes: [], turns: 0, zooms: [] },
  {
    mode: { autoViewportCompensation: true, images: [imageWith({ cameraDistance: 20 })] },
    swipes: [['left']],
    turns: 1,
    zooms: [[10]],
  },
])('gestures with $mode', async ({ mode, swipes, turns, zooms }) => {
  const handlers = { onSwipe: vi.fn(), onViewRotationChange: vi.fn(), onPinchZoom: vi.fn() };
  await openStage({ ...mode, ...handlers });
  // The first move of one drag is 20 px straight sideways, that of the other 10 px with a slight
  // vertical shift. By default one of them counts as a swipe and the other as a rotation. When
  // observing, both rotate.
  drag([20, 0], [90, 0]);
  drag([10, 2], [90, 2]);
  touch(canvas(), 'down');
  // A second pointer id makes this a pinch. It halves the distance: 10 becomes 5, and 20 becomes
  // 10 even with viewport compensation, so the reported value is the one before that scaling.
  touch(canvas(), 'down', 100, 0, { pointerId: 8 });
  touch(canvas(), 'move', 200, 0, { pointerId: 8 });

  expect(handlers.onSwipe.mock.calls).toEqual(swipes);
  expect(handlers.onViewRotationChange).toHaveBeenCalledTimes(turns);
  expect(handlers.onPinchZoom.mock.calls).toEqual(zooms);
});

test('a stage in portrait format shows an image in its own colours', async () => {
  host.style.cssText = 'width: 180px; height: 320px';
  const looks = { density: 100, pointSize: 3.2, cameraDistance: 25, pixelAlign: 0 };
  await openStage({ images: [imageWith(looks)], scaleSprites: true });
  // One pixel of the copy stands for 20 × 20 px of the stage, which evens out single sprites. The
  // pixel at (4, 8) is near the centre.
  const copy = drawScaled(canvas(), { width: 9, height: 16 })!;
  const [red, green, blue] = copy.getContext('2d')!.getImageData(4, 8, 1, 1).data;
  // Each channel is divided by that of the source colour, so similar ratios mean that the hue is
  // kept.
  const brightness = [red! / 0xc0, green! / 0x60, blue! / 0x20];
  expect(Math.min(...brightness)).toBeGreaterThan(0.8);
  expect(Math.max(...brightness)).toBeLessThan(1.3);
});

test('closing the stage releases its WebGL context', async () => {
  const { onCount } = await openStage();
  // A second canvas would be a leftover of StrictMode's doubled mount.
  expect(host.querySelectorAll('canvas')).toHaveLength(1);
  // Returns the stage's existing context. It must be fetched before closing, which removes the
  // canvas.
  const context = canvas().getContext('webgl2')!;
  render(null);
  expect(context.isContextLost()).toBe(true);
  expect(onCount).toHaveBeenLastCalledWith(0);
});

test('without WebGL the caller is notified', async () => {
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null);
  const onUnavailable = vi.fn();
  render(<ParticleStage images={[imageWith()]} currentIndex={0} onUnavailable={onUnavailable} />);
  // One call is expected despite the doubled mount, because the effect that was cleaned up no
  // longer notifies.
  await expect.poll(() => onUnavailable).toHaveBeenCalledOnce();
});

test('the diary scene shows even when its lasso can’t be read', async () => {
  vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('offline'));
  render(<MemoDiaryParticle active={false} />);
  // Before the canvas exists the expression is null, which isn't `false`, so polling goes on until
  // something is drawn.
  await expect.poll(() => canvas() && isBlank()).toBe(false);
});
